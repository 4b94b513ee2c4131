/** Milliseconds until an answer counts as lost: on a bad network a request may otherwise hang for ever. */
export const ANSWER_TIMEOUT = 45_000;
