// What all result screens do when they close.
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import type { FightSkillUp } from '#src/gen/messages';

const canShow = ({ roleUId, skillId, oLv, nLv, breakLvl }: FightSkillUp): boolean =>
  !!(roleUId && skillId && oLv && nLv && breakLvl && muser.myData.getRoleInfoByRoleUId(roleUId));

/** Shows one popup after the other, up to the first entry that cannot be shown. */
export function showSkillUps([skillUpInfo, ...rest]: readonly FightSkillUp[], done: () => void): void {
  if (!skillUpInfo || !canShow(skillUpInfo)) return done();
  const closeCallback = () => showSkillUps(rest, done);
  mmodule.showGuiModule(ModuleName.SkillUpgradeSuccessModule, { skillUpInfo, isPreview: true, closeCallback });
}

export function stopFightSounds(): void {
  for (const id of [SoundId.FIGHT_START, SoundId.FIGHT_FAIL, SoundId.FIGHT_WIN]) AudioLogic.instance.stopBySoundId(id);
}
