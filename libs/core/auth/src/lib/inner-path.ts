/**
 * Where a link's parameter asks the app to go next; undefined unless that is a place in the app, since such
 * links can come from anybody.
 */
export const innerPath = (wish?: string | null): string | undefined =>
  wish && /^\/(?![/\\])/.test(wish) ? wish : undefined;
