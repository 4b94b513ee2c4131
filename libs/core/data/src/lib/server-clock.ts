import { LASTING_ENTRIES, phoneStorage } from './phone-storage';

/**
 * Holds the milliseconds by which the server's clock is ahead of the phone's. Stored, so that a slot's deadline is still
 * right after a restart of the app.
 */
const KEY = LASTING_ENTRIES.serverClock;

/** `now` is the server's time in an answer that has just arrived. */
export function setServerClock(now?: Date): void {
  if (now) phoneStorage.set(KEY, String(now.getTime() - Date.now()));
}

/** The server's time now. It may lag by the time that the answer took to arrive, but is never ahead. */
export const serverTime = () => new Date(Date.now() + (Number(phoneStorage.get(KEY)) || 0));

/** Milliseconds until the server's clock shows this moment. */
export const timeUntil = (moment: Date) => moment.getTime() - serverTime().getTime();
