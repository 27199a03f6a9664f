/*
 * Draws a hero's soul jade page in three independent parts: the header, a single slot, and the
 * details of the selected slot. The view keeps no hero of its own; the draw calls are handed one,
 * and the buttons ask for the current one through a getter. For a slot, the caller also passes the
 * earlier jades, and comparing the two decides whether the cell plays an entrance or goes straight
 * to its lasting animation.
 */
import { mlang, mmodule, mstring } from '#src/framework';
import type { KnightSoulJadeItem2Gui, KnightSoulJadeItemGui, KnightSoulJadeMainUIGui } from '#src/gen/gui/Knight';
import type { ExquisiteInfo, RoleInfoSC } from '#src/gen/messages';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { KnightSoulJadeCfg } from '#src/game/features/equip/KnightSoulJadeCfg';
import type { JadeSlot } from '#src/game/features/equip/KnightSoulJadeConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { bindFactionTips } from './factionTips';

type Cell = KnightSoulJadeItemGui | KnightSoulJadeItem2Gui;
/**
 * The jades are all that is looked at, so the caller can keep just the earlier list instead of a
 * whole hero.
 */
type Wearer = Pick<RoleInfoSC, 'exquisiteList'>;

/**
 * This slot has a larger selection frame and its own kind of animation.
 */
const MIDDLE_SLOT = 6;
const FRAME_SIZE = { MIDDLE: 256, OTHER: 174 };
const EFFECT = 'Ani/SoulJade/ui_shzy';
/** Name and socket, by the type of jade. */
const PICTURES: Readonly<Record<number, readonly [string, string?]>> = {
  1: ['X_ll_zt_qjz', 'X_ll_jin_bg'],
  2: ['X_ll_zt_zmz', 'X_ll_mu_bg'],
  3: ['X_ll_zt_ksz', 'X_ll_shui_bg'],
  4: ['X_ll_zt_lhz', 'X_ll_huo_bg'],
  5: ['X_ll_zt_ktz', 'X_ll_tu_bg'],
  6: ['X_ll_zt_lz'],
};

/**
 * Undefined for an empty slot; if a position occurs twice, the first entry counts.
 */
const jadeIn = (hero: Wearer, slot: number): ExquisiteInfo | undefined =>
  hero.exquisiteList.find(({ pos }) => pos === slot);
const texts = () => mlang.text('KNIGHT').SOUL_JADE;

/** Draws a hero's soul jades into their page. */
export class SoulJadeView {
  constructor(
    private readonly gui: KnightSoulJadeMainUIGui,
    hero: () => RoleInfoSC,
  ) {
    // The getter runs at the tap, so the window opens for the hero shown then, not for the one at
    // construction.
    gui.m_btnSuitAttr.onClick(() => mmodule.showGuiModule(ModuleName.SoulJadeSuitModule, { roleInfo: hero() }));
    gui.m_btnResonanceAttr.onClick(() =>
      mmodule.showGuiModule(ModuleName.SoulJadeResonanceModule, { roleInfo: hero() }),
    );
    bindFactionTips(gui, () => hero().roleId);
  }

  drawHero({ roleId, level, breakLv }: RoleInfoSC, power: number): void {
    const { m_powerComp, m_nickname, m_camp, m_faction, m_roleHead, m_groupTip } = this.gui;
    // A role without a config row gets an empty name instead of failing.
    const { RoleNickname, RoleName = '' } = RoleCfg.getRole(roleId) ?? {};
    m_powerComp.text = String(power);
    m_nickname.text = RoleNickname ? `<color=#FFFFFF>[${RoleNickname}]  </color>${RoleName}` : RoleName;
    mroleUtil.setCampIcon(m_camp.m_icon, roleId);
    mroleUtil.setFactionIcon(m_faction.m_icon, roleId);
    mroleUtil.setRoleHeadInfo(m_roleHead, roleId, level, false, breakLv);
    m_groupTip.visible = false;
  }

  /** A jade that was not in the slot `before` plays its entrance animation. */
  drawSlot(hero: RoleInfoSC, slot: JadeSlot, before: Wearer): void {
    const cell = this.gui[`m_SoulJadeItem${slot}`];
    // An unknown type gives neither picture, and type 6 has no socket; the loader concerned is
    // then left untouched.
    const [name, socket] = PICTURES[KnightSoulJadeCfg.getRoleSoulJadeTypeByIndex(hero.roleId, slot)] ?? [];
    // A slot without a config row counts as open from level 0.
    const opensAt = KnightSoulJadeCfg.getKnightSoulJadePos(slot)?.OpenLv ?? 0;
    // A jade in a slot that the hero's level has not opened is ignored, so lock and jade are not
    // shown together.
    const jade = hero.level >= opensAt ? jadeIn(hero, slot) : undefined;
    const item = jade && ItemCfg.getItemCfgById(jade.itemId);
    if (name) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Knight, name, cell.m_loaderName);
    if (socket) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Knight, socket, cell.m_iconBg);
    // With an opening level of 30, a hero of level 29 sees the lock. At 30, an empty slot shows
    // 'add', as does a jade whose item has no config, and a known jade shows its icon.
    cell.m_showState.selectedPage = hero.level < opensAt ? 'lock' : item ? 'icon' : 'add';
    cell.m_lblUnlockTip.text = mstring.replaceString(texts().UNLOCK_LEVEL, opensAt);
    cell.m_3dloaderAnim.visible = !!item;
    if (!item) return;
    showIcon(item.ItemIcon, cell.m_icon);
    cell.m_lblName.color = mcommonConst.QUALITY_COLOR[item.ItemQuality]!;
    cell.m_lblName.text = mstring.replaceString(texts().LEVEL, item.ItemName.slice(0, 2), jade.slv);
    // Compares the jade's uuid, not its item or level: another jade of the same item plays the
    // entrance, while a level gained under the same uuid does not. Passing the same hero as
    // `before` suppresses the entrance.
    shine(
      cell,
      slot === MIDDLE_SLOT ? 'lingzhu' : 'wuxing',
      item.ItemQuality,
      jadeIn(before, slot)?.uuid !== jade.uuid,
    );
  }

  /** Frames the slot, and lists what its jade gives; `withGains` adds what the next level would. */
  select(hero: RoleInfoSC, slot: JadeSlot, withGains = false): void {
    const { m_loaderSelect: frame, m_lblSlotTip, m_groupUpLevel, m_lblSlotName, m_listAttrUp } = this.gui;
    const cell = this.gui[`m_SoulJadeItem${slot}`];
    const size = slot === MIDDLE_SLOT ? FRAME_SIZE.MIDDLE : FRAME_SIZE.OTHER;
    const jade = jadeIn(hero, slot);
    frame.setSize(size, size);
    // Centres the frame on the cell even when it is larger. A cell at x 100 with width 120 and a
    // frame of 174 gives x 73.
    frame.setXY(cell.x + (cell.width - size) / 2, cell.y + (cell.height - size) / 2);
    this.gui.m_slotState.selectedPage = jade ? 'filled' : 'empty';
    m_lblSlotTip.visible = !jade;
    m_groupUpLevel.visible = !!jade;
    if (!jade) return;
    const type = KnightSoulJadeCfg.getKnightSoulJadeGlobal(
      KnightSoulJadeCfg.getRoleSoulJadeTypeByIndex(hero.roleId, slot),
    );
    // A level without attributes yields an empty list, so the lookups below need no check of their
    // own.
    const at = (level: number) => KnightSoulJadeCfg.getSoulJadeCurLevelAttr(jade.itemId, level) ?? [];
    // The spread makes a new array, so reordering it would not disturb the list that the config
    // returned.
    const attrs = RoleCfg.getActivateEffectByCfg([...at(withGains ? jade.slv + 1 : jade.slv)]);
    m_lblSlotName.text = mstring.replaceString(texts().LEVEL, type?.TypeName, jade.slv);
    // Set again at each selection, because it holds on to this jade and these attributes. It must
    // be in place before numItems asks for rows.
    m_listAttrUp.itemRenderer = (i, row) => {
      const [id, , value] = attrs[i]!;
      // An attribute that the current level lacks counts as 0, so its whole value appears as a
      // gain. With 120 now and 150 next, the row shows 120 and a gain of 30; without a gain it
      // shows the plain value.
      const now = at(jade.slv).find(([one]) => one === id)?.[2] ?? 0;
      const name = RoleCfg.getRoleFightPower(id)?.PropertyName;
      const shown = (amount: number) => RoleCfg.getRoleFightPowerPropertyShowText(id, amount);
      row.m_loaderIcon.visible = false;
      row.m_richAttr.text =
        value > now
          ? mstring.replaceString(texts().ATTR_ADD, name, shown(now), shown(value - now))
          : mstring.replaceString(texts().ATTR, name, shown(value));
    };
    m_listAttrUp.numItems = attrs.length;
  }
}

/**
 * Animation names join kind, phase and quality: a new 'wuxing' jade of quality 4 plays
 * 'wuxing1_4', then 'wuxing2_4'. For a jade that is not new, the lasting animation is started only
 * if the holder has a different one, so redrawing a slot does not restart it.
 */
function shine({ m_3dloaderAnim: holder }: Cell, kind: string, quality: number, isNew: boolean): void {
  const [entry, lasting] = [`${kind}1_${quality}`, `${kind}2_${quality}`];
  // Kept as a function because it runs either at once or as the callback at the end of the
  // entrance.
  const last = () => mspineUtil.setSpine(BundleName.Common, EFFECT, holder, lasting);
  if (isNew) mspineUtil.setSpine(BundleName.Common, EFFECT, holder, entry, false, null, 1, null, false, last);
  else if (holder.aniName !== lasting) last();
}
