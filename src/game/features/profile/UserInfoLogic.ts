import { fClass, fSingle, FSingleBase, mtime } from '#src/framework';
import type { GetPersonalSC, LookPlayerRoleSC, PersonalItemsSC, PlayerNameSC } from '#src/gen/messages';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { keptJson } from '#src/game/player/keptJson';
import { muser } from '#src/game/player/UserData';
import { FactionCfg } from './FactionCfg';
import { USER_INFO_EVENT } from './UserInfoEvent';

/** Something to wear that ends at a time, or never. */
interface NewLook {
  type: number;
  id: number;
  endtime: number;
}

const NEW_LOOKS = 'unCheckePersonalItems';

@fSingle
@fClass('UserInfoLogic')
export class UserInfoLogic extends FSingleBase {
  /** The looks that the player owns, by look type. */
  private _personalItems: PersonalItemsSC['items'] = {};

  static override get instance(): UserInfoLogic {
    return this.single();
  }

  /** A prestige level as text; by default the player's own. */
  getTitteTxt(level = muser.myData.attrInfo.level): string {
    return String(level);
  }

  getUserRoleInfo(reply: LookPlayerRoleSC): void {
    this.dispatchEventWith(USER_INFO_EVENT.GET_USER_ROLE_INFO, reply);
  }

  updateUserName(message: PlayerNameSC): void {
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_USER_NAME, message);
  }
  /** What the player got to wear and has not looked at yet. */
  getePersonalLocalData(): NewLook[] {
    const now = mtime.getTime();
    const kept = (keptJson(NEW_LOOKS) as NewLook[] | null) ?? [];
    const list = kept.filter(({ endtime }) => !endtime || endtime >= now);
    if (list.length < kept.length) muser.myData.localStorage?.setItem(NEW_LOOKS, JSON.stringify(list));
    return list;
  }
  getPersonalItem({ items }: PersonalItemsSC): void {
    this._personalItems = { ...items };
  }
  /** Whatever its end time. */
  personalItemIsHave(type: number, id: number): boolean {
    return !!this._personalItems[type]?.list.some(item => item.id === id);
  }
  /** The player got something to wear. */
  updatePersonalItem({ type, item }: GetPersonalSC): void {
    if (!item) return;
    const others = this._personalItems[type]?.list.filter(({ id }) => id !== item.id) ?? [];
    this._personalItems[type] = { type, list: [...others, item] };
    const looks = [...this.getePersonalLocalData(), { type, id: item.id, endtime: item.endTime }];
    muser.myData.localStorage?.setItem(NEW_LOOKS, JSON.stringify(looks));
    this.dispatchEventWith(USER_INFO_EVENT.RUSH_PERSONAL_RED_POINT);
  }

  /** Whether the next title can be had. */
  updateTitleRedStatu(): boolean {
    const { attrInfo, isHonest } = muser.myData;
    const row = attrInfo && FactionCfg.getRoleTitleCfg()?.[attrInfo.title];
    if (!row) return false;
    const [item, count = 0] = row.UpgradeCost;
    const fame = Math.abs(isHonest ? row.JusticeValGood : row.JusticeValEvil);
    return (
      Math.abs(attrInfo.moral) >= fame &&
      attrInfo.fight >= row.Power &&
      (!item || BagLogic.instance.getItemNumById(item) >= count)
    );
  }

  updateUserSign(sign: string): void {
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_USER_SIGN, sign);
  }
}
