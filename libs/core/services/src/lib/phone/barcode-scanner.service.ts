import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** The plug-in's error codes. */
const CANCELLED = 'OS-PLUG-BARC-0006';
const CAMERA_REFUSED = 'OS-PLUG-BARC-0007';

const codeOf = (failure: unknown) => (failure as { code?: string }).code;

/** Reads a barcode with the phone's camera, which offers its torch. */
@Injectable({ providedIn: 'root' })
export class BarcodeScanner {
  /** A browser has no scanner. */
  readonly isAvailable = inject(Platform).is('capacitor');

  /**
   * The text of the code, or undefined when the user closes the camera without one. `isSideways` is for the
   * long codes on packs, which the camera reads from further away in landscape.
   */
  async scan({ isSideways = false } = {}): Promise<string | undefined> {
    const {
      CapacitorBarcodeScanner,
      CapacitorBarcodeScannerScanOrientation: Orientation,
      CapacitorBarcodeScannerTypeHintALLOption,
    } = await import('@capacitor/barcode-scanner');
    try {
      const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
        hint: CapacitorBarcodeScannerTypeHintALLOption.ALL,
        ...(isSideways && { scanOrientation: Orientation.LANDSCAPE }),
        cancelButtonAccessibilityLabel: 'Cancelar',
        torchButtonOnAccessibilityLabel: 'Apagar a lanterna',
        torchButtonOffAccessibilityLabel: 'Acender a lanterna',
      });
      return ScanResult;
    } catch (failure) {
      if (codeOf(failure) === CANCELLED) return undefined;
      throw failure;
    }
  }

  /** Whether a scan failed because the user denies the app the camera. */
  isCameraRefused = (failure: unknown) => codeOf(failure) === CAMERA_REFUSED;
}
