/** How far the server's clock is ahead of the phone's; kept, for a restart forgets what was answered before. */
const KEY = 'serverClock';

/** Learns the server's time from an answer that names the moment at which it was given. */
export function setServerClock(now?: Date): void {
  if (now) localStorage.setItem(KEY, String(now.getTime() - Date.now()));
}

/** What the server's clock shows now; never ahead of it, since answers take their time. */
export const serverTime = () => new Date(Date.now() + (Number(localStorage.getItem(KEY)) || 0));

/** Milliseconds until the server's clock shows this moment. */
export const timeUntil = (moment: Date) => moment.getTime() - serverTime().getTime();
