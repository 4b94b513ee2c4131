import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

/** How the plug-in names a scan that the user gave up. */
const GIVEN_UP = 'OS-PLUG-BARC-0006';
const CAMERA_REFUSED = 'OS-PLUG-BARC-0007';

const codeOf = (failure: unknown) => (failure as { code?: string }).code;

/** Reads a barcode with the phone's camera, which offers its torch. */
@Injectable({ providedIn: 'root' })
export class BarcodeScanner {
  /** A browser has no scanner. */
  readonly isAvailable = inject(Platform).is('capacitor');

  /**
   * The text of the code, or nothing when the user closes the camera without one. The long codes on packs
   * are read from further away by a phone held sideways.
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
      if (codeOf(failure) === GIVEN_UP) return undefined;
      throw failure;
    }
  }

  /** Whether a scan failed because the user keeps the camera from the app. */
  isCameraRefused = (failure: unknown) => codeOf(failure) === CAMERA_REFUSED;
}
