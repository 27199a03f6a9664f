// Another player's client wrote a link's data, so nothing in it is trusted: only checked values reach a screen.
import { mmodule } from '#src/framework';
import type { LookPlayerRoleSC } from '#src/gen/messages';
import { GameCfg } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { ShareMsgType } from '#src/game/features/chat/ChatConst';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { mpopupUtil } from '#src/game/shell/PopupUtil';

type Fields = Readonly<Record<string, unknown>>;
/** False where the data is not what the type promises. */
type Opener = (data: Fields) => boolean;

const MOST_CARDS = 10;
const BOXES: readonly number[] = [ITEM_TYPE.RANDOM_TREASURE_BOX, ITEM_TYPE.OPTIONAL_TREASURE_BOX];

const isCount = (value: unknown): value is number => Number.isSafeInteger(value) && (value as number) >= 0;
/** Stacks keep their figures as texts. */
const countOf = (value: unknown): number => {
  const count = typeof value === 'string' ? Number(value) : value;
  return isCount(count) ? count : 0;
};
// Whole indexes are asked, because a lookup by key reports a missing row as a fault of the tables.
const itemOf = (id: unknown) => (isCount(id) ? GameCfg.getCfgByNameAndKey('item', 'ItemID')?.[id] : undefined);
const isHero = (id: unknown): id is number => isCount(id) && !!GameCfg.getCfgByNameAndKey('role', 'RoleID')?.[id];

function openItem({ cfgId, lv, star, fight }: Fields): boolean {
  const item = itemOf(cfgId);
  if (!item) return false;
  const { ItemID: itemId, ItemType } = item;
  if (BOXES.includes(ItemType)) mmodule.showGuiModule(ModuleName.BagBoxDetailModule, { itemId });
  else if (ItemType === ITEM_TYPE.EQUIP) {
    const extData = { fight: String(countOf(fight)), slv: String(countOf(lv)), star: String(countOf(star)) };
    mmodule.showGuiModule(ModuleName.BagEquipModule, { itemId, extData, isBtnVisible: true });
  } else mmodule.showGuiModule(ModuleName.SharePropModule, { info: { cfgId: itemId } });
  return true;
}

/** The message was decoded by its schema, so its shape holds; the ids in it may still be made up. */
function openHero(data: Fields): boolean {
  const { roleInfo: hero, biography, equipInfo, roleSkillInfo } = data as Partial<LookPlayerRoleSC>;
  const isOfType = (id: number, type: number) => itemOf(id)?.ItemType === type;
  const isSound =
    !!hero &&
    !!biography &&
    !!equipInfo &&
    !!roleSkillInfo &&
    isHero(hero.roleId) &&
    !!GameCfg.getCfgByNameAndKey('role_layer', 'LayerID')?.[hero.breakLv] &&
    hero.exquisiteList.every(({ itemId }) => isOfType(itemId, ITEM_TYPE.SOUL_JADE)) &&
    equipInfo.equipList.every(({ equipId }) => isOfType(equipId, ITEM_TYPE.EQUIP));
  if (isSound) mmodule.showGuiModule(ModuleName.ShareKnightModule, { info: data as unknown as LookPlayerRoleSC });
  return isSound;
}

function openDraw({ cfgId, oValue }: Fields): boolean {
  const isSound =
    Array.isArray(cfgId) && cfgId.length > 0 && cfgId.length <= MOST_CARDS && cfgId.every(isHero) && isCount(oValue);
  if (isSound) mmodule.showGuiModule(ModuleName.ShareRecruitResultModule, { roleList: cfgId, oValue });
  return isSound;
}

function joinGuild({ gid }: Fields): boolean {
  // 0 would let the server choose any guild.
  const guildId = countOf(gid);
  if (guildId) mjuntoProto.joinReq(guildId);
  return guildId > 0;
}

function openRedPacket({ data: redId }: Fields): boolean {
  const isSound = (typeof redId === 'string' && redId !== '') || isCount(redId);
  if (isSound) mjuntoProto.toDrawPacketReq(String(redId));
  return isSound;
}

const _shareMsgMap: Readonly<Record<number, Opener>> = {
  [ShareMsgType.Item]: openItem,
  [ShareMsgType.Knight]: openHero,
  [ShareMsgType.JoinJunto]: joinGuild,
  [ShareMsgType.Recruit]: openDraw,
  [ShareMsgType.BigRedPack]: openRedPacket,
};

/** Does what a tap on a share link asks for. `data` is the link's decoded payload. */
export function openShareLink(data: unknown, type: number): void {
  if (type === ShareMsgType.UserInfo) return;
  if (!data || typeof data !== 'object' || !_shareMsgMap[type]?.(data as Fields))
    mpopupUtil.toast('无效的分享数据类型!');
}
