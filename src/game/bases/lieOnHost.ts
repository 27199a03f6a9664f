import { mmodule } from '#src/framework';

/**
 * For the `beforeShow` of a page that is a screen of its own: puts it right above the topmost open host. Over a popup
 * that came meanwhile, it would cover the popup's buttons for good.
 */
export function lieOnHost(page: { showIdx: number }, ...hostNames: string[]): void {
  const hosts = hostNames.flatMap(name => mmodule.getManager().getModule(name) ?? []).filter(host => host.isOpened);
  if (hosts.length) page.showIdx = Math.max(...hosts.map(host => host.showIdx)) + 0.5;
}
