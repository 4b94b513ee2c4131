/*
 * Builds the list of themes that `ThemeService` chooses from by name. Each entry gives a few base
 * colours, and `theme` derives the other shades through `mix`. The two functions are hoisted, so
 * the list can call them while the module loads, but `FONT` and `DARK_STATUS` must stay above the
 * list.
 */
import type { Status, Theme } from '../../kit';

/** The base colours of a theme. Its other shades are mixed from them. */
interface BaseColours {
  /**
   * The card, text and status colours must be written as #rrggbb, because `mix` reads them by
   * position.
   */
  pageBackground: string;
  cardBackground: string;
  text: string;
  quietText: string;
  status: Record<Status, string>;
}

const FONT = "'Gabarito Variable', system-ui, sans-serif";

/**
 * Leaves out `primary`, which each dark theme adds for itself.
 */
const DARK_STATUS = { success: '#6fd08c', info: '#7cc4ef', warning: '#f0b354', danger: '#ff9a94' };

/**
 * Names must differ, since a search by name stops at the first match. 'dark' is the theme that
 * `ThemeModule.forRoot()` starts with.
 */
export const THEMES: readonly Theme[] = [
  theme('default', 'light', {
    pageBackground: '#eef2ec',
    cardBackground: '#ffffff',
    text: '#17221c',
    quietText: '#59665e',
    status: {
      primary: '#0b6b46',
      success: '#1f7a3d',
      info: '#1f6f9f',
      warning: '#b45309',
      danger: '#c4262e',
    },
  }),
  theme('cosmic', 'dark', {
    pageBackground: '#19163a',
    cardBackground: '#25214f',
    text: '#f1effd',
    quietText: '#b9b4e0',
    status: { primary: '#b7a6ff', ...DARK_STATUS },
  }),
  theme('corporate', 'light', {
    pageBackground: '#eceff3',
    cardBackground: '#ffffff',
    text: '#1b2430',
    quietText: '#566273',
    status: {
      primary: '#2f4b6e',
      success: '#1f7a3d',
      info: '#1f6f9f',
      warning: '#a84c05',
      danger: '#b8232b',
    },
  }),
  theme('dark', 'dark', {
    pageBackground: '#111814',
    cardBackground: '#1b2520',
    text: '#eaf1ec',
    quietText: '#a5b4ab',
    status: { primary: '#66d3a2', ...DARK_STATUS },
  }),
];

function theme(name: string, scheme: Theme['scheme'], colours: BaseColours): Theme {
  const { pageBackground, cardBackground, text, quietText, status } = colours;
  // Goes from the card towards the text, so a larger share stands out more in both schemes: it
  // darkens a light theme and lightens a dark one.
  const shade = (share: number) => mix(cardBackground, text, share);
  const light = (of: Status) => mix(status[of], '#ffffff', 0.25);
  return {
    name,
    scheme,
    variables: {
      fontMain: FONT,
      fontSecondary: FONT,
      bg: cardBackground,
      bg2: shade(0.05),
      bg3: shade(0.09),
      bg4: shade(0.14),
      border: shade(0.08),
      border2: shade(0.11),
      border3: shade(0.15),
      border4: shade(0.3),
      border5: shade(0.55),
      fg: quietText,
      fgHeading: text,
      fgText: text,
      fgHighlight: status.primary,
      layoutBg: pageBackground,
      separator: shade(0.15),
      ...status,
      primaryLight: light('primary'),
      successLight: light('success'),
      infoLight: light('info'),
      warningLight: light('warning'),
      dangerLight: light('danger'),
      chart: [status.primary, status.info, status.warning, status.success, status.danger],
    },
  };
}

/** Mixes two #rrggbb colours. `share` is the part of `to`, from 0 to 1. */
function mix(from: string, to: string, share: number): string {
  // Takes the two hex digits at 1, 3 and 5, after the "#". A short form such as "#fff" would give
  // NaN for the last channel.
  const channels = [1, 3, 5].map((at) => {
    const [start, end] = [from, to].map((colour) => parseInt(colour.slice(at, at + 2), 16)) as [
      number,
      number,
    ];
    // In the default theme `bg2` mixes 5% of the text into white: red goes from 255 towards 23,
    // 255 - 11.6 = 243.4, so 243 or "f3". The whole colour is "#f3f4f4".
    return Math.round(start + (end - start) * share);
  });
  // Without the padding a channel below 16 would lose a digit and shift those after it.
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}
