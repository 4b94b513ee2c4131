import { AbstractModel, Attribute } from '@qov/core/data';

/** A search that the server suggests while the customer types. */
export class ProductAutocompleteSearchViewSet extends AbstractModel {
  static override readonly type = 'ProductAutocompleteSearchViewSet';
  static override readonly endpoint = 'store/product/autocomplete';

  @Attribute() override id!: string;
  @Attribute() name?: string;
  /** The text to search for. */
  @Attribute() autocomplete!: string;
}
