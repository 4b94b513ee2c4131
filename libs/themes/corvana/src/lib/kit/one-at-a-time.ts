/** Keeps impatient taps from doing something twice: while it goes on, another call does nothing. */
export function oneAtATime<Values extends unknown[]>(
  action: (...values: Values) => Promise<unknown>,
): (...values: Values) => Promise<void> {
  let isGoingOn = false;
  return async (...values) => {
    if (isGoingOn) return;
    isGoingOn = true;
    await action(...values).finally(() => (isGoingOn = false));
  };
}
