import type { Extension, TypeName, TypeRules, Values } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { originFor } from '../shop-address.ts';
import { isObject } from '../values.ts';
import { withOrigin } from '../writer.ts';

const settings: TypeRules = {
  // The app reads every group of settings at its start and would fail on a `value` that is no object.
  saving: (values, before) => {
    if ((!before || 'value' in values) && !isObject(values.value))
      throw invalid('"value" precisa ser um objeto.');
  },
};

/** Settings are stored twice, for the app and for the back office's form: a save of one record updates the other. */
function shareWith(other: TypeName): TypeRules['saved'] {
  return ({ id, value }, { world }) => {
    if (world.get(other, id)) world.change(other, id, { value });
  };
}

/** The answer that the app needs before it shows anything. */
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
    // Without a key the app shows no captcha.
    'GET google-recaptcha/site-key': (call) => call.plain({ data: { site_key: '' } }),
  },
  types: {
    CoreConfig: { ...settings, saved: shareWith('CoreConfigGroup') },
    CoreConfigGroup: { ...settings, saved: shareWith('CoreConfig') },
    CoreConfigInput: {
      computed: {
        value: ({ id, core_config }, { world }) =>
          (world.get('CoreConfig', core_config)?.value as Values | undefined)?.[id],
      },
    },
  },
};

/** The app opens some of these URLs in the phone's browser, which needs them with an origin. */
const absolute = (group: object, origin: string) =>
  Object.fromEntries(
    Object.entries(group).map(([key, value]) => [
      key,
      typeof value === 'string' && value.startsWith('/') ? origin + value : withOrigin(value, origin),
    ]),
  );
