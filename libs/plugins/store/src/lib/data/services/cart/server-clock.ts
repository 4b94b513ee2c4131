/** How far the server's clock is ahead of the phone's; kept, for a restart forgets what was answered before. */
const KEY = 'serverClock';

/** Learns the server's time from an answer that names the moment at which it was given. */
export function setServerClock(now?: Date): void {
  if (now) localStorage.setItem(KEY, String(now.getTime() - Date.now()));
}

/** Milliseconds until the server's clock shows this moment. */
export const timeUntil = (moment: Date) =>
  moment.getTime() - Date.now() - (Number(localStorage.getItem(KEY)) || 0);
