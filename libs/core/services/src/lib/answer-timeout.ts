/** On a bad network a request without a timeout may hang for ever. */
export const ANSWER_TIMEOUT_MS = 45_000;
