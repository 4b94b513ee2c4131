import { effect, inject, Injectable, Injector, type Type } from '@angular/core';
import { Router } from '@angular/router';
import { whenIdle } from '@qov/core/services';
import type { Overlays } from '@qov/themes/velmora';
import { firstValueFrom, isObservable, type Observable } from 'rxjs';
import { reloadOnce } from './app-files';
import { FocusReturn } from './focus-return';
import { OpenOverlays } from './open-overlays.service';
import { presenceSinceTap } from './presence';

/** A component to show over the page. */
interface Overlay {
  /** The name that screen readers announce. */
  name: string;
  inputs?: Record<string, unknown>;
  cssClass?: string;
  /** Whether a tap outside closes the overlay. */
  isDismissible?: boolean;
  isAnimated?: boolean;
  /** The tap at whose place a popover opens. */
  event?: Event;
  /** If false, the overlay does not stay open: on a slow phone the customer may have left the page meanwhile. */
  isWanted?: () => boolean;
}

/** Parts of a message beside its plain text. */
interface Parts {
  /** The part of the text to set in bold. */
  bold?: string;
  /** The URL of a picture below the text. */
  picture?: string;
  /** A question closes without an answer once this reads false from its signals. */
  isWanted?: () => boolean;
}

/** The text field of a question. */
interface TextField {
  message?: string;
  /** The part of the message to set in bold. */
  bold?: string;
  placeholder?: string;
  /** The initial text. */
  value?: string;
  /** Several lines instead of one. */
  isLong?: boolean;
  /** The text of the button that confirms. */
  yes?: string;
  /** The text of the button that cancels; empty for no such button. */
  no?: string;
  /** Whether a text is valid; the question stays open until it is. */
  accepts?: (text: string) => boolean;
  inputmode?: 'numeric' | 'decimal';
  autocomplete?: 'off';
  maxlength?: number;
}

/** One of the options in a choice. */
interface Option<T> {
  text: string;
  value: T;
  /** Shown in red, for an option that deletes something. */
  isDestructive?: boolean;
}

interface Decision<T> {
  yes?: string;
  /** The value that is selected at first. */
  chosen?: T;
  /** The result of confirming without a choice. If undefined, the question stays open until there is one. */
  none?: T;
}

/** How long after a failed attempt the code of the overlays is asked for again. */
const RETRY_MS = 5000;
/** How long `during` waits for the code of its message. On a bad network the work then starts without one. */
const COVER_MS = 1000;

type OpenOverlay = HTMLIonModalElement | HTMLIonPopoverElement;

/** Messages, questions, modals and popovers. Results come at once, before the closing animation has ended. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  /** Undefined until the code of the overlays is loaded. */
  private overlays?: Overlays;
  private readonly opened: OpenOverlay[] = [];
  private readonly opening = new Set<Type<unknown>>();
  /** The texts of the open messages and questions. */
  private readonly openTexts = new Set<string>();
  private readonly openOverlays = inject(OpenOverlays);
  private queue: Promise<unknown> = Promise.resolve();
  /** How many questions of `inTurn` have no answer yet. */
  private unanswered = 0;
  /** Whether `closeAll` is running: its caller then opens another page, so the openers of overlays must not. */
  isClosingAll = false;

  constructor() {
    // Created with the first page, to know its focus when an overlay opens.
    inject(FocusReturn);
    // Loaded early, since the network may fail later, but not ahead of the first screen's code.
    whenIdle(() => void this.untilLoaded(), { atLatest: 1000 });
  }

  private async untilLoaded(): Promise<void> {
    while (!(await this.loadOverlays())) {
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
      if (!(await this.loadOverlays())) await reloadOnce();
    }
  }

  /** Resolves to undefined when the code can't be loaded. Questions then count as cancelled. */
  private async loadOverlays(): Promise<Overlays | undefined> {
    try {
      const { Overlays } = await import('@qov/themes/velmora');
      return (this.overlays ??= this.injector.get(Overlays));
    } catch {
      return undefined;
    }
  }

  /** Resolves to undefined also when the customer has left the page before the code was loaded. */
  private async loadForPage(isWanted = presenceSinceTap(this.router)): Promise<Overlays | undefined> {
    if (this.overlays) return this.overlays;
    const overlays = await this.loadOverlays();
    return isWanted() ? overlays : undefined;
  }

  /** Shows a message. Resolves when it closes: to true if the customer has tapped its button. */
  async tell(header: string, message: string, button = 'OK'): Promise<boolean> {
    return (await this.say(header, message, [{ text: button, role: 'confirm' }])) === 'confirm';
  }

  /** Asks a question. Backing out of it is a no. */
  async ask(
    header: string,
    message: string,
    { yes = 'Sim', no = 'Não', ...parts }: { yes?: string; no?: string } & Parts = {},
  ): Promise<boolean> {
    const buttons = [
      { text: no, role: 'cancel' },
      { text: yes, role: 'confirm' },
    ];
    return (await this.say(header, message, buttons, parts)) === 'confirm';
  }

  /** Asks a question with the given answers. Resolves to the key of the chosen one; `cancel` counts as none. */
  async askWhich<Answer extends string>(
    header: string,
    message: string,
    answers: Record<Answer, string>,
  ): Promise<Exclude<Answer, 'cancel'> | undefined> {
    const roles = Object.keys(answers) as Answer[];
    const buttons = roles.map((role) => ({ text: answers[role], role }));
    const answer = await this.say(header, message, buttons);
    return roles.find((role): role is Exclude<Answer, 'cancel'> => role === answer && role !== 'cancel');
  }

  /** Resolves to the role of the tapped button; undefined if the message is already open or could not be shown. */
  private async say(
    header: string,
    message: string,
    buttons: { text: string; role: string }[],
    { bold, picture, isWanted = () => true }: Parts = {},
  ): Promise<string | undefined> {
    // Several callers may report the same at once. Only the first one shows it and gets the answer.
    const words = header + message;
    if (this.openTexts.has(words)) return undefined;
    this.openTexts.add(words);
    try {
      const overlays = await this.loadOverlays();
      if (!overlays) return undefined;
      const alert = withBold(await overlays.alerts.create({ header, message, buttons }), bold);
      if (picture) withPicture(alert, picture);
      await alert.present();
      const check = effect(() => void (isWanted() || alert.dismiss()), { injector: this.injector });
      const { role } = await alert.onWillDismiss();
      check.destroy();
      return role;
    } finally {
      this.openTexts.delete(words);
    }
  }

  /** Asks a question that no tap has caused, once every other overlay is closed. */
  async inTurn(question: () => Promise<unknown>): Promise<void> {
    const isFree = this.queue.then(() => this.untilLoaded()).then(() => this.openOverlays.gone());
    this.unanswered++;
    this.queue = isFree
      .then(question)
      .catch((failure: unknown) => console.error(failure))
      .finally(() => this.unanswered--);
    await this.queue;
  }

  /** Whether a question of `inTurn` is going to open over the page. */
  get isAboutToAsk(): boolean {
    return this.unanswered > 0 && !this.openOverlays.isAnyOpen;
  }

  /** Lets the customer pick one of a few options; undefined when they cancel. */
  async choose<T>(header: string, options: Option<T>[]): Promise<T | undefined> {
    const overlays = await this.loadForPage();
    if (!overlays) return undefined;
    const buttons = options.map(({ text, value, isDestructive }) => ({
      text,
      ...(isDestructive && { role: 'destructive' }),
      data: value,
    }));
    const sheet = await overlays.sheets.create({
      header,
      buttons: [...buttons, { text: 'Cancelar', role: 'cancel' }],
    });
    await sheet.present();
    const { data } = await sheet.onWillDismiss<T>();
    return data;
  }

  /** Like `choose`, but the customer must confirm the picked option: for choices with consequences. */
  async decide<T>(
    header: string,
    message: string | undefined,
    options: Option<T>[],
    { yes = 'Confirmar', chosen, none }: Decision<T> = {},
  ): Promise<T | undefined> {
    const overlays = await this.loadForPage();
    if (!overlays) return undefined;
    const alert = await overlays.alerts.create({
      header,
      message,
      inputs: options.map(({ text, value }) => ({
        type: 'radio',
        label: text,
        value,
        checked: value === chosen,
      })),
      buttons: [
        { text: 'Cancelar', role: 'cancel' },
        { text: yes, role: 'confirm', handler: (picked: T | undefined = none) => picked !== undefined },
      ],
    });
    await alert.present();
    const { data, role } = await alert.onWillDismiss<{ values?: T }>();
    return role === 'confirm' ? (data?.values ?? none) : undefined;
  }

  /** Asks for a text or a number; undefined when the customer cancels. */
  async askFor(header: string, field: TextField): Promise<string | undefined> {
    const { message, bold, placeholder, value, isLong, accepts = () => true, ...rest } = field;
    const { yes = 'Confirmar', no = 'Cancelar', ...more } = rest;
    const overlays = await this.loadForPage();
    if (!overlays) return undefined;
    const alert = withFieldFirst(
      await overlays.alerts.create({
        header,
        message,
        inputs: [
          {
            name: 'text',
            type: isLong ? 'textarea' : 'text',
            placeholder,
            value,
            attributes: { 'aria-label': placeholder ?? header, ...more },
          },
        ],
        buttons: [
          ...(no ? [{ text: no, role: 'cancel' }] : []),
          { text: yes, role: 'confirm', handler: ({ text }: { text: string }) => accepts(text) },
        ],
      }),
    );
    alert.addEventListener('keydown', ({ key, target }) => {
      if (key === 'Enter' && target instanceof HTMLInputElement && accepts(target.value))
        void alert.dismiss({ values: { text: target.value } }, 'confirm');
    });
    await withBold(alert, bold).present();
    // The alert has taken the focus when it opened.
    fieldOf(alert)?.focus();
    const { data, role } = await alert.onWillDismiss<{ values: { text: string } }>();
    return role === 'confirm' ? data!.values.text : undefined;
  }

  /** Closes the topmost message, question or choice without an answer. Resolves to whether there was one. */
  async withdraw(): Promise<boolean> {
    const question = (await this.overlays?.alerts.getTop()) ?? (await this.overlays?.sheets.getTop());
    await question?.dismiss();
    return Boolean(question);
  }

  /** Covers the app with a message while the work runs, and returns its outcome. */
  async during<T>(message: string, work: () => Promise<T> | Observable<T>): Promise<T> {
    const late = new Promise<undefined>((resolve) => setTimeout(resolve, COVER_MS));
    const overlays = await Promise.race([this.loadOverlays(), late]);
    const overlay = await overlays?.loadings.create({ message });
    const isShown = overlay?.present();
    try {
      const outcome = work();
      return await (isObservable(outcome) ? firstValueFrom(outcome) : outcome);
    } finally {
      await isShown;
      // The next step need not wait for the closing animation.
      void overlay?.dismiss();
    }
  }

  /** Opens a component as a modal. Resolves to the value passed to `close`. */
  async open<Result>(component: Type<unknown>, overlay: Overlay): Promise<Result | undefined> {
    return this.show(component, overlay, ({ modals }) => modals.create(optionsOf(component, overlay)));
  }

  /** Opens a small form or list as a popover. */
  async openSmall<Result>(component: Type<unknown>, overlay: Overlay): Promise<Result | undefined> {
    return this.show(component, overlay, async ({ popovers }) =>
      withFieldFirst(await popovers.create(optionsOf(component, overlay))),
    );
  }

  private async show<Result>(
    component: Type<unknown>,
    { isWanted }: Overlay,
    create: (overlays: Overlays) => Promise<OpenOverlay>,
  ): Promise<Result | undefined> {
    // Repeated taps open the component only once.
    if (this.opening.has(component)) return undefined;
    this.opening.add(component);
    let overlay: OpenOverlay;
    try {
      const overlays = await this.loadForPage(isWanted);
      if (!overlays) return undefined;
      overlay = await create(overlays);
      this.opened.push(overlay);
      await overlay.present();
    } finally {
      this.opening.delete(component);
    }
    if (isWanted?.() === false) void overlay.dismiss();
    const { data } = await overlay.onWillDismiss<Result>();
    this.opened.splice(this.opened.indexOf(overlay), 1);
    return data;
  }

  /** Closes the modal or popover that was opened last; its opener gets `result`. */
  async close(result?: unknown): Promise<void> {
    await this.opened.at(-1)?.dismiss(result);
  }

  /** Closes all messages, questions, modals and popovers; questions count as cancelled. */
  async closeAll(): Promise<void> {
    this.isClosingAll = true;
    try {
      while (await this.withdraw());
      while (this.opened.length) await this.close();
    } finally {
      this.isClosingAll = false;
    }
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

const fieldOf = (overlay: HTMLElement) => overlay.querySelector<HTMLElement>('input, textarea');

/** Sets a part of the message in bold. Markup would be unsafe there: names in a message may contain any text. */
function withBold(alert: HTMLIonAlertElement, part?: string): HTMLIonAlertElement {
  if (!part) return alert;
  const embolden = () => {
    const text = alert.querySelector('.alert-message')!.firstChild as Text;
    const words = document.createRange();
    const start = text.data.indexOf(part);
    words.setStart(text, start);
    words.setEnd(text, start + part.length);
    words.surroundContents(document.createElement('b'));
  };
  alert.addEventListener('willPresent', embolden, { once: true });
  return alert;
}

function withPicture(alert: HTMLIonAlertElement, address: string): void {
  const picture = document.createElement('img');
  picture.src = address;
  picture.alt = '';
  alert.addEventListener('willPresent', () => alert.querySelector('.alert-message')!.append(picture), {
    once: true,
  });
}

/**
 * Opens an overlay with the focus in its field. By default the overlay takes the focus away during its opening
 * animation, and text typed meanwhile is lost.
 */
function withFieldFirst<T extends HTMLIonPopoverElement | HTMLIonAlertElement>(overlay: T): T {
  overlay.keyboardClose = false;
  const focusField = async () => {
    const field = await overlay.querySelector('ion-input')?.getInputElement();
    (field ?? fieldOf(overlay) ?? overlay).focus({ preventScroll: true });
  };
  overlay.addEventListener('willPresent', () => void focusField(), { once: true });
  return overlay;
}
