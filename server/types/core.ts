import type { TypeInfo } from '../world.ts';

export const ADDRESS_TEXTS = [
  'nickname',
  'first_name',
  'last_name',
  'company_name',
  'street_address_1',
  'street_address_2',
  'street_address_3',
  'number',
  'city',
  'state',
  'postal_code',
  'country',
  'country_area',
  'phone',
] as const;

export const CORE_TYPES = {
  User: {
    endpoint: 'user',
    one: { default_shipping_address: 'Address', default_billing_address: 'Address' },
    many: { groups: 'Group', user_permissions: 'Permission' },
  },
  Group: { endpoint: 'group', many: { permissions: 'Permission' } },
  Permission: { endpoint: 'permission', one: { content_type: 'ContentType' } },
  ContentType: { endpoint: 'content_type', ownType: 'content_type' },
  Address: {
    endpoint: 'address',
    same: { by: ['user', 'is_default', ...ADDRESS_TEXTS] },
    one: { user: 'User' },
  },
  Media: { endpoint: 'media', one: { owner: 'User' } },
  Email: { endpoint: 'core_email' },
  CoreConfig: { endpoint: 'core_config', ownType: 'core_config', one: { core_website: 'CoreWebsite' } },
  CoreConfigGroup: {
    endpoint: 'core_config_group',
    ownType: 'core_config_group',
    many: { core_config_input: 'CoreConfigInput' },
  },
  CoreConfigInput: {
    endpoint: 'core_config_input',
    ownType: 'core_config_input',
    one: { core_config: 'CoreConfig' },
  },
  CoreWebsite: { endpoint: 'core_website', ownType: 'core_website' },
  Page: {
    endpoint: 'cms/page',
    one: { header: 'Block', layout: 'Block', footer: 'Block', page_image: 'Media', page_thumbnail: 'Media' },
    many: { categories: 'PageCategory' },
  },
  PageCategory: { endpoint: 'cms/page-category' },
  Block: { endpoint: 'cms/block' },
  Menu: { endpoint: 'cms/menu', owned: { menu_item: { type: 'MenuItem', by: 'menu' } } },
  MenuItem: {
    endpoint: 'cms/menu_item',
    one: { menu: 'Menu', parent: 'MenuItem' },
    owned: { children: { type: 'MenuItem', by: 'parent' } },
  },
  Form: {
    endpoint: 'cms/form',
    owned: { fields: { type: 'FormField', by: 'form' }, actions: { type: 'FormAction', by: 'form' } },
  },
  FormField: { endpoint: 'cms/form-field', one: { form: 'Form' } },
  FormAction: { endpoint: 'cms/form-action', one: { form: 'Form' } },
  FormSubmitted: {
    endpoint: 'cms/form-submit',
    notes: ['data'],
    objects: ['data'],
    same: { by: ['form', 'data'], within: 60_000 },
    one: { form: 'Form' },
  },
} as const satisfies Record<string, TypeInfo>;
