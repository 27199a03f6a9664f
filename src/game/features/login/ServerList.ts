import { mlang } from '#src/framework';
import { mloginConst } from './LoginConst';

/** A game server, as the account service describes it. */
export interface ServerListEntry {
  id: number;
  name: string;
  zone_id?: number;
  /** `SERVER_STATUS`. */
  status?: number;
  /** `SERVER_RECOMMEND_STATUS`. */
  recommend?: number;
  ip_extranet?: string;
  port?: number;
  protocol?: string;
  /** Whether the account has played there. */
  hasRole?: boolean;
}

export interface Zone {
  id: number;
  name: string;
}

export interface ServerListReply {
  zones?: Zone[];
  servers?: ServerListEntry[];
  selfSvr?: { server_id: number }[];
  /** Played last; 0 for none. */
  nSvr?: number;
  newSvr?: number[];
}

/** The pseudo-zone of the servers on which the account has played. */
const OWN_ZONE = -1;

const { SERVER_STATUS, SERVER_RECOMMEND_STATUS } = mloginConst;

/** The servers of one reply, sorted for the server picker. */
export class ServerListModel {
  /** Ids by zone. */
  readonly zoneMap = new Map<number, number[]>();
  readonly map = new Map<number, ServerListEntry>();
  readonly recommond: number[] = [];
  readonly zoneList: Zone[] = [];
  /** Those not recommended. */
  readonly list: number[] = [];
  readonly newList: number[];
  readonly newMap: ReadonlySet<number>;
  /** The default server. */
  readonly lastLogin: ServerListEntry | undefined;

  constructor({ zones, servers, selfSvr, nSvr, newSvr }: ServerListReply = {}) {
    const own = (selfSvr ?? []).map(({ server_id }) => server_id);
    this.zoneMap.set(OWN_ZONE, own);
    let normal: ServerListEntry | undefined;
    for (const server of servers ?? []) {
      server.hasRole = own.includes(server.id);
      this.map.set(server.id, server);
      const zone = server.zone_id ?? 0;
      this.zoneMap.set(zone, [...(this.zoneMap.get(zone) ?? []), server.id]);
      const isNormal = server.status === SERVER_STATUS.NORMAL;
      const isAdvised = isNormal && server.recommend === SERVER_RECOMMEND_STATUS.ADVICE;
      (isAdvised ? this.recommond : this.list).push(server.id);
      if (isNormal && !isAdvised) normal ??= server;
    }
    this.newList = newSvr ?? [];
    this.newMap = new Set(this.newList);
    this.zoneList = [
      { name: mlang.text('LOGIN').SERVER_MY, id: OWN_ZONE },
      ...(zones ?? []).filter(({ id }) => this.zoneMap.has(id)),
    ];
    this.lastLogin = this.map.get(nSvr ?? 0) ?? this.map.get(this.recommond[0] ?? 0) ?? normal;
  }

  /** The page of a server's flag. */
  flagOf({ id, status, recommend }: ServerListEntry): 'stop' | 'full' | 'new' {
    if (status === SERVER_STATUS.MAINTENANCE) return 'stop';
    return recommend !== SERVER_RECOMMEND_STATUS.FULL && this.newMap.has(id) ? 'new' : 'full';
  }
}
