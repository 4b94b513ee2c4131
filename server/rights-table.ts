import type { TypeName } from './types/index.ts';
import type { Entry } from './world.ts';

/** Groups of callers. Superusers belong to every group. */
export type Group =
  'anyone' | 'signed in' | 'collector' | 'packer' | 'driver' | 'counter' | 'staff' | 'superuser';

/**
 * `owner`: only the user at the end of the type's `owner` path. `its driver`: that user, if they are a driver, and
 * superusers. A function: every caller, for the records where it returns true.
 */
export type Who = Role | ((row: Entry, owner: unknown) => boolean);
export type Role = Group | 'owner' | 'its driver' | 'nobody';

export type Right = 'list' | 'read' | 'create' | 'change' | 'remove';

/**
 * Lists leave out records that the caller may not list. Records that the caller may not read answer 404 (401 to
 * visitors) and are missing among related records. `create` is checked on the new record, after its `owner` field was
 * set to the caller.
 */
export interface TypeRights extends Partial<Record<Right, Callers>> {
  /** To-one path to the user to whom a record belongs: `user`, `cart.user`. */
  owner?: string;
  /** Whether owners may give a record up, for somebody else to claim. */
  isReleasable?: boolean;
  /** Attributes that only staff can see. */
  staffOnly?: readonly string[];
  /** Logins of outside services: sent only to superusers who read a single record, because its form shows them. */
  logins?: readonly string[];
}

type Callers = Who | readonly Who[];
const see = (who: Callers) => ({ list: who, read: who });
const write = (who: Callers) => ({ create: who, change: who, remove: who });

const OWN = ['owner', 'superuser'] as const;
const hasNoOwner = (_row: Entry, owner: unknown) => !owner;
/** A visitor's cart is open to whoever knows its id. */
const CART = [...OWN, hasNoOwner];
const isPublic = (media: Entry) => !media.is_secure;
const isPrivate = (media: Entry) => media.is_secure === true;
/**
 * Files that visitors attach to forms: anyone who knows the random id may change such a file, and delete it until the
 * form has been sent.
 */
const isFromVisitor = (media: Entry, owner: unknown) => isPrivate(media) && !owner;

/** The rights to records. Types that are not named here are for superusers; nobody writes `isReadOnly` types. */
export const RECORDS: Partial<Record<TypeName, TypeRights>> = {
  User: { owner: 'id', read: ['owner', 'staff'], change: OWN },
  Group: { read: 'signed in' },
  Permission: { read: 'signed in', ...write('nobody') },
  ContentType: { read: 'signed in', ...write('nobody') },
  // A store's address belongs to nobody.
  Address: {
    owner: 'user',
    list: OWN,
    read: ['owner', 'packer', 'driver', 'counter', hasNoOwner],
    ...write(OWN),
  },
  Media: {
    owner: 'owner',
    read: [...OWN, isPublic],
    create: ['superuser', isPrivate],
    change: [...OWN, isFromVisitor],
    remove: [...OWN, isFromVisitor],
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

  Cart: { owner: 'user', isReleasable: true, list: OWN, read: CART, ...write(CART) },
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
  Box: { owner: 'user', ...see(['packer', 'driver', 'counter']), create: 'packer' },
  BoxLine: { read: ['packer', 'driver', 'counter'], create: 'packer' },
  Pickup: { owner: 'user', ...see('counter'), create: 'counter' },
  // All drivers see all runs, and so which orders another driver has taken.
  Delivery: { owner: 'user', ...see('driver'), ...write('its driver'), remove: 'nobody' },
  DeliveryLine: { owner: 'delivery_list.user', ...see('driver'), ...write('its driver') },

  Integration: { logins: ['password', 'ftp_password', 'token', 'client_secret'] },
  IntegrationPix: { logins: ['client_secret', 'consumer_secret'] },
  FinancialConsultationMethod: { logins: ['password'] },
  Coverage: { logins: ['password', 'api_key', 'token'] },
};

/**
 * The callers that each action admits. An action that is missing here needs the right to the records at the start
 * of its path, by its method: `POST store/box/…` needs the right to create boxes.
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
