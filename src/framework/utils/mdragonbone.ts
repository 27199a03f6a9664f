interface ArmatureDisplay {
  armatureName: string;
  playTimes: number;
  playAnimation(name: string, playTimes: number): void;
}

interface Armature {
  name: string;
  animation?: { name: string }[];
}

function parserVersion(version: string): number[] {
  return version.split('.').map(part => parseInt(part, 10) || 0);
}

/** Whether a file of this version is not newer than the runtime; false while there is no runtime. */
function compareVersion(version: string): boolean {
  if (!mdragonbone.runtimeVersion) return false;
  const runtime = parserVersion(mdragonbone.runtimeVersion);
  const given = parserVersion(version);
  for (let i = 0; i < Math.max(given.length, runtime.length); i++) {
    const [a, b] = [given[i], runtime[i]];
    if (a !== undefined && b !== undefined && a !== b) return a < b;
  }
  return true;
}

/** Plays the first animation of the first armature that has any. */
function autoPlayAnimation(
  display: ArmatureDisplay | null,
  asset: { dragonBonesJson: string } | null,
  atlas: unknown,
): void {
  if (!display || !asset?.dragonBonesJson || !atlas) return;
  const { armature } = JSON.parse(asset.dragonBonesJson) as { armature?: Armature[] };
  const first = armature?.find(a => a.animation?.length);
  if (!first) return;
  display.armatureName = first.name;
  display.playAnimation(first.animation![0]!.name, display.playTimes);
}

/** Helpers for a runtime of armature animations. The engine has none: its own figures are played by `Skeleton`. */
export const mdragonbone = {
  /** Set by an edition that brings such a runtime. */
  runtimeVersion: '',
  autoPlayAnimation,
  compareVersion,
  parserVersion,
};
