import { Injectable } from '@angular/core';

/** The e-mail address that a code was sent to, so that the next screen need not ask for it. */
@Injectable({ providedIn: 'root' })
export class RequestedMail {
  address = '';
}
