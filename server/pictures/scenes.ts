import { draw, picture } from './drawings.ts';
import { logo } from './logo.ts';
import { drawTile } from './tiles.ts';

const onDisc = (ground: string, drawings: string) =>
  picture(360, 300, `<circle cx="180" cy="150" r="146" fill="${ground}"/>${drawings}`);

/** Illustrations and icons by file name: for the welcome pages, the home page and the payment methods. */
export const SCENES: Record<string, () => string> = {
  'welcome-1': () =>
    onDisc(
      '#d8efc9',
      draw('leafy-green', [66, 34, 100, -14]) +
        draw('tomato', [206, 40, 92, 12]) +
        draw('carrot', [138, 14, 96, -8]) +
        draw('basket', [84, 84, 192]),
    ),
  'welcome-2': () =>
    onDisc(
      '#cfeaf7',
      draw('house', [176, 34, 130]) +
        draw('delivery-truck', [52, 96, 176]) +
        draw('two-oclock', [70, 34, 66]),
    ),
  'welcome-3': () =>
    onDisc(
      '#ffe9a3',
      draw('coin', [62, 150, 90]) + draw('coin', [222, 158, 76]) + draw('label', [92, 48, 172]),
    ),

  contact: () => drawTile('#d8efc9', 'envelope'),
  delivery: () => drawTile('#cfeaf7', 'delivery-truck'),
  store: () =>
    picture(
      150,
      175,
      `<path d="M0 0h150v175H0z" fill="#d6e8fb"/><path d="M0 146h150v29H0z" fill="#b9c7bd"/>
      <path d="M17 66h116v86H17z" fill="#fdf6e6"/><path d="M11 42h128v24H11z" fill="#0b6b46"/>
      <path d="M11 66h128v10a16 16 0 0 1-32 0 16 16 0 0 1-32 0 16 16 0 0 1-32 0 16 16 0 0 1-32 0z" fill="#ff8fa6"/>
      <path d="M26 100h54v34H26z" fill="#bfe3ff"/><path d="M90 100h34v52H90z" fill="#bfe3ff"/><path d="M107 100v52" stroke="#0b6b46" stroke-width="3"/>
      ${draw('tomato', [28, 112, 22])}${draw('leafy-green', [42, 110, 24])}${draw('tangerine', [57, 112, 22])}
      <svg x="54" y="24" width="42" height="42">${logo()}</svg>`,
    ),

  'payment-pix': () =>
    picture(
      32,
      32,
      '<path d="M16 2l14 14-14 14L2 16z" fill="#1f9a8a"/><path d="M16 8l8 8-8 8-8-8z" fill="#fff"/><path d="M16 12l4 4-4 4-4-4z" fill="#1f9a8a"/>',
    ),
  'payment-card': () => picture(32, 32, draw('credit-card', [0, 0, 32])),
  'payment-cash': () => picture(32, 32, draw('dollar-banknote', [0, 0, 32])),
  'payment-ticket': () => picture(32, 32, draw('ticket', [0, 0, 32])),
  'payment-bill': () =>
    picture(
      32,
      32,
      '<rect x="3" y="6" width="26" height="20" rx="3" fill="#e6ebe7"/>' +
        '<path d="M7 10v12M10.5 10v12M13 10v12M17 10v12M19.5 10v12M25 10v12" stroke="#17221c" stroke-width="1.6"/><path d="M22.5 10v12" stroke="#17221c" stroke-width="2.6"/>',
    ),
  'payment-machine': () =>
    picture(
      32,
      32,
      '<rect x="7" y="2" width="18" height="28" rx="4" fill="#2d3932"/><rect x="10" y="5" width="12" height="8" rx="1.5" fill="#9fe0b8"/>' +
        '<path d="M11.5 17h1M15.5 17h1M19.5 17h1M11.5 21h1M15.5 21h1M19.5 21h1" stroke="#fff" stroke-width="2" stroke-linecap="round"/>' +
        '<path d="M11.5 25.5h1" stroke="#ff8fa6" stroke-width="2" stroke-linecap="round"/><path d="M19.5 25.5h1" stroke="#9fe0b8" stroke-width="2" stroke-linecap="round"/>',
    ),

  /** Stands in for a picture that is missing. */
  placeholder: () =>
    picture(
      160,
      160,
      '<g fill="none" stroke="#a9b5ad" stroke-width="5" stroke-linejoin="round" stroke-linecap="round">' +
        '<path d="M40 56h80l8 78a8 8 0 0 1-8 9H40a8 8 0 0 1-8-9z"/><path d="M58 72V48a22 22 0 0 1 44 0v24"/><path d="M62 106q18 16 36 0"/></g>',
    ),
};
