import { picture } from './drawings.ts';

/** Half a guava, seen from the cut. */
const GUAVA =
  '<circle cx="24" cy="24" r="23" fill="#7fc04a"/><circle cx="24" cy="24" r="18.5" fill="#fdf3dc"/>' +
  '<circle cx="24" cy="24" r="16" fill="#ff7f96"/><circle cx="24" cy="24" r="7" fill="#ff9fb0"/>' +
  '<path d="M24 11.5v2M24 34.5v2M11.5 24h2M34.5 24h2M15.2 15.2l1.4 1.4M31.4 31.4l1.4 1.4M15.2 32.8l1.4-1.4M31.4 16.6l1.4-1.4" stroke="#fff6e6" stroke-width="3" stroke-linecap="round"/>';

/** The name in round letters; the guava is its "o". */
const name = (ink: string) =>
  `<g fill="none" stroke="${ink}" stroke-width="9" stroke-linecap="round">
  <circle cx="24" cy="40" r="17"/><path d="M41 24v36c0 16-22 20-32 9"/>
  <path d="M112 25v32M112 10v.1"/>
  <circle cx="141" cy="40" r="17"/><path d="M158 24v33"/>
  <path d="M178 6v51"/><circle cx="195" cy="40" r="17"/>
  <circle cx="241" cy="40" r="17"/><path d="M258 24v33"/></g>
  <g transform="translate(50 15.5) scale(1.02)">${GUAVA}</g>`;

export const logo = () => picture(48, 48, GUAVA);

/** The guava alone, and the whole name for a light and for a dark background. */
export const LOGOS: Record<string, () => string> = {
  logo,
  'logo-dark': logo,
  'logo-large': () => picture(268, 86, name('#0b6b46')),
  'logo-dark-large': () => picture(268, 86, name('#ffffff')),
};
