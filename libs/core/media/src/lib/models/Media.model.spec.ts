/*
 * Checks how a stored file's addresses are completed with the site's origin, and what comes back
 * when there are none.
 */
import type { BrevaneDataStore } from '@qov/core/services';
import { MediaModel } from './Media.model';

const here = location.origin;

// In the second row the small version is empty and the medium one absent, so `/lg.png` is chosen.
it.each([
  {
    attributes: { file_url: 'https://cdn/a/b.png' },
    urls: ['https://cdn/a/b.png', 'https://cdn/a/b.png', 'b.png'],
  },
  {
    attributes: { file_url: '/a/b.png', image_link_sm: '', image_link_lg: '/lg.png' },
    urls: [`${here}/a/b.png`, `${here}/lg.png`, 'b.png'],
  },
  { attributes: {}, urls: ['', undefined, ''] },
])('A file of $attributes is found at $urls', ({ attributes, urls }) => {
  const file = new MediaModel({} as BrevaneDataStore, { id: '1', attributes });
  expect([file.absoluteUrl, file.smallestImageUrl, file.fileName]).toEqual(urls);
});
