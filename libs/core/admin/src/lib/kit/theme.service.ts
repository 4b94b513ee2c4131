import { computed, inject, Injectable, InjectionToken, signal } from '@angular/core';

export type Status = 'primary' | 'success' | 'info' | 'warning' | 'danger';

/** The named values of a theme: fonts, and colours as #rrggbb. Higher numbers stand out more. */
export type ThemeVariables = Record<
  | 'fontMain'
  | 'fontSecondary'
  | 'bg'
  | 'bg2'
  | 'bg3'
  | 'bg4'
  | 'border'
  | 'border2'
  | 'border3'
  | 'border4'
  | 'border5'
  | 'fg'
  | 'fgHeading'
  | 'fgText'
  | 'fgHighlight'
  | 'layoutBg'
  | 'separator'
  | Status
  | `${Status}Light`,
  string
> & {
  /** The colours for the lines or parts of a chart, in this order. */
  chart: readonly string[];
};

export interface Theme {
  name: string;
  scheme: 'light' | 'dark';
  variables: ThemeVariables;
}

export const THEME_OPTIONS = new InjectionToken<{ start: string; themes: readonly Theme[] }>('THEME_OPTIONS');

/** Holds the back office's current theme. */
@Injectable()
export class ThemeService {
  private readonly options = inject(THEME_OPTIONS);
  private readonly theme = signal(this.find(this.options.start)!);

  readonly current = this.theme.asReadonly();
  /**
   * Styles for the layout's element, not for the document: the shop's pages stay in it below and keep their own
   * colours.
   */
  readonly styles = computed(() => stylesOf(this.current()));

  changeTheme(name: string): void {
    const theme = this.find(name);
    if (theme) this.theme.set(theme);
  }

  private find(name: string): Theme | undefined {
    return this.options.themes.find((theme) => theme.name === name);
  }
}

/** The CSS variables of Ionic's controls and of forms, set to the theme's colours. */
function stylesOf({ scheme, variables: of }: Theme): Record<string, string> {
  const states = (['primary', 'success', 'info', 'warning', 'danger'] as const).flatMap((status) => [
    [`--ion-color-${status}`, of[status]],
    [`--ion-color-${status}-contrast`, of.bg],
    [`--ion-color-${status}-tint`, of[`${status}Light`]],
  ]);
  return {
    ...(Object.fromEntries(states) as Record<string, string>),
    'color-scheme': scheme,
    '--ion-font-family': of.fontMain,
    '--ion-background-color': of.bg,
    '--ion-text-color': of.fgText,
    '--ion-placeholder-color': of.fg,
    '--ion-border-color': of.border3,
    '--ion-color-dark': of.fgHeading,
    '--ion-color-medium': of.fg,
    '--ion-color-light': of.bg2,
    '--ion-color-light-shade': of.bg4,
    '--ion-color-light-tint': of.bg2,
    '--qov-page': of.layoutBg,
    '--qov-line-strong': of.border5,
  };
}
