const kind = (className: string, ...ownParts: string[]) => ({ className, ownParts });

/**
 * Shared with the publisher: the class of each kind of component, then the parts that it manages itself. These get no
 * field.
 */
export const COMPONENT_KINDS = {
  component: kind('UiComponent'),
  button: kind('UiButton', 'title', 'icon', 'button'),
  label: kind('UiLabel', 'title', 'icon'),
  progress: kind('UiProgress', 'bar', 'title'),
  slider: kind('UiSlider', 'bar', 'grip', 'title'),
  combo: kind('UiComboBox', 'title', 'icon', 'button'),
};
export type ComponentKind = keyof typeof COMPONENT_KINDS;
