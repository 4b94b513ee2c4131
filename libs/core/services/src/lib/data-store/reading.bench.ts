/*
 * Builds JSON:API pages of products and times how long DocumentReader takes to turn them into
 * ProductModel records, next to Jsona's deserialize. For each page size the text is made once,
 * both readers are measured on it in turn, and the rows are printed together at the end.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { ProductModel } from '@qov/plugins/store';
import { Jsona } from 'jsona';
import { BrevaneDataStore } from './brevane-data-store';
import type { ApiDocument, Resource } from './document';
import { DocumentReader } from './document-reader';

/** A page of products, each with its stock record and a category: three resources for one product. */
function pageOf(products: number): ApiDocument {
  const ids = Array.from({ length: products }, (_, place) => String(place));
  // Ids repeat across the three types: product 7, its stock record and its category all have the
  // id 7, so only type and id together tell them apart.
  const product = (id: string): Resource => ({
    type: 'Product',
    id,
    attributes: {
      name: `Café ${id}`,
      sku: id,
      unit_type: 'regular',
      weight: '0.5',
      price: 18.9,
      first_image: '/a.svg',
    },
    relationships: {
      inventory: { data: [{ type: 'Inventory', id }] },
      categories: { data: [{ type: 'ProductCategory', id }] },
    },
  });
  return {
    data: ids.map(product),
    included: ids.flatMap((id): Resource[] => [
      {
        type: 'Inventory',
        id,
        attributes: { quantity: 5, price: 18.9, base_price: 24.9, is_available: true },
      },
      { type: 'ProductCategory', id, attributes: { name: `Corredor ${id}`, slug: id } },
    ]),
  };
}

/** The median of many readings, in milliseconds. */
function measure(read: (document: ApiDocument) => unknown, text: string): number {
  const times = Array.from({ length: 400 }, () => {
    // Parsed anew in each turn and before the clock starts, so that a reader gets an untouched
    // document and the time of the parsing isn't counted.
    const document = JSON.parse(text) as ApiDocument;
    const start = performance.now();
    read(document);
    return performance.now() - start;
  });
  // In ascending order, place 200 of 400 is the upper of the two middle values. A few slow turns
  // hardly move it, as they would an average.
  return times.sort((one, other) => one - other)[200]!;
}

// Run by `npm run bench`: prints the times and expects nothing of them.
it('reads pages of products beside a plain reader that tracks no changes', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const store = TestBed.inject(BrevaneDataStore);
  const plain = new Jsona();
  const rows = [100, 200, 400].map((products) => {
    const text = JSON.stringify(pageOf(products));
    const ours = measure((document) => new DocumentReader(store, document).readMany(ProductModel), text);
    const theirs = measure((document) => plain.deserialize(document as never), text);
    return `${products * 3} resources: ${ours.toFixed(2)} ms, plain reader ${theirs.toFixed(2)} ms`;
  });
  console.info(rows.join('\n'));
});
