import { Component, computed, inject, InjectionToken, input, type OnInit, output } from '@angular/core';

/** The host that serves the shop's public bucket. Without one, pictures load from the address given. */
export const PUBLIC_BUCKET_HOST = new InjectionToken<string>('PUBLIC_BUCKET_HOST', { factory: () => '' });

const STORAGE_API = 'googleapis';
const PICTURE = /\.(webp|png|jpe?g)/;

/**
 * A picture. If its address is a download through the storage API, it is loaded from the public bucket directly.
 * This app doesn't use the component.
 */
@Component({
  selector: 'qov-webpimg',
  template: `
    @if (address(); as address) {
      <img [src]="address" [alt]="alt()" [class]="class()" (load)="onLoad()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    img {
      max-width: 100%;
      max-height: 100%;
      object-fit: scale-down;
    }
  `,
})
export class QovWebpimgComponent implements OnInit {
  readonly imageSrc = input<string | null>();
  readonly alt = input('');
  readonly class = input('');
  // eslint-disable-next-line @angular-eslint/no-output-native -- templates bind this name
  readonly load = output<string>();

  private readonly bucketHost = inject(PUBLIC_BUCKET_HOST);
  protected readonly address = computed(() => this.inBucket(this.imageSrc() ?? ''));

  ngOnInit(): void {
    if (this.address() !== (this.imageSrc() ?? '')) this.onLoad();
  }

  protected onLoad(): void {
    this.load.emit('loaded');
  }

  /** https://storage.…/download/storage/v1/b/<bucket>/o/<object>?…: the object's name is the tenth piece. */
  private inBucket(address: string): string {
    const object = address.split('/')[9]?.split('?')[0];
    const isDownload = PICTURE.test(address) && address.includes(STORAGE_API);
    return this.bucketHost && isDownload && object ? `https://${this.bucketHost}/${object}` : address;
  }
}
