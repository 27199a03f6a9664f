/*
 * Checks which class UiPackage builds for two components of one package after bindGui has
 * registered them. The binder object is shared by all steps of the test, and its flag decides
 * whether a later bind does anything.
 */
import { afterEach, expect, test } from 'vitest';
import { fClass } from '#src/framework/core/decorators';
import { bindGui } from '#src/framework/gui/bindGui';
import { UiComponent, UiPackage } from '#src/uikit';

class CompSignGui extends UiComponent {}
class CompTopGui extends UiComponent {}

@fClass('CompTopTestExt')
class CompTopTestExt extends CompTopGui {}

/**
 * An address is the package id followed by the item id, here 'bindbind' and '1'.
 */
const SIGN = 'ui://bindbind1';
const TOP = 'ui://bindbind2';

afterEach(() => UiPackage.reset());

test('components are built as their behaviour, where that is registered, and bound again only after a restart', () => {
  const component = { w: 1, h: 1, children: [] };
  const add = () =>
    UiPackage.add({ id: 'bindbind', name: 'Bind', items: ['1', '2'].map(id => ({ id, name: id, component })) });
  const binder = { _binded: false };
  const bind = () =>
    bindGui(binder, [
      [SIGN, CompSignGui, 'NobodyWroteThisExt'],
      [TOP, CompTopGui, 'CompTopTestExt'],
    ]);

  bind();
  add();
  expect(UiPackage.create(SIGN)).toBeInstanceOf(CompSignGui);
  expect(UiPackage.create(TOP)).toBeInstanceOf(CompTopTestExt);

  UiPackage.reset();
  add();
  bind();
  // The reset dropped the classes, and the flag left by the first bind made this second one return
  // at once.
  expect(UiPackage.create(TOP)).not.toBeInstanceOf(CompTopGui);
  binder._binded = false;
  bind();
  expect(UiPackage.create(TOP)).toBeInstanceOf(CompTopTestExt);
});
