/** Ionic ships this element without types, unlike its others. */
declare module '@ionic/core/components/ion-icon.js' {
  export function defineCustomElement(): void;
}
