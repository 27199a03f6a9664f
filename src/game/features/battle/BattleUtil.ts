/*
 * Gathers what a bout will show and play, and loads it before the bout begins. The skills and
 * buffs found in the team model lead through their table rows to sound files, effect files and
 * cut-in ids. Each of these becomes a task of its own, and once they are through, `done` is handed
 * on to `UiPackage.whenPictured`. Cut-ins stay in the caller's pool, which also tells which of
 * them can be left out.
 */
import { AudioClip, fonts, SkeletonAsset } from '#src/engine';
import { mload, mtrace } from '#src/framework';
import { UiPackage } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { nativeHost } from '#src/game/platform/host/NativeHost';
import { battleItemUrl, NUMBER_FONT } from './BattleConst';
import { type CartoonPool, mbattleUIUtil } from './BattleUIUtil';
import type { BattleTeamModel } from './playback/BattleTeamModel';
import { type Done, type Task, together } from './playback/completions';
import { effectPath } from './playback/effects';

export const mbattleUtil = {
  /** Loads the sounds, effects and cut-ins of a bout. What fails to load is logged, and the bout plays without it. */
  loadFightRes(pool: CartoonPool, team: BattleTeamModel, done: Done): void {
    for (const font of Object.values(NUMBER_FONT)) fonts.get(battleItemUrl(font));
    // With a native host, `done` runs at once, before the team is searched; the fonts have been
    // asked for by then.
    if (nativeHost()) return done();
    const ids = team.findAllSkillAndBuffs();
    // An id without a row becomes an empty list, which `flatMap` drops, so the other skills still
    // load.
    const skills = ids.skills.flatMap(id => KnightSkillCfg.getSkillCfg(id) ?? []);
    const displays = ids.buffs
      .flatMap(id => KnightSkillCfg.getSkillBuffCfg(id)?.DisplayID ?? [])
      .flatMap(id => KnightSkillCfg.getBuffDisplay(id) ?? []);
    const effects = [
      ...skills.flatMap(row => [row.AttackEffect, row.HitEffect]),
      ...displays.flatMap(row => [row.AddEffect, row.AddContinueUI, row.TriggerEffect]),
    ].flatMap(effect => (effect.length >= 2 ? effectPath(effect[0]!) : []));
    const sounds = skills.flatMap(row => CommonCfg.getSoundCfg()?.[row.AttackSound]?.FileName ?? []);
    const reses = [
      ...[...new Set(sounds)].map(path => ({ bundle: BundleName.Sound, path, type: AudioClip })),
      ...[...new Set(effects)].map(path => ({ bundle: BundleName.EffectAni, path, type: SkeletonAsset })),
    ];
    mtrace.log('fight reses--------------->', reses);

    // Id 0 and ids already in the pool are dropped: rows with 3, 0, 3 and 8 and a pool that holds
    // 8 leave just 3 to be made.
    const cartoonIds = [...new Set(skills.map(row => row.CartoonID))].filter(id => id && !pool.has(id));
    const loads: Task[] = reses.map(res => next => mload.loadReses([res], next, next));
    const cartoons: Task[] = cartoonIds.map(id => next => mbattleUIUtil.createCartoonAni(pool, id, next));
    together([...loads, ...cartoons], () => UiPackage.whenPictured(done));
  },
};
