/** How many times slower than this machine the browser runs: `SLOWDOWN=4` makes it a mid-range phone. */
export const SLOWDOWN = Number(process.env.SLOWDOWN ?? 1);

/**
 * How many milliseconds late the app draws: `DRAW_DELAY=40` finds tests that take a step before the previous one has
 * had its effect, as they would on a much faster machine. The browser itself keeps its speed.
 */
export const DRAW_DELAY = Number(process.env.DRAW_DELAY ?? 0);

/** Whether other programs take much of the processors' time, so that tests fail which are right. */
export function isMachineBusy(): boolean {
  const MEASURED_MS = 200;
  const before = process.cpuUsage();
  const end = performance.now() + MEASURED_MS;
  while (performance.now() < end);
  const { user, system } = process.cpuUsage(before);
  return (user + system) / 1000 < 0.8 * MEASURED_MS;
}
