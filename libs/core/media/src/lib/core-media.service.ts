import { Injectable } from '@angular/core';
import { FileUploaderService } from '@qov/core/chunk-file-upload';

/** Stores files as the API's media records. */
@Injectable({ providedIn: 'root' })
export class MediaService extends FileUploaderService {
  constructor() {
    super();
    this.init(
      {
        createEntry: '/api/media/',
        updateEntry: '/api/media/#id#/',
        deleteEntry: '/api/media/#id#/',
        downloadEntry: '/api/media/#id#/',
      },
      { updateMethod: 'PATCH', chunkSize: 3 * 1024 * 1024 },
    );
  }
}
