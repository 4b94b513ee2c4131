import type { Extension, TypeName, TypeRules, Values } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { originFor } from '../shop-address.ts';
import { isObject } from '../values.ts';
import { withOrigin } from '../writer.ts';

const settings: TypeRules = {
  // Every phone reads all groups at its start.
  saving: (values, before) => {
    if ((!before || 'value' in values) && !isObject(values['value']))
      throw invalid('"value" precisa ser um objeto.');
  },
};

/** The app reads settings by their names, the back office by its groups: both hold the same values. */
function shareWith(other: TypeName): TypeRules['saved'] {
  return ({ id, value }, { world }) => {
    if (world.get(other, id)) world.change(other, id, { value });
  };
}

/** What the app asks for before it shows anything. */
export const START: Extension = {
  actions: {
    'GET core_init': (call) => {
      const { protocol, host, origin } = new URL(originFor(call.request));
      const groups = call.world
        .all('CoreConfig')
        .map(({ id, value }) => [id, absolute(value as object, origin)]);
      return call.plain({
        data: {
          theme: { name: 'Corvana', slug: 'corvana', version: '1' },
          locale_list: ['pt-br'],
          locale_active: 'pt-br',
          website: { protocol: protocol.replace(':', ''), domain: host },
          core_config: Object.fromEntries(groups),
        },
      });
    },
    // Without a key the app shows no riddle.
    'GET google-recaptcha/site-key': (call) => call.plain({ data: { site_key: '' } }),
  },
  types: {
    CoreConfig: { ...settings, saved: shareWith('CoreConfigGroup') },
    CoreConfigGroup: { ...settings, saved: shareWith('CoreConfig') },
    CoreConfigInput: {
      computed: {
        value: ({ id, core_config }, { world }) =>
          (world.get('CoreConfig', core_config)?.['value'] as Values | undefined)?.[id],
      },
    },
  },
};

/** Some readers open these in the phone's browser, where a bare path leads nowhere. */
const absolute = (group: object, origin: string) =>
  Object.fromEntries(
    Object.entries(group).map(([key, value]) => [
      key,
      typeof value === 'string' && value.startsWith('/') ? origin + value : withOrigin(value, origin),
    ]),
  );
