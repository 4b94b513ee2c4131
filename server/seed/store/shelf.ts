/** One product in short form; `products.ts` makes its records from it. */
export interface Item {
  id: number;
  name: string;
  /** List price in reais; for weighed goods that of a kilogram. */
  price: number;
  /** Promotional price, for everybody. */
  sale?: number;
  /** Price for members of the club. */
  club?: number;

  /** Kilograms of one pack. Weighed goods have `step` or `piece` instead. */
  weight?: number;
  /** Sold by weight: the kilograms by which the quantity grows. */
  step?: number;
  /** Chosen by the piece and paid by weight: the kilograms of an average piece. */
  piece?: number;

  /** Kind of pack, drawing and the pack's two colours, as `server/pictures` draws them. */
  look: string;
  text: string;
  /** Further lines of the table of details: "Torra: Média; Grão: Arábica". */
  facts?: string;
  tags?: string[];
  /** Further categories in which people look for it. */
  also?: string[];
  /** The list of choices that the customer gets, by its `slug`. */
  choice?: string;
  /** Ids of the add-ons that go with it. */
  extras?: number[];

  /** Most that can be bought in one order, in units or kilograms. */
  limit?: number;
  /** The stock in each store, if it is low. */
  left?: number;
  /** The stores where it has run out. */
  soldOut?: string[];
  /** The stores that do not keep it. */
  notIn?: string[];
  /** The stores where the prices `sale` and `club` apply; by default, all stores. */
  offerIn?: string[];
}

/** The products of one category, best known first, with the details that they share. */
export interface Shelf {
  category: string;
  facts?: string;
  items: Item[];
}
