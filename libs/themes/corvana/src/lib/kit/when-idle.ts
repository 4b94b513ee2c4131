/** Milliseconds that a product card may take on a slow phone. */
const ENOUGH = 10;
/** After this long, the work is done even though it holds up the screen. */
const PATIENCE = 100;

/** Acts once the screen has time; answers how to call that off. */
export function whenIdle(act: () => void): () => void {
  // Safari cannot tell.
  if (!window.requestIdleCallback) {
    const timer = setTimeout(act, 30);
    return () => clearTimeout(timer);
  }
  let wait = 0;
  const ask = () => {
    wait = requestIdleCallback((time) => (time.didTimeout || time.timeRemaining() > ENOUGH ? act() : ask()), {
      timeout: PATIENCE,
    });
  };
  ask();
  return () => cancelIdleCallback(wait);
}
