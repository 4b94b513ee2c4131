/** The shop's colours, which replace the app's. Ionic needs each also as RGB, and with a contrast colour for text. */
export const STYLE = `:root {
  --ion-color-primary: #0b6b46;
  --ion-color-primary-rgb: 11, 107, 70;
  --ion-color-primary-contrast: #ffffff;
  --ion-color-primary-contrast-rgb: 255, 255, 255;
  --ion-color-secondary: #ffb1c1;
  --ion-color-secondary-rgb: 255, 177, 193;
  --ion-color-secondary-contrast: #17221c;
  --ion-color-secondary-contrast-rgb: 23, 34, 28;
  --ion-color-tertiary: #ffd54a;
  --ion-color-tertiary-rgb: 255, 213, 74;
  --ion-color-tertiary-contrast: #17221c;
  --ion-color-tertiary-contrast-rgb: 23, 34, 28;
}
`;
