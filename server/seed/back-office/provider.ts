import type { Seed } from '../../world.ts';
import { numbered } from './numbered.ts';

/** A source of coverage, which forms can't name. */
const source = (subtype: string, name: string, own: Record<string, unknown>) => ({
  subtype,
  name,
  coverage: 'Fibra',
  is_active: true,
  enable_create_remote_lead: false,
  ...own,
});

export const PROVIDER_SEED: Seed = {
  Coverage: numbered([
    source('Ozmap', 'Rede de Campinas', {
      url: 'https://ozmap.example.org',
      username: 'rede',
      password: 'ozmap-demo',
      api_key: 'chave-demo',
    }),
    source('Ozmap', 'Rede de Valinhos', { url: 'https://ozmap-valinhos.example.org', is_active: false }),
  ]),
};
