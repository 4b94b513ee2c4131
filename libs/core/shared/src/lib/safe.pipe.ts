import { inject, NgModule, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeValue } from '@angular/platform-browser';

/** Places a value into the page as it is: only for values that no outsider can write. This app doesn't use it. */
@Pipe({ name: 'safe' })
export class SafePipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(value: string, type: string): SafeValue {
    switch (type) {
      case 'html':
        return this.sanitizer.bypassSecurityTrustHtml(value);
      case 'style':
        return this.sanitizer.bypassSecurityTrustStyle(`url(${encodeForStyle(value)})`);
      case 'script':
        return this.sanitizer.bypassSecurityTrustScript(value);
      case 'url':
        return this.sanitizer.bypassSecurityTrustUrl(value);
      case 'resourceUrl':
        return this.sanitizer.bypassSecurityTrustResourceUrl(value);
      default:
        throw new Error(`Invalid safe type specified: ${type}`);
    }
  }
}

/** The pipe as a module. This app doesn't use it. */
@NgModule({ imports: [SafePipe], exports: [SafePipe] })
export class CoreSharedSafePipe {}

/** File names come from whoever uploads them, and some characters would end the address within the style. */
function encodeForStyle(address: string): string {
  return address.replace(/["'()\\\s\p{Cc}]/gu, (character) =>
    character > '\x7f'
      ? encodeURIComponent(character)
      : `%${character.charCodeAt(0).toString(16).toUpperCase().padStart(2, '0')}`,
  );
}
