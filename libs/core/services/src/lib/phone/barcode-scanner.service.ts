import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** How the plug-in names a scan that the user gave up. */
const GIVEN_UP = 'OS-PLUG-BARC-0006';

/** Reads a barcode with the phone's camera, which offers its torch. */
@Injectable({ providedIn: 'root' })
export class BarcodeScanner {
  /** A browser has no scanner. */
  readonly isAvailable = inject(Platform).is('capacitor');

  /** The text of the code, or nothing when the user closes the camera without one. */
  async scan(): Promise<string | undefined> {
    const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHintALLOption } =
      await import('@capacitor/barcode-scanner');
    try {
      const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
        hint: CapacitorBarcodeScannerTypeHintALLOption.ALL,
        cancelButtonAccessibilityLabel: 'Cancelar',
        torchButtonOnAccessibilityLabel: 'Apagar a lanterna',
        torchButtonOffAccessibilityLabel: 'Acender a lanterna',
      });
      return ScanResult;
    } catch (failure) {
      if ((failure as { code?: string }).code === GIVEN_UP) return undefined;
      throw failure;
    }
  }
}
