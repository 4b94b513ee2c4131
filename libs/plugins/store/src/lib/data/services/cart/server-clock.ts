/** Milliseconds by which the server's clock is ahead of the phone's; stored, since they must survive a restart. */
const KEY = 'serverClock';

/** `now` is the server's time in an answer that has just arrived. */
export function setServerClock(now?: Date): void {
  if (now) localStorage.setItem(KEY, String(now.getTime() - Date.now()));
}

/** The server's time now: late by the time that the answer took to arrive, never early. */
export const serverTime = () => new Date(Date.now() + (Number(localStorage.getItem(KEY)) || 0));

/** Milliseconds until the server's clock shows this moment. */
export const timeUntil = (moment: Date) => moment.getTime() - serverTime().getTime();
