export * from './PackageData';
export * from './UiComponent';
export * from './UiEvent';
export * from './UiObject';
export * from './UiPackage';
