/** How many times slower than this machine the browser runs: `SLOWDOWN=4` makes it a mid-range phone. */
export const SLOWDOWN = Number(process.env.SLOWDOWN ?? 1);

/**
 * How many milliseconds late the app draws: `DRAW_DELAY=40` finds tests that take a step before the previous one has
 * had its effect, as they would on a much faster machine. The browser itself keeps its speed.
 */
export const DRAW_DELAY = Number(process.env.DRAW_DELAY ?? 0);
