import type { Extension } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { isObject } from '../values.ts';
import { withOrigin } from '../writer.ts';

/** What the app asks for before it shows anything. */
export const START: Extension = {
  actions: {
    'GET core_init': (call) => {
      const { protocol, host, origin } = new URL(call.request.url);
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
    CoreConfig: {
      rights: { remove: 'nobody' },
      // Every phone reads all groups at its start.
      saving: (values, before) => {
        if ((!before || 'value' in values) && !isObject(values['value']))
          throw invalid('"value" precisa ser um objeto.');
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
