/** How many times slower than this machine the browser runs: `SLOWDOWN=4` makes it a mid-range phone. */
export const SLOWDOWN = Number(process.env['SLOWDOWN'] ?? 1);
