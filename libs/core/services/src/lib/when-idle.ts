interface Patience {
  /** Milliseconds that the work may take on a slow phone. */
  needs?: number;
  /** After about this long, the work is done even though it holds up the screen. */
  atLatest?: number;
}

/** More time than there is between two frames: only a screen on which nothing moves has it. */
export const STILL = 20;

/** Acts once the screen has time; answers how to call that off. */
export function whenIdle(act: () => void, { needs = 10, atLatest }: Patience = {}): () => void {
  // Safari cannot tell. The screen gets two thirds of its time.
  if (!window.requestIdleCallback) {
    const timer = setTimeout(act, 3 * needs);
    return () => clearTimeout(timer);
  }
  const end = performance.now() + (atLatest ?? Infinity);
  let wait = 0;
  const ask = () => {
    wait = requestIdleCallback(
      // A fast display never has as much time between its frames.
      (time) => (time.timeRemaining() > needs || performance.now() >= end ? act() : ask()),
      { timeout: atLatest },
    );
  };
  ask();
  return () => cancelIdleCallback(wait);
}
