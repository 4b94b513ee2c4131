/** A tap on a page or overlay that opened less than this time ago was meant for what was there before. */
const UNSEEN_MS = 500;

/** Two taps no further apart than this count as taps on the same place. */
const SAME_PLACE_PX = 40;

/** Events of a page that opens, and of an overlay that opens or closes. */
const CHANGES = [
  'ionViewWillEnter',
  'formWindowChange',
  ...['Alert', 'ActionSheet', 'Modal', 'Popover'].flatMap((window) => [
    `ion${window}WillPresent`,
    `ion${window}WillDismiss`,
  ]),
];

/**
 * Drops the second of two quick taps where the first one has brought something new under the finger: else two taps on
 * "Continuar" at the payment place the order unseen, and two on "Excluir" answer the question that protects a record.
 */
export function dropSecondTaps(within: EventTarget = window): void {
  let changed = -Infinity;
  let last = { x: 0, y: 0, at: 0 };
  const on = (name: string, act: (event: Event) => void) =>
    // The events of pages don't bubble.
    within.addEventListener(name, act, { capture: true });

  for (const name of CHANGES) on(name, () => (changed = performance.now()));
  // Going back by a gesture or the phone's button is no tap, so the next tap counts as a first one. The app's own back
  // buttons navigate less than `UNSEEN_MS` after their tap: a second tap there is still dropped.
  for (const name of ['popstate', 'backbutton'])
    on(name, () => {
      if (performance.now() - last.at > UNSEEN_MS) last.at = Infinity;
    });
  on('click', (event) => {
    const { clientX: x, clientY: y, detail, pointerType } = event as PointerEvent;
    // `detail` is 0 for clicks by key or script, such as the one that Ionic adds after a tap on a submit button.
    if (!detail) return;
    const isNear = Math.hypot(x - last.x, y - last.y) < SAME_PLACE_PX;
    const isUnseen = changed > last.at && performance.now() - changed < UNSEEN_MS;
    // `detail` counts the quick clicks of a mouse, but not on every phone the taps.
    if (isNear && isUnseen && (detail > 1 || pointerType !== 'mouse')) {
      event.preventDefault();
      event.stopImmediatePropagation();
    } else last = { x, y, at: performance.now() };
  });
}
