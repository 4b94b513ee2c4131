/** Nobody can have seen and meant to tap what has been there for less than this. */
const UNSEEN_MS = 500;

/** How far apart a finger's two taps may lie, in pixels. */
const FINGER = 40;

/** A page comes, or a window comes or goes over it. */
const CHANGES = [
  'ionViewWillEnter',
  ...['Alert', 'ActionSheet', 'Modal', 'Popover'].flatMap((window) => [
    `ion${window}WillPresent`,
    `ion${window}WillDismiss`,
  ]),
];

/**
 * Drops the second of two quick taps where the first one has brought something new under the finger: else two taps on
 * "Continuar" at the payment place the order unseen, and two on "Excluir" answer the question that protects a record.
 */
export function dropSecondTaps(within: EventTarget = document): void {
  let changed = -Infinity;
  let last = { x: 0, y: 0, at: 0 };
  const handle = (event: Event) => {
    const { clientX: x, clientY: y, detail, pointerType } = event as PointerEvent;
    const isNear = Math.hypot(x - last.x, y - last.y) < FINGER;
    const isUnseen = changed > last.at && performance.now() - changed < UNSEEN_MS;
    // Mice count their quick clicks; not every phone counts taps. Keys always give 0.
    const mayBeSecond = detail > (pointerType === 'mouse' ? 1 : 0);
    if (mayBeSecond && isNear && isUnseen) {
      event.preventDefault();
      event.stopImmediatePropagation();
    } else last = { x, y, at: performance.now() };
  };
  within.addEventListener('click', handle, { capture: true });
  // The events of pages don't bubble.
  for (const name of CHANGES)
    within.addEventListener(name, () => (changed = performance.now()), { capture: true });
}
