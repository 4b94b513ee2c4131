import type { TypeInfo } from '../../world.ts';

/** An internet provider's places, offers and customers. */
export const PROVIDER_TYPES = {
  Coverage: { endpoint: 'provider/coverage' },
} as const satisfies Record<string, TypeInfo>;
