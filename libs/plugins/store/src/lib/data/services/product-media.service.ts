/*
 * Points the inherited media service to the product images; changing, deleting and downloading a
 * picture share one address with an id placeholder.
 */
import { Injectable } from '@angular/core';
import { MediaService } from '@qov/core/media';

const RECORD = '/api/store/product-images/#id#/';

/** Uploads pictures of products. */
@Injectable({ providedIn: 'root' })
export class ProductMediaService extends MediaService {
  override links = {
    createEntry: '/api/store/product-images/',
    updateEntry: RECORD,
    deleteEntry: RECORD,
    downloadEntry: RECORD,
  };
}
