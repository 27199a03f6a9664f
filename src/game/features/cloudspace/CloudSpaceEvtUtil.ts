/*
 * Turns a tap on a cell's event into the request it needs. The event id picks a handler from a
 * table, and the handler gets the config row, or null, and the cell's id; an unknown id is logged
 * and sends nothing.
 */
import { mtrace } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { CloudSpaceCfg } from './CloudSpaceCfg';
import { mcloudSpaceConst } from './CloudSpaceConst';
import { mcloudSpaceProto } from './CloudSpaceProto';

type Affair = Row<'singledout_affair'> | null;
type Handler = (affair: Affair, gridId: number, ...rest: unknown[]) => void;

const { AFFAIR_ID } = mcloudSpaceConst;

/** What a tap on a cell's event sends. */
export const mcloudSpaceEvtUtil = {
  doEvtByEvtId(affairId: number, gridId: number, ...rest: unknown[]): void {
    const handler = HANDLERS[affairId];
    if (handler) handler(CloudSpaceCfg.getSingleoutAffairCfg(affairId), gridId, ...rest);
    else mtrace.warn('not find cloudspace evtId:', affairId);
  },

  /** The server granted it when the cell was revealed. */
  doBuffEvt(): void {},
  doEvtByHand: (_affair: Affair, gridId: number): void => mcloudSpaceProto.chooseGridEvtReq(gridId),
  doTraderEvt: (_affair: Affair, gridId: number): void => mcloudSpaceProto.toGetDisShopInfoReq(gridId),
};

/**
 * Stands below the object because it reads the object's methods as the module loads. doEvtByEvtId
 * looks in here only when called, by which time the table is filled. A new event id needs an
 * entry.
 */
const HANDLERS: Readonly<Record<number, Handler>> = {
  [AFFAIR_ID.ATTCK_BUFF]: mcloudSpaceEvtUtil.doBuffEvt,
  [AFFAIR_ID.ATTCK_CRIT]: mcloudSpaceEvtUtil.doBuffEvt,
  [AFFAIR_ID.SUCK_HP]: mcloudSpaceEvtUtil.doBuffEvt,
  [AFFAIR_ID.TURNTABLE]: mcloudSpaceEvtUtil.doEvtByHand,
  [AFFAIR_ID.POTION]: mcloudSpaceEvtUtil.doBuffEvt,
  [AFFAIR_ID.POISON]: mcloudSpaceEvtUtil.doBuffEvt,
  [AFFAIR_ID.TRADER]: mcloudSpaceEvtUtil.doTraderEvt,
  [AFFAIR_ID.LOW_BOX]: mcloudSpaceEvtUtil.doEvtByHand,
  [AFFAIR_ID.HIGH_BOX]: mcloudSpaceEvtUtil.doEvtByHand,
};
