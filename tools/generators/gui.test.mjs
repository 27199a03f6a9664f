/*
 * Builds a small sheet from layout texts, runs writeClasses on it and compares the written text.
 * The layouts put one member of each interesting sort into Bag/Main: a controller, components of
 * another package with and without a behaviour class, a list, an inline component and a
 * transition. No file of src/game is read, as the behaviour paths are passed in.
 */
import { expect, test } from 'vitest';
import { readLayouts } from '../layout/testSheet.mjs';
import { writeClasses } from './gui.mjs';

test('classes name their members by true types, and the registry knows every component', async () => {
  const packages = await readLayouts({
    'Common/package': '<package id="h8vwle71"/>',
    'Common/CompTop': '<button id="c8ad1l" ext="CompTopExt" w="9" h="9"/>',
    'Common/CompSign': '<component id="sign" ext="CompSignExt" w="9" h="9"/>',
    'Bag/Main': `<component id="main" w="400" h="200">
      <pages state="can not"/>
      <Common.CompTop name="top"/><Common.CompSign name="sign"/><button name="btnBuy" look="danger">买</button>
      <list name="rows" item="Common.CompSign"/><text name="lbl">字</text>
      <component name="part" w="9" h="9"><image name="icon" look="dot"/></component>
      <transition name="idle"/>
    </component>`,
  });
  // Only CompTopExt has a path here. CompSignExt has none, so the member m_sign must fall back to
  // the generated Common.CompSignGui.
  const files = Object.fromEntries(
    writeClasses(packages, { CompTopExt: '#src/game/widgets/components/CompTopExt' }).map(f => [f.file, f.text]),
  );

  expect(files['gui/Bag.ts']).toContain(`export class MainGui extends UiComponent {
  static readonly URL: string = 'ui://${packages.sheet.packages.Bag.id}main';
  static readonly PKG: string = 'Bag';
  static createInstance(): MainGui {
    return UiPackage.create(this.URL) as MainGui;
  }
  declare m_state: UiController<'can' | 'not'>;
  declare m_top: CompTopExt;
  declare m_sign: Common.CompSignGui;
  declare m_btnBuy: Loading.CompBtnGui;
  declare m_rows: UiList<Common.CompSignGui>;
  declare m_lbl: UiText;
  declare m_part: MainPartGui;
  declare m_idle: Transition;
}`);
  expect(files['gui/Bag.ts']).toContain("import type { CompTopExt } from '#src/game/widgets/components/CompTopExt';");
  expect(files['gui/Common.ts']).toContain("['ui://h8vwle71c8ad1l', CompTopGui, 'CompTopExt'],");
  // All button looks drawn as CompBtn share one class, yet each needs its own line in the
  // registry.
  const looks = Object.values(packages.sheet.looks.button).filter(look => look.as === 'CompBtn');
  expect(files['gui/Loading.ts'].match(/, CompBtnGui, 'CompBtnExt'\]/g)).toHaveLength(looks.length);
});
