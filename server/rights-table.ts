import type { TypeName } from './types/index.ts';
import type { Entry } from './world.ts';

/** Callers by what they are to the shop. Superusers belong to every group. */
export type Group =
  'anyone' | 'signed in' | 'collector' | 'packer' | 'driver' | 'counter' | 'staff' | 'superuser';

/**
 * `owner`: the user whom the type's `owner` path names, and nobody else; `its driver`: the driver who owns it,
 * and superusers. A function opens to everybody the records for which it answers true.
 */
export type Who = Role | ((row: Entry, owner: unknown) => boolean);
export type Role = Group | 'owner' | 'its driver' | 'nobody';

export type Deed = 'list' | 'read' | 'create' | 'change' | 'remove';

/**
 * Records that may not be listed are left out of lists; those that may not be read answer 404, and stay out
 * where they are related to others. A new record is judged after its values are set; a direct `user` link is
 * then already the caller's.
 */
export interface TypeRights extends Partial<Record<Deed, Callers>> {
  /** To-one path to the user to whom a record belongs: `user`, `cart.user`. */
  owner?: string;
  /** Answered to staff only. */
  staffOnly?: readonly string[];
  /** Logins of outside services: answered only to a superuser who reads one record, for its form. */
  logins?: readonly string[];
}

type Callers = Who | readonly Who[];
const see = (who: Callers) => ({ list: who, read: who });
const write = (who: Callers) => ({ create: who, change: who, remove: who });

const OWN = ['owner', 'superuser'] as const;
const isNobodys = (_row: Entry, owner: unknown) => !owner;
/** A visitor's cart is open to whoever knows its id. */
const CART = [...OWN, isNobodys];
const isPublic = (media: Entry) => !media['is_secure'];
const isPrivate = (media: Entry) => media['is_secure'] === true;
/** Visitors attach files to forms: the random id of such a file is the key to it. */
const isVisitors = (media: Entry, owner: unknown) => isPrivate(media) && !owner;

/** Who may do what with records. What is not named here is for superusers; nobody writes `isReadOnly` types. */
export const RECORDS: Partial<Record<TypeName, TypeRights>> = {
  User: { owner: 'id', read: ['owner', 'staff'], change: OWN },
  Group: { read: 'signed in' },
  Permission: { read: 'signed in', ...write('nobody') },
  ContentType: { read: 'signed in', ...write('nobody') },
  // A store's address belongs to nobody.
  Address: {
    owner: 'user',
    list: OWN,
    read: ['owner', 'packer', 'driver', 'counter', isNobodys],
    ...write(OWN),
  },
  Media: {
    owner: 'owner',
    read: [...OWN, isPublic],
    create: ['superuser', isPrivate],
    change: [...OWN, isVisitors],
    remove: [...OWN, isVisitors],
  },
  CoreConfig: { remove: 'nobody' },
  CoreConfigGroup: { remove: 'nobody' },

  Page: see('anyone'),
  PageCategory: { read: 'anyone' },
  Block: { read: 'anyone' },
  Form: { list: 'staff', read: 'anyone' },
  FormField: { list: 'staff', read: 'anyone' },
  FormAction: { list: 'staff', read: 'anyone', staffOnly: ['data'] },
  FormSubmitted: { ...see('staff'), create: 'anyone' },

  Product: { ...see('anyone'), staffOnly: ['cost'] },
  ProductCategory: see('anyone'),
  ProductMedia: { read: 'anyone' },
  ProductOptions: { read: 'anyone' },
  Option: { read: 'anyone' },
  ProductAutocompleteSearchViewSet: { read: 'anyone' },
  ProductFavorite: { owner: 'user', ...see('owner'), ...write('owner') },
  Inventory: { ...see('anyone'), staffOnly: ['sold'] },
  Warehouse: see('anyone'),

  Cart: { owner: 'user', list: OWN, read: CART, ...write(CART) },
  CartItem: { owner: 'cart.user', read: CART, ...write(CART) },
  ShippingMethod: see('anyone'),
  StorePostalCodeRange: { read: 'anyone' },
  BookingSlot: see('signed in'),
  PaymentMethod: { ...see('signed in'), staffOnly: ['notes'], logins: ['token', 'pv', 'environment'] },
  CreditCard: { owner: 'user', ...see('owner'), ...write('owner') },
  Origin: { read: 'signed in' },

  Order: {
    owner: 'user',
    ...see(['owner', 'staff']),
    create: 'nobody',
    change: ['collector', 'packer'],
    remove: 'nobody',
  },
  OrderLine: {
    owner: 'order.user',
    list: 'collector',
    read: ['owner', 'collector', 'packer'],
    ...write('collector'),
    remove: 'nobody',
    staffOnly: ['unit_cost'],
  },
  OrderStep: see('staff'),
  Transaction: { owner: 'order.user', ...see(['owner', 'driver', 'counter']) },
  Box: { ...see(['packer', 'driver', 'counter']), create: 'packer' },
  BoxLine: { read: ['packer', 'driver', 'counter'], create: 'packer' },
  Pickup: { ...see('counter'), create: 'counter' },
  // All drivers see all runs: an order on one of them is taken.
  Delivery: { owner: 'user', ...see('driver'), ...write('its driver'), remove: 'nobody' },
  DeliveryLine: { owner: 'delivery_list.user', ...see('driver'), ...write('its driver') },

  Integration: { logins: ['password', 'ftp_password', 'token', 'client_secret'] },
  IntegrationPix: { logins: ['client_secret', 'consumer_secret'] },
  FinancialConsultationMethod: { logins: ['password'] },
  Coverage: { logins: ['password', 'api_key', 'token'] },
};

/**
 * Who may call an action. One that is not named here asks for the right to do the same with the records
 * below whose address it stands: `POST store/box` for the right to create boxes.
 */
export const ACTIONS: Record<string, Group> = {
  'GET core_init': 'anyone',
  'GET speed-test': 'anyone',
  'GET google-recaptcha/site-key': 'anyone',
  'GET cms/vars.css': 'anyone',
  'POST token': 'anyone',
  'POST user/sign-up': 'anyone',
  'POST user/username_email_check': 'anyone',
  'POST user/forget-password': 'anyone',
  'POST user/validate_code': 'anyone',
  'POST user/reset-password': 'anyone',
  'POST social-network/social-account/sign_google_account': 'anyone',
  'POST social-network/social-account/sign_facebook_account': 'anyone',
  'GET address/:code{[0-9]{8}}/postal_code': 'anyone',
  'GET store/cart/:token/by_token': 'anyone',
  'GET userpermissions': 'signed in',
  'POST store/booking-slot/create_all_booking_slots': 'signed in',
  'GET store/cart/:id/complete_order': 'signed in',
  'GET cms/form/:id/report': 'staff',
  'GET store/order/:id/print_box_label': 'packer',
  'GET address/:id/geocode': 'driver',
  'GET store/product/:id/create_update_inventory': 'superuser',
};
