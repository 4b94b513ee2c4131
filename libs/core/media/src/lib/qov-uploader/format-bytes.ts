const UNITS = ['Bytes', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'];

/** A size in the largest unit that it fills, with at most the given number of decimals. */
export function formatBytes(bytes: number, decimals = 2): string {
  if (bytes === 0) return '0 Bytes';
  const unit = Math.floor(Math.log2(bytes) / 10);
  return `${Number((bytes / 1024 ** unit).toFixed(Math.max(0, decimals)))} ${UNITS[unit]}`;
}
