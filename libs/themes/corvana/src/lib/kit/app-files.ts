/**
 * Whether the server still has the files of this version. After an update it lacks the main file, whose name changes
 * with every other. Undefined if the server can't be reached or fails.
 */
export async function hasFiles(): Promise<boolean | undefined> {
  try {
    const { src } = document.querySelector<HTMLScriptElement>('script[type=module]')!;
    const signal = AbortSignal.timeout(3000);
    const { ok, status, headers } = await fetch(src, { method: 'HEAD', cache: 'no-store', signal });
    // Some servers answer with the start page in place of a file that they lack.
    return ok ? headers.get('Content-Type')!.includes('script') : status === 404 ? false : undefined;
  } catch {
    return undefined;
  }
}

/**
 * Reloads the page if the server can be reached: some browsers don't request a script again that has failed once. Does
 * nothing after a reload, since one that doesn't help would be repeated for ever.
 */
export async function reloadOnce(): Promise<void> {
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  if (start?.type !== 'reload' && (await hasFiles()) !== undefined) location.reload();
}
