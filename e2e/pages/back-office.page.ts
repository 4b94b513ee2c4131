import { Component } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet, type Routes } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';

interface Screen {
  title: string;
  path: string;
  loadComponent: Routes[number]['loadComponent'];
}

/** The staff's screens that no route of the shop shows. */
const SCREENS: Screen[] = [
  {
    title: 'Media Files',
    path: 'media',
    loadComponent: () => import('@qov/core/media/view-media').then((file) => file.ViewMediaComponent),
  },
];

/** Frame around the screens of the back office, which an admin application would have. */
@Component({
  selector: 'qov-back-office-page',
  imports: [IonContent, RouterLink, RouterLinkActive, RouterOutlet],
  template: `
    <ion-content>
      <nav aria-label="Telas">
        @for (screen of screens; track screen.path) {
          <a [routerLink]="screen.path" routerLinkActive="active">{{ screen.title }}</a>
        }
      </nav>
      <main><router-outlet /></main>
    </ion-content>
  `,
  styles: `
    nav {
      display: flex;
      flex-wrap: wrap;
      gap: var(--qov-space-4);
    }
    nav,
    main {
      padding: var(--qov-space-4);
    }
    .active {
      font-weight: 700;
    }
  `,
})
export class BackOfficePage {
  protected readonly screens = SCREENS;

  constructor() {
    document.getElementById('main-loading')?.remove();
  }
}

export const BACK_OFFICE_ROUTES: Routes = [
  {
    path: '',
    component: BackOfficePage,
    children: SCREENS.map(({ title, path, loadComponent }) => ({ title, path, loadComponent })),
  },
];
