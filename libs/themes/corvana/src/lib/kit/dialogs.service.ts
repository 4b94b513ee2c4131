import { inject, Injectable, Injector, type Type } from '@angular/core';
import { Router } from '@angular/router';
import { whenIdle } from '@qov/core/services';
import type { Overlays } from '@qov/themes/velmora';
import { firstValueFrom, isObservable, type Observable } from 'rxjs';
import { OpenOverlays } from './open-overlays.service';
import { presenceSinceTap } from './presence';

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
  /** Asked once it stands: on a slow phone the customer may have left the page that it belongs to. */
  isWanted?: () => boolean;
}

/** What a message has beside plain words. */
interface Parts {
  /** The part of the words that stands out. */
  bold?: string;
  /** The address of a picture that it is about. */
  picture?: string;
}

/** What a question leaves to be filled in. */
interface Blank {
  message?: string;
  /** The part of the message that stands out. */
  bold?: string;
  placeholder?: string;
  /** What stands there already. */
  value?: string;
  /** Room for some sentences. */
  isLong?: boolean;
  /** The word on the button that ends it. */
  yes?: string;
  /** The word on the one that backs out; empty for none. */
  no?: string;
  /** Whether an answer will do; the question stays until one does. */
  accepts?: (text: string) => boolean;
  inputmode?: 'numeric' | 'decimal';
  autocomplete?: 'off';
  maxlength?: number;
}

/** One of a few things to pick from. */
interface Option<T> {
  text: string;
  value: T;
  /** It takes something away. */
  isDestructive?: boolean;
}

interface Decision<T> {
  yes?: string;
  /** What is picked already. */
  chosen?: T;
  /** What confirming without a choice means. Without it the question stays until there is one. */
  none?: T;
}

/** How long after a failed attempt the code of the overlays is asked for again. */
const RETRY_MS = 5000;
/** How long work waits for the code of the message that covers it, which may hang on a bad network. */
const COVER_MS = 1000;

type OpenOverlay = HTMLIonModalElement | HTMLIonPopoverElement;

/** Whatever is said, asked or shown over a page. An answer counts at once, while its question still fades. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  /** Undefined until the code of the overlays is loaded. */
  private overlays?: Overlays;
  private readonly opened: OpenOverlay[] = [];
  private readonly arriving = new Set<Type<unknown>>();
  /** What is being said or asked. */
  private readonly words = new Set<string>();
  private readonly openOverlays = inject(OpenOverlays);
  private turn: Promise<unknown> = Promise.resolve();

  constructor() {
    // Loaded early, since the network may fail later, but not ahead of the first screen's code.
    whenIdle(() => void this.untilLoaded(), { atLatest: 1000 });
  }

  private async untilLoaded(): Promise<void> {
    while (!(await this.loadOverlays())) await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
  }

  /** Resolves to nothing when their code is lost on its way. What can't be asked then counts as backed out of. */
  private async loadOverlays(): Promise<Overlays | undefined> {
    try {
      const { Overlays } = await import('@qov/themes/velmora');
      return (this.overlays ??= this.injector.get(Overlays));
    } catch {
      return undefined;
    }
  }

  /** For what belongs to a page: resolves to nothing also when the customer has gone on before the code came. */
  private async loadForPage(isWanted = presenceSinceTap(this.router)): Promise<Overlays | undefined> {
    if (this.overlays) return this.overlays;
    const overlays = await this.loadOverlays();
    return isWanted() ? overlays : undefined;
  }

  /** Says something. Resolves when the customer has done with it: to true where he tapped its button. */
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

  /** The same with answers of its own, by what they mean. To `cancel`, where there is one, is backing out. */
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

  /** Answers the role of the button that he tapped, if any. */
  private async say(
    header: string,
    message: string,
    buttons: { text: string; role: string }[],
    { bold, picture }: Parts = {},
  ): Promise<string | undefined> {
    // Several may have the same to say at once. The customer hears it from one, who acts on his answer.
    const words = header + message;
    if (this.words.has(words)) return undefined;
    this.words.add(words);
    try {
      const overlays = await this.loadOverlays();
      if (!overlays) return undefined;
      const alert = withBold(await overlays.alerts.create({ header, message, buttons }), bold);
      if (picture) withPicture(alert, picture);
      await alert.present();
      return (await alert.onWillDismiss()).role;
    } finally {
      this.words.delete(words);
    }
  }

  /** Puts a question that no tap has called for, once the customer is done with everything else over the page. */
  async inTurn(question: () => Promise<unknown>): Promise<void> {
    const isFree = this.turn.then(() => this.untilLoaded()).then(() => this.openOverlays.gone());
    this.turn = isFree.then(question).catch((failure: unknown) => console.error(failure));
    await this.turn;
  }

  /** Lets the customer pick one of a few; undefined when he backs out. */
  async choose<T>(header: string, options: Option<T>[]): Promise<T | undefined> {
    const overlays = await this.loadForPage();
    if (!overlays) return undefined;
    const buttons = options.map(({ text, value, isDestructive }) => ({
      text,
      ...(isDestructive && { role: 'destructive' }),
      data: value,
    }));
    const cancel = { text: 'Cancelar', role: 'cancel' };
    const sheet = await overlays.sheets.create({
      header,
      buttons: buttons.length ? [...buttons, cancel] : [],
    });
    await sheet.present();
    const { data } = await sheet.onWillDismiss<T>();
    return data;
  }

  /** The same where much follows from the choice: it counts once he confirms it. */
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

  /** Asks for some words or a number; undefined when he backs out. */
  async askFor(header: string, blank: Blank): Promise<string | undefined> {
    const { message, bold, placeholder, value, isLong, accepts = () => true, ...rest } = blank;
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
    // Once it stands, it has taken the focus for itself.
    fieldOf(alert)?.focus();
    const { data, role } = await alert.onWillDismiss<{ values: { text: string } }>();
    return role === 'confirm' ? data!.values.text : undefined;
  }

  /** Takes back a question or a choice that still waits for an answer; tells whether there was one. */
  async withdraw(): Promise<boolean> {
    const question = (await this.overlays?.alerts.getTop()) ?? (await this.overlays?.sheets.getTop());
    await question?.dismiss();
    return Boolean(question);
  }

  /** Covers the app with a message, if it can, while the work runs, and hands on its outcome. */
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
      // What comes next need not wait until it has faded.
      void overlay?.dismiss();
    }
  }

  /** Opens a page over the page. Resolves to what it closes with. */
  async open<Result>(component: Type<unknown>, overlay: Overlay): Promise<Result | undefined> {
    return this.show(component, overlay, ({ modals }) => modals.create(optionsOf(component, overlay)));
  }

  /** The same for a small form or list. */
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
    // Impatient taps open it once.
    if (this.arriving.has(component)) return undefined;
    this.arriving.add(component);
    let overlay: OpenOverlay;
    try {
      const overlays = await this.loadForPage(isWanted);
      if (!overlays) return undefined;
      overlay = await create(overlays);
      this.opened.push(overlay);
      await overlay.present();
    } finally {
      this.arriving.delete(component);
    }
    if (isWanted?.() === false) void overlay.dismiss();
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

const fieldOf = (overlay: HTMLElement) => overlay.querySelector<HTMLElement>('input, textarea');

/** Messages are plain text, whatever the names in them hold; this lets one part stand out. */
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
 * Lets an overlay begin with the focus in its field. By itself it takes the focus from there while it moves in,
 * and what is typed meanwhile is lost.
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
