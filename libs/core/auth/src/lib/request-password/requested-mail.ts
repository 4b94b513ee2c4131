import { Injectable } from '@angular/core';

/** Whose code is on its way, so that the next screen need not ask. */
@Injectable({ providedIn: 'root' })
export class RequestedMail {
  address = '';
}
