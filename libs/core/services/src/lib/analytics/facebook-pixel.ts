/*
 * Puts the global `fbq` function in place and sends commands through it. `install` must come
 * first, since `send` drops commands while `fbq` is missing. Commands sent before the library
 * arrives wait in `queue`.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { TrackerScripts } from './tracker-scripts.service';

type Command = (...command: unknown[]) => void;

/** Holds the commands until Facebook's library has come and put its own function into `callMethod`. */
type Pixel = Command & {
  callMethod?: Command;
  queue: unknown[][];
  push: Command;
  loaded: boolean;
  version: string;
};

type PixelWindow = Window & { fbq?: Pixel; _fbq?: Pixel };

@Injectable({ providedIn: 'root' })
export class FacebookPixel {
  private readonly window = inject(DOCUMENT).defaultView as PixelWindow;
  private readonly scripts = inject(TrackerScripts);

  install(id: string): void {
    // A second call keeps the function and loads no second script, but sends `init` again.
    this.window.fbq ??= this.load();
    this.send('init', id);
    this.send('track', 'PageView');
  }

  send(...command: unknown[]): void {
    this.window.fbq?.(...command);
  }

  private load(): Pixel {
    const queue: unknown[][] = [];
    const push: Command = (...command) => {
      if (pixel.callMethod) pixel.callMethod(...command);
      else queue.push(command);
    };
    // `pixel` and `push` are one function, so calls to either reach the same queue.
    const pixel: Pixel = Object.assign(push, { queue, push, loaded: true, version: '2.0' });
    this.window._fbq ??= pixel;
    this.scripts.load('https://connect.facebook.net/en_US/fbevents.js');
    return pixel;
  }
}
