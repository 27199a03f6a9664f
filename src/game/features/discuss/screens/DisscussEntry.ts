/*
 * Builds the rows of a thread from two sources: a comment in a list answer, or the player's own
 * text that still waits for its audit. The first takes its fields from the message; the second
 * takes only text and time from it and fills in the author from the player's own data. Both give
 * the same shape, so the screen can draw them with one method.
 */
import { mlang, mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Personal } from '#src/game/features/profile/UserInfoConst';
import { muser } from '#src/game/player/UserData';
import type { AuditInfo, CommentInfo, NoteInfo } from '#src/gen/messages';
import { mdisscussConst } from '../DisscussConst';

const { COMPONENT_REPLAY_STATUS, COMPONENT_PAGE_TYPE, GOOT_TYPE, LANG_KEY } = mdisscussConst;
const { YES, NO } = COMPONENT_PAGE_TYPE;
const { HONEST, EVIL } = mcommonConst.ROLE_CAMPID;

/** One row of a thread. */
export interface DisscussEntry {
  /** Empty for the player's own text that waits for its audit, which also has no player and server id. */
  uid: string;
  name: string;
  time: number;
  content: string;
  /**
   * Starts from the number of replies and is later changed by the screen when the player unfolds
   * the row.
   */
  replayType: number;
  /** Whether the player has liked it. */
  goodType: 'yes' | 'no';
  list: readonly NoteInfo[];
  /** Whether it waits for its audit. */
  examineType: 'yes' | 'no';
  goodNumber: string;
  disscussNumStr: string;
  personal: Personal;
  title: number;
  camp: number;
  playerId?: string;
  serverId?: number;
}

const replyCount = (count: number) => mstring.replaceString(mlang.text(LANG_KEY).DISSCUSS_NUM, count);

/**
 * What is left in `others` passes through unchanged; the fields taken out are renamed or
 * converted. A comment by Ann on server 3 with 12 likes gets the name `Ann【3】` and the goodNumber
 * '12'.
 */
export function commentEntry(info: CommentInfo): DisscussEntry {
  const { noteInfos: list, playerName, iLike, like, ...others } = info;
  return {
    ...others,
    list,
    name: `${playerName}【${info.serverId}】`,
    replayType: list.length ? COMPONENT_REPLAY_STATUS.SHOW_ELLIPSIS : COMPONENT_REPLAY_STATUS.NOT,
    goodType: iLike === GOOT_TYPE.YES ? YES : NO,
    examineType: NO,
    goodNumber: String(like),
    disscussNumStr: replyCount(list.length),
  };
}

/**
 * The like count is left empty rather than '0', as a waiting text can't be liked yet. A moral of
 * exactly 0 counts as EVIL.
 */
export function pendingEntry({ content, time }: AuditInfo): DisscussEntry {
  const { playerName, personal, title, moral } = muser.myData.attrInfo;
  return {
    uid: '',
    name: playerName,
    time,
    content,
    replayType: COMPONENT_REPLAY_STATUS.NOT,
    goodType: NO,
    list: [],
    examineType: YES,
    goodNumber: '',
    disscussNumStr: replyCount(0),
    personal,
    title,
    camp: moral > 0 ? HONEST : EVIL,
  };
}
