import { Component, ViewEncapsulation } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** The card in which the screens for signing in and out stand. */
@Component({
  selector: 'qov-auth',
  imports: [RouterOutlet],
  encapsulation: ViewEncapsulation.None,
  template: '<div class="card"><router-outlet /></div>',
  styleUrls: ['../../../shared/src/form-sheet.css', './auth.component.css'],
  host: { class: 'qov-form-sheet qov-auth', lang: 'en' },
})
export class AuthComponent {}
