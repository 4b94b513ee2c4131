import type { Row } from '../world.ts';

/** The `Media` record of one of the pictures that `server/pictures` draws. */
export const pictureRecord = (id: string, file: string, alt = ''): Row => ({
  id,
  alt,
  file,
  file_url: `/media/${file}`,
  content_type: 'image/svg+xml',
  extension: 'svg',
  is_secure: false,
  owner: null,
  created: '2025-01-06T08:00:00-03:00',
});
