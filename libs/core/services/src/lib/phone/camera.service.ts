import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import type { TakePhotoOptions } from '@capacitor/camera';
import { inBase64 } from './in-base64';

/** The plug-in's error code. */
const CAMERA_REFUSED = 'OS-PLUG-CAMR-0003';

/** Takes photos with the phone's camera. */
@Injectable({ providedIn: 'root' })
export class PhoneCamera {
  /** Only the phone app can take photos, not a browser. */
  readonly isAvailable = inject(Platform).is('capacitor');

  /** A new JPEG in base64. Fails when the user closes the camera without one, or denies the app the camera. */
  async takePhoto(options: TakePhotoOptions): Promise<string> {
    const { Camera, EncodingType } = await import('@capacitor/camera');
    const { webPath } = await Camera.takePhoto({ ...options, encodingType: EncodingType.JPEG });
    return inBase64(await (await fetch(webPath!)).blob());
  }

  /** Whether there is no photo because the user denies the app the camera. */
  isCameraRefused = (failure: unknown) => (failure as { code?: string }).code === CAMERA_REFUSED;
}
