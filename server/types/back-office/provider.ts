import type { TypeInfo } from '../../world.ts';

/** An internet provider's places, offers and customers. */
export const PROVIDER_TYPES = {
  Reseller: { endpoint: 'provider/reseller', one: { user: 'User' }, many: { orders: 'Order' } },
  City: {
    endpoint: 'provider/city',
    one: { integration: 'Integration' },
    many: { products: 'Product', due_dates: 'DueDate' },
    owned: {
      postal_codes: { type: 'PostalCodeRange', by: 'city' },
      streets: { type: 'Street', by: 'city' },
    },
  },
  PostalCodeRange: { endpoint: 'provider/postal-code-range', one: { city: 'City' } },
  Street: {
    endpoint: 'provider/street',
    one: { city: 'City' },
    owned: { numbers: { type: 'NumberRange', by: 'street' } },
  },
  NumberRange: { endpoint: 'provider/number-range', one: { street: 'Street' } },
  Condo: { endpoint: 'provider/condo', one: { city: 'City' }, many: { products: 'Product' } },
  DueDate: { endpoint: 'provider/due-date' },
  Coverage: { endpoint: 'provider/coverage', one: { kmz_file: 'Media' } },
  Entidade: { endpoint: 'purchase_calculator/entidade' },
  Lead: { endpoint: 'provider/lead' },
  PageRedirect: {
    endpoint: 'provider/page-redirect',
    one: { default_page: 'Page', redirect_page: 'Page' },
    many: { cities: 'City' },
  },
  Channel: {
    endpoint: 'provider/channel',
    many: { products: 'Product', types: 'ChannelType', groups: 'ChannelGroup' },
  },
  ChannelType: { endpoint: 'provider/channel-type' },
  ChannelGroup: { endpoint: 'provider/channel-group' },
  Wheel: { endpoint: 'provider/wheel', many: { prize_list: 'Prize' } },
  Prize: { endpoint: 'provider/prize', one: { base_rule: 'CartRule' } },
  Participant: { endpoint: 'provider/participant', isReadOnly: true },
  AwardedPrizes: {
    endpoint: 'provider/awarded-prizes',
    isReadOnly: true,
    one: { participant: 'Participant', wheel: 'Wheel', prize: 'Prize', coupon: 'CartRule' },
  },
  Purchase: { endpoint: 'purchase_calculator/purchase', many: { products: 'Product' } },
} as const satisfies Record<string, TypeInfo>;
