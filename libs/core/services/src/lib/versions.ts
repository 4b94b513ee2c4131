/** The numbers of a version text, from the left: "1.14.7-2" reads 1, 14, 7, 2. */
export function sanitizeVersion(version: string | null | undefined): number[] {
  return (version?.match(/\d+/g) ?? []).map(Number);
}

/** Whether a build is older than the published version. False if either text has no version number. */
export function isOlderVersion(running?: string | null, published?: string | null): boolean {
  const [own, other] = [sanitizeVersion(running), sanitizeVersion(published)];
  if (!own.some(Boolean) || !other.some(Boolean)) return false;
  const place = Array.from({ length: Math.max(own.length, other.length) }).findIndex(
    (_, at) => (own[at] ?? 0) !== (other[at] ?? 0),
  );
  return place >= 0 && (own[place] ?? 0) < (other[place] ?? 0);
}
