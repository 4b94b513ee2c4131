import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { inBase64 } from './in-base64';

/** Shows a document: on the phone in an app for such files, in a browser in a new window. */
@Injectable({ providedIn: 'root' })
export class DocumentViewer {
  private readonly isOnPhone = inject(Platform).is('capacitor');
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly kept = new Set<string>();

  /** Fails when the document can't be loaded or shown. The phone keeps one file for each name. */
  async show(name: string, load: () => Promise<Blob>): Promise<void> {
    // Open the window before loading: browsers allow it only right after a tap.
    const view = this.isOnPhone ? undefined : this.openWindow();
    try {
      const document = await load();
      if (view) view.location.replace(URL.createObjectURL(document));
      else await this.showOnPhone(name, document);
    } catch (failure) {
      view?.close();
      throw failure;
    }
  }

  /** Deletes the file that `show` has stored on the phone under that name since the app was started. */
  async forget(name: string): Promise<void> {
    if (!this.kept.delete(name)) return;
    const { Directory, Filesystem } = await import('@capacitor/filesystem');
    await Filesystem.deleteFile({ path: name, directory: Directory.Cache });
  }

  private async showOnPhone(name: string, document: Blob): Promise<void> {
    const { Directory, Filesystem } = await import('@capacitor/filesystem');
    const data = await inBase64(document);
    const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Cache });
    this.kept.add(name);
    const { FileViewer } = await import('@capacitor/file-viewer');
    await FileViewer.openDocumentFromLocalPath({ path: uri });
  }

  private openWindow(): Window {
    const view = this.window.open('', '_blank');
    if (!view) throw new Error('Please disable your Pop-up blocker and try again.');
    return view;
  }
}
