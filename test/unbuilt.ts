// What tests, wander and gallery excuse because its feature is not built yet. Also runs in the gallery's page.
import { mclass } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PacketID } from '#src/game/net/PacketID';

/** Requests that the client sends already and no feature answers. Never add one; remove those that you answer. */
export const UNANSWERED: readonly number[] = [
  // achievement

  // activity

  // cloudspace

  // pass

  // welfare
];

/** Screens that have a name and no class. */
export const unbuiltScreens = (): string[] => Object.values(ModuleName).filter(name => !mclass.hasClass(name));

/** Of the client's faults and the server's log, the lines that count. Packets get their names. */
export function unexcused(lines: readonly string[]): string[] {
  return lines.filter(line => !isExcused(line)).map(line => line.replace(/(?<=packet )\d+/, packetName));
}

function isExcused(line: string): boolean {
  const packet = /no feature answers packet (\d+)/.exec(line)?.[1];
  if (packet) return UNANSWERED.includes(Number(packet));
  const screen = /not find class (?:by )?name!!! (\w+)/.exec(line)?.[1];
  return !!screen && unbuiltScreens().includes(screen);
}

function packetName(id: string): string {
  const name = Object.entries(PacketID).find(([, value]) => value === Number(id))?.[0];
  return name ? `${id} (${name})` : id;
}
