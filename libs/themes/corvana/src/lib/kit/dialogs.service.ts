import { inject, Injectable, type Type } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { firstValueFrom, isObservable, type Observable } from 'rxjs';
import { OpenOverlays } from './open-overlays.service';

/** A component to show over the page. */
interface Overlay {
  /** What screen readers call it. */
  name: string;
  inputs?: Record<string, unknown>;
  cssClass?: string;
  /** Whether a tap beside it closes it. */
  isDismissible?: boolean;
  isAnimated?: boolean;
  /** The tap that asked for it, for a small one that opens there. */
  event?: Event;
}

/** What a question leaves to be filled in. */
interface Blank {
  placeholder: string;
  inputmode?: 'numeric';
  autocomplete?: 'off';
  maxlength?: number;
}

type OpenOverlay = HTMLIonModalElement | HTMLIonPopoverElement;

/** Whatever is said, asked or shown over a page. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly alerts = inject(AlertController);
  private readonly overlays = inject(LoadingController);
  private readonly sheets = inject(ActionSheetController);
  private readonly modals = inject(ModalController);
  private readonly popovers = inject(PopoverController);
  private readonly opened: OpenOverlay[] = [];
  private readonly arriving = new Set<Type<unknown>>();
  /** What is being said or asked. */
  private readonly words = new Set<string>();
  private readonly openOverlays = inject(OpenOverlays);
  private turn: Promise<unknown> = Promise.resolve();

  /** Says something. Resolves when the customer has done with it: to true where he tapped its button. */
  async tell(header: string, message: string, button = 'OK'): Promise<boolean> {
    return this.confirm(header, message, [{ text: button, role: 'confirm' }]);
  }

  /** Asks a question. Backing out of it is a no. */
  async ask(header: string, message: string, { yes = 'Sim', no = 'Não' } = {}): Promise<boolean> {
    return this.confirm(header, message, [
      { text: no, role: 'cancel' },
      { text: yes, role: 'confirm' },
    ]);
  }

  private async confirm(
    header: string,
    message: string,
    buttons: { text: string; role: string }[],
  ): Promise<boolean> {
    // Several may have the same to say at once. The customer hears it from one, who acts on his answer.
    const words = header + message;
    if (this.words.has(words)) return false;
    this.words.add(words);
    const alert = await this.alerts.create({ header, message, buttons });
    await alert.present();
    const { role } = await alert.onDidDismiss();
    this.words.delete(words);
    return role === 'confirm';
  }

  /** Puts a question that no tap has called for, once the customer is done with everything else over the page. */
  async inTurn(question: () => Promise<unknown>): Promise<void> {
    const isFree = this.turn.then(() => this.openOverlays.gone());
    this.turn = isFree.then(question).catch((failure: unknown) => console.error(failure));
    await this.turn;
  }

  /** Lets the customer pick one of a few; undefined when he backs out. */
  async choose<T>(header: string, options: { text: string; value: T }[]): Promise<T | undefined> {
    const sheet = await this.sheets.create({
      header,
      buttons: [
        ...options.map(({ text, value }) => ({ text, role: 'selected', data: value })),
        { text: 'Cancelar', role: 'cancel' },
      ],
    });
    await sheet.present();
    const { data, role } = await sheet.onDidDismiss<T>();
    return role === 'selected' ? data : undefined;
  }

  /** The same where much follows from the choice: it counts once he confirms it. */
  async decide<T>(
    header: string,
    message: string,
    options: { text: string; value: T }[],
  ): Promise<T | undefined> {
    const alert = await this.alerts.create({
      header,
      message,
      inputs: options.map(({ text, value }) => ({ type: 'radio', label: text, value })),
      buttons: [
        { text: 'Cancelar', role: 'cancel' },
        // Without a choice the question stays.
        { text: 'Confirmar', role: 'confirm', handler: (chosen?: T) => chosen !== undefined },
      ],
    });
    await alert.present();
    const { data, role } = await alert.onDidDismiss<{ values: T }>();
    return role === 'confirm' ? data!.values : undefined;
  }

  /** Asks for a few characters; undefined when he backs out. */
  async askFor(header: string, { placeholder, ...attributes }: Blank): Promise<string | undefined> {
    const alert = withFieldFirst(
      await this.alerts.create({
        header,
        inputs: [{ name: 'text', placeholder, attributes: { 'aria-label': placeholder, ...attributes } }],
        buttons: [
          { text: 'Cancelar', role: 'cancel' },
          { text: 'Confirmar', role: 'confirm' },
        ],
      }),
    );
    alert.addEventListener('keydown', ({ key, target }) => {
      if (key === 'Enter' && target instanceof HTMLInputElement)
        void alert.dismiss({ values: { text: target.value } }, 'confirm');
    });
    await alert.present();
    // Once it stands, it has taken the focus for itself.
    alert.querySelector('input')?.focus();
    const { data, role } = await alert.onDidDismiss<{ values: { text: string } }>();
    return role === 'confirm' ? data!.values.text : undefined;
  }

  /** Takes back a question or a choice that still waits for an answer; tells whether there was one. */
  async withdraw(): Promise<boolean> {
    const question = (await this.alerts.getTop()) ?? (await this.sheets.getTop());
    await question?.dismiss();
    return Boolean(question);
  }

  /** Covers the app with a message while the work runs, and hands on its outcome. */
  async during<T>(message: string, work: () => Promise<T> | Observable<T>): Promise<T> {
    const overlay = await this.overlays.create({ message });
    const isShown = overlay.present();
    try {
      const outcome = work();
      return await (isObservable(outcome) ? firstValueFrom(outcome) : outcome);
    } finally {
      await isShown;
      await overlay.dismiss();
    }
  }

  /** Opens a page over the page. Resolves to what it closes with. */
  async open<Result>(component: Type<unknown>, overlay: Overlay): Promise<Result | undefined> {
    return this.show(component, () => this.modals.create(optionsOf(component, overlay)));
  }

  /** The same for a small form or list. */
  async openSmall<Result>(component: Type<unknown>, overlay: Overlay): Promise<Result | undefined> {
    return this.show(component, async () =>
      withFieldFirst(await this.popovers.create(optionsOf(component, overlay))),
    );
  }

  private async show<Result>(
    component: Type<unknown>,
    create: () => Promise<OpenOverlay>,
  ): Promise<Result | undefined> {
    // Impatient taps open it once.
    if (this.arriving.has(component)) return undefined;
    this.arriving.add(component);
    const overlay = await create();
    this.opened.push(overlay);
    await overlay.present();
    this.arriving.delete(component);
    const { data } = await overlay.onWillDismiss<Result>();
    this.opened.splice(this.opened.indexOf(overlay), 1);
    return data;
  }

  /** Closes what was opened last; `result` goes to whoever opened it. */
  async close(result?: unknown): Promise<void> {
    await this.opened.at(-1)?.dismiss(result);
  }

  /** Closes everything that lies over the page; questions count as not answered. */
  async closeAll(): Promise<void> {
    while (await this.withdraw());
    while (this.opened.length) await this.close();
  }
}

const optionsOf = (
  component: Type<unknown>,
  { name, inputs, cssClass, isDismissible = true, isAnimated = true, event }: Overlay,
) => ({
  component,
  componentProps: { ...inputs },
  cssClass,
  event,
  backdropDismiss: isDismissible,
  animated: isAnimated,
  htmlAttributes: { role: 'dialog', 'aria-label': name },
});

/**
 * Lets an overlay begin with the focus in its field. By itself it takes the focus from there while it moves in,
 * and what is typed meanwhile is lost.
 */
function withFieldFirst<T extends HTMLIonPopoverElement | HTMLIonAlertElement>(overlay: T): T {
  overlay.keyboardClose = false;
  const focusField = async () => {
    const field = await overlay.querySelector('ion-input')?.getInputElement();
    (field ?? overlay.querySelector('input') ?? overlay).focus({ preventScroll: true });
  };
  overlay.addEventListener('willPresent', () => void focusField(), { once: true });
  return overlay;
}
