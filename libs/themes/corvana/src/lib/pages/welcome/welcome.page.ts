/*
 * Shows slides from the shop's configuration in a deck that scrolls sideways, and remembers on the
 * phone that the visitor is done with them. The scroll position is the source of truth: `next`
 * only scrolls, `followDeck` turns the position into `current`, and `lastSlide` follows from that.
 * The entry is stored on reaching the last slide, on skipping and on going to sign in.
 */
import { Component, computed, effect, inject, signal, viewChild, type ElementRef } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { NavController } from '@ionic/angular/nav-controller';
import { LASTING_ENTRIES, phoneStorage } from '@qov/core/data';
import { QOVConfig } from '@qov/core/services';
import { Dialogs, oneAtATime } from '../../kit';

/** Title and body may hold markup. */
interface Slide {
  image: string;
  title: string;
  body: string;
}

/** Greets a new visitor with the slides that the shop wrote. */
@Component({
  selector: 'qov-market-welcome',
  imports: [IonButton, IonContent, IonFooter, IonRouterLink, RouterLink],
  templateUrl: './welcome.page.html',
  styleUrl: './welcome.page.css',
})
export class WelcomePage {
  private readonly config = inject(QOVConfig);
  private readonly navigation = inject(NavController);
  private readonly dialogs = inject(Dialogs);
  private readonly deck = viewChild.required<ElementRef<HTMLElement>>('deck');

  protected readonly slideData = signal<Slide[]>([]);
  protected readonly current = signal(0);
  /**
   * False while there are no slides, since 0 is not -1, so an empty deck doesn't count as seen.
   * With a single slide it is true at once.
   */
  protected readonly lastSlide = computed(() => this.current() === this.slideData().length - 1);

  constructor() {
    void this.loadSlides();
    // Runs again whenever `lastSlide` changes, so swiping to the end counts as much as the button.
    effect(() => {
      if (this.lastSlide()) this.setCookieOnboardingDone();
    });
  }

  private async loadSlides(): Promise<void> {
    const { custom_onboarding } = await this.config.getCoreConfig('cms_core');
    if (!custom_onboarding) return;
    try {
      const slides: unknown = JSON.parse(custom_onboarding);
      // Anything but an array leaves the deck empty. Null entries are dropped, because reading a
      // title from one would throw.
      if (Array.isArray(slides)) this.slideData.set(slides.filter(Boolean));
    } catch (failure) {
      console.error('The welcome slides cannot be read', failure);
    }
  }

  protected followDeck(): void {
    const { scrollLeft, clientWidth } = this.deck().nativeElement;
    // Rounds to the nearest slide: at a width of 390, a position of 590 is 1.51 and gives slide 2,
    // counted from 0.
    this.current.set(Math.round(scrollLeft / clientWidth));
  }

  protected next(): void {
    const deck = this.deck().nativeElement;
    const slide = this.current() + 1;
    deck.scrollTo({ left: slide * deck.clientWidth });
    // The last slide has no such button, which would take the focus with it.
    if (slide === this.slideData().length - 1) deck.focus({ preventScroll: true });
  }

  /**
   * The entry is stored before the navigation, because "/" lies behind `OnboardingGuard`.
   * `replaceUrl` keeps the slides out of the browser's history.
   */
  protected readonly skip = oneAtATime(async () => {
    this.setCookieOnboardingDone();
    await this.dialogs.during('Entrando', () => this.navigation.navigateRoot('/', { replaceUrl: true }));
  });

  protected async login(): Promise<void> {
    this.setCookieOnboardingDone();
    await this.navigation.navigateForward('/auth/sign-in');
  }

  /** From now on the shop opens without the slides. */
  private setCookieOnboardingDone(): void {
    phoneStorage.set(LASTING_ENTRIES.onboarding, 'done');
  }
}
