/** How often it can be pressed in a row for the game; every touch makes up for what was used. */
const PRESSES = 4;

/** The browser's own back button. Only pages have one. */
export const backButton = {
  /** One step back in the game. After a false the next press leaves the page, whatever the game would say. */
  press: (): boolean => false,
  /** Goes to where the player was before he came to the page. */
  leavePage: (): void => {},
};

/**
 * Going back removes an entry of the page's history, so the page adds some for the game to lose. Browsers pass over
 * those added without a touch; where they pass over all at once, the first one is added again.
 */
export function followBackButton(): void {
  const count = () => Number(history.state ?? 0);
  let known = count(); // a reload keeps them
  let isLeaving = false;
  const add = (wanted: number) => {
    while (count() < wanted) history.pushState(count() + 1, '');
    known = count();
  };
  for (const touch of ['touchend', 'click'])
    addEventListener(touch, () => add(PRESSES), { capture: true, passive: true });

  addEventListener('popstate', () => {
    const isBack = count() < known;
    known = count();
    if (!isBack || isLeaving) isLeaving = false;
    else if (leaveField() || backButton.press()) add(1);
    else if (known) {
      isLeaving = true;
      history.go(-known);
    }
  });

  backButton.leavePage = () => {
    if (history.length > count() + 1) history.go(-count() - 1);
    else location.replace('about:blank');
  };
}

/** As Escape does. */
function leaveField(): boolean {
  const field = document.activeElement;
  const isTyping = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement;
  if (isTyping) {
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    field.blur();
  }
  return isTyping;
}
