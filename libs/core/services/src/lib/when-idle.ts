interface IdleOptions {
  /** Milliseconds that the work may take on a slow phone. */
  needs?: number;
  /** Milliseconds after which the work is done even if it holds up the screen. */
  atLatest?: number;
}

/** A value for `needs` longer than the time between two frames: the work waits until nothing moves. */
export const STILL = 20;

/** Calls `act` once the browser is idle. Returns a function that cancels it. */
export function whenIdle(act: () => void, { needs = 10, atLatest }: IdleOptions = {}): () => void {
  // Safari lacks `requestIdleCallback`: there the screen gets three times as long as the work takes.
  if (!window.requestIdleCallback) {
    const timer = setTimeout(act, 3 * needs);
    return () => clearTimeout(timer);
  }
  const end = performance.now() + (atLatest ?? Infinity);
  let handle = 0;
  const schedule = () => {
    handle = requestIdleCallback(
      // With a high refresh rate, the time between two frames never reaches `needs`: then `atLatest` decides.
      (time) => (time.timeRemaining() > needs || performance.now() >= end ? act() : schedule()),
      { timeout: atLatest },
    );
  };
  schedule();
  return () => cancelIdleCallback(handle);
}
