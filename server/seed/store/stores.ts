/*
 * Turns one list of the shop's branches into two linked sets of seed records. Each entry of
 * `STORES` yields a `Warehouse` and an `Address`, so both repeat the same street, phone and postal
 * code. The warehouse points to its address by an id that both maps get from `addressId`.
 * `priceLevel` goes into neither record; it stays available through the exported list.
 */
import type { Seed } from '../../world.ts';

interface Store {
  id: string;
  name: string;
  text: string;
  street: string;
  number: string;
  district: string;
  city: string;
  /**
   * Digits without a hyphen, kept as a string because a number would lose the leading zero of
   * '04048060'.
   */
  postalCode: string;
  at: [latitude: number, longitude: number];
  phone: string;
  taxNumber: string;
  /** The store's prices as a multiple of the first store's. */
  priceLevel: number;
}

export const STORES: Store[] = [
  {
    id: '1',
    name: 'Loja Jardim das Flores',
    text: 'Todos os dias, das 7 às 22 horas. Padaria com fornadas até as 20 horas.',
    street: 'Rua das Camélias',
    number: '480',
    district: 'Jardim das Flores',
    city: 'São Paulo',
    postalCode: '04048060',
    at: [-23.6042, -46.6413],
    phone: '1132550140',
    taxNumber: '12.345.678/0001-95',
    priceLevel: 1,
  },
  {
    id: '2',
    name: 'Loja Estação',
    text: 'Todos os dias, das 8 às 21 horas. Estacionamento gratuito para clientes.',
    street: 'Avenida dos Ferroviários',
    number: '1250',
    district: 'Vila Industrial',
    city: 'Campinas',
    postalCode: '13035420',
    at: [-22.9134, -47.0747],
    phone: '1932550180',
    taxNumber: '12.345.678/0002-76',
    priceLevel: 1.04,
  },
  {
    id: '3',
    name: 'Loja Beira-Mar',
    text: 'De segunda a sábado, das 8 às 21 horas; domingo, das 8 às 14 horas.',
    street: 'Rua do Farol',
    number: '77',
    district: 'Gonzaga',
    city: 'Santos',
    postalCode: '11060450',
    at: [-23.9667, -46.3331],
    phone: '1332550160',
    taxNumber: '12.345.678/0003-57',
    priceLevel: 0.97,
  },
];

/**
 * Store '2' gets the address '9002'. The id depends on nothing but the store's id, so the two maps
 * agree without sharing a lookup.
 */
const addressId = ({ id }: Store) => `900${id}`;

/**
 * `user: null` matters beyond the seed: `isPickup` recognises a store's address by its missing
 * user when the shipping method has been deleted. The state is written as SP in both records, not
 * taken from the store.
 */
export const STORE_RECORDS: Seed = {
  Warehouse: STORES.map((store) => ({
    id: store.id,
    is_active: true,
    name: store.name,
    description: store.text,
    postal_code: store.postalCode,
    city: store.city,
    cnpj: store.taxNumber,
    complete_address: `${store.street}, ${store.number} - ${store.district}, ${store.city} - SP`,
    phone_one: store.phone,
    phone_two: '',
    extra_data: { delivery_km: 25, pickup_km: 60 },
    address: addressId(store),
  })),
  Address: STORES.map((store) => ({
    id: addressId(store),
    nickname: store.name,
    company_name: 'Goiaba Supermercados',
    street_address_1: store.street,
    number: store.number,
    street_address_2: '',
    street_address_3: store.district,
    city: store.city,
    state: 'SP',
    postal_code: store.postalCode,
    country: 'BR',
    phone: store.phone,
    latitude: store.at[0],
    longitude: store.at[1],
    user: null,
  })),
};
