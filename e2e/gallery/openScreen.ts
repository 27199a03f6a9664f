/*
 * Asks the module manager for a screen, then waits until the manager's module reports it open.
 */
import { mmodule, type OpenData } from '#src/framework';
import { until } from './until';

/** Ready when the screen has shown. */
export async function openScreen<Name extends string>(name: Name, data?: OpenData<Name>): Promise<void> {
  mmodule.getManager().showGuiModule(name, data);
  await until(() => mmodule.isModuleOpened(name), `${name} to open`);
}
