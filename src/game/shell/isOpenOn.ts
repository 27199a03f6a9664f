import { ModuleManager, type OpenData } from '#src/framework';

/** Whether the screen is open, and on what was asked: it then tells of the answer by itself. */
export function isOpenOn<Name extends string>(moduleName: Name, subject: Partial<OpenData<Name>>): boolean {
  const screen = ModuleManager.instance.getModule(moduleName);
  const shown: Partial<OpenData<Name>> | undefined = screen?.isOpened ? screen.moduleData : undefined;
  return !!shown && Object.entries(subject).every(([key, value]) => shown[key as keyof OpenData<Name>] === value);
}
