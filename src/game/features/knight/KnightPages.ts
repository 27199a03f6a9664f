// What the hero detail hub and the pages of other features know of each other.
import type { KnightDetailUIGui } from '#src/gen/gui/Knight';
import type { LangTable } from '#src/gen/lang';
import type * as M from '#src/gen/messages';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import type { UiComponent } from '#src/uikit';
import type { OpenData } from '#src/framework';
import type { TreeSkillChange } from './KnightEvent';

/** The hub as its pages see it. */
export interface KnightHub {
  readonly roleInfo: RoleInfo;
  readonly moduleData: OpenData<'KnightDetailModule'>;
  readonly mLang: LangTable['KNIGHT'];
  /** Shows another hero on the same page. */
  setRoleInfo(roleUId: string): void;
  updateTabRedPoint(): void;
}

/** Draws into the hub's six slots, and binds them and the two one-key buttons. */
export interface EquipPage {
  updateByRoleUId(roleUId: string): void;
  putOnEquip(equipInfos: readonly M.EquipInfo[]): void;
  takeOffEquip(): void;
  strengEquip(reply: M.StrengthEquipSC): void;
  upstarEquip(reply: M.UpStarEquipSC | M.EvolEquipSC): void;
  updateRoleResonate(): void;
  /** What follows from the bag. */
  updateGoods(): void;
}

interface HostedPage {
  /** Builds the page inside the host, once, and calls back when it is there. The host is as large as the screen. */
  initUI(host: UiComponent, onReady: () => void): void;
}

export interface SoulJadePage extends HostedPage {
  showSoulJadeInfo(roleUId: string): void;
  refreshSoulJadeInfo(keepSelection?: boolean): void;
  /** Also called before the page is built. */
  refreshRoleFight(): void;
  /** What follows from the bag. */
  updateGoods(): void;
  onBeVisible(): void;
}

/** Gets the events of the shown hero only, also before the page is built. */
export interface SkillTreePage extends HostedPage {
  updateByRole(roleId: number, roleUId: string): void;
  onUnlockGrid(reply: M.UnlockGrideSC): void;
  onUseTreeSkill(change: TreeSkillChange): void;
  onSkillStudySucc(reply: M.SkillDataSC): void;
  onSkillBreak(): void;
  updateSkillGridRed(skillId: number): void;
  /** What follows from the bag. */
  updateGoods(): void;
}

/** The hub finds these classes by their `@fClass` names, and makes one of each with its views. */
export interface KnightPageClasses {
  KnightEquipModel: new (view: KnightDetailUIGui) => EquipPage;
  KnightSoulJadeModel: new (hub: KnightHub) => SoulJadePage;
  KnightSkillTreeModel: new () => SkillTreePage;
}

/** The pages' share of a hero's red dot. Each feature assigns its rule where it defines it. */
export const pageRedPoints: Partial<
  Record<'checkHasSkillTreeGridRP' | 'checkSoulJadeOneKeyDress', (roleUId: string) => boolean>
> = {};
