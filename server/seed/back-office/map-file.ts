/*
 * Describes a map file and reads its bytes once, on import, so a missing file stops the import.
 */
import { readFileSync } from 'node:fs';
import type { Row } from '../../world.ts';

/**
 * Names the file on disk beside this module and in its media path.
 */
const NAME = 'rede-jundiai.kmz';
const TYPE = 'application/vnd.google-earth.kmz';

export const MAP_FILE: Row = {
  id: '701',
  alt: 'Rede de Jundiaí',
  file: NAME,
  file_url: `/media/${NAME}`,
  content_type: TYPE,
  extension: 'kmz',
  is_secure: false,
  owner: null,
  created: '2025-03-02T09:00:00-03:00',
};

/** The contents of seeded files, by path. */
export const SEEDED_FILES = [
  [`/media/${NAME}`, { body: new Uint8Array(readFileSync(new URL(NAME, import.meta.url))), type: TYPE }],
] as const;
