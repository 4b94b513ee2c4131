import { draw } from './drawings.ts';
import { lettered } from './text.ts';

/** The drawing of a pack: its two colours, the brand in one word and a drawing of what is inside. */
export interface Look {
  main: string;
  accent: string;
  word: string;
  food: string;
}

const INK = '#17221c';
const STEEL = '#cfd6d1';
/** Labels are cream: white ones would look like holes on the app's white cards. */
const PAPER = '#fbf3df';

const shade = (left: number, right: number, y = 150) =>
  `<ellipse cx="${(left + right) / 2}" cy="${y}" rx="${(right - left) / 2}" ry="4" fill="${INK}" opacity=".1"/>`;

/** The brand on its label, centred and never wider than the label's `room`. */
const word = (text: string, x: number, y: number, size: number, fill: string, room: number) =>
  lettered(text, { x, y, size, fill, room });

/** Draws each kind of pack, 160 units wide and high. */
export const PACKS: Record<string, (look: Look) => string> = {
  one: ({ food }) => shade(36, 124, 146) + draw(food, [20, 20, 120]),

  pair: ({ food }) => shade(24, 136, 142) + draw(food, [6, 22, 92, -12], [60, 46, 92, 12]),

  pile: ({ food }) => shade(20, 140, 142) + draw(food, [34, 14, 92], [6, 44, 92, -12], [62, 44, 92, 12]),

  bag: ({ main, accent, word: brand, food }) =>
    `${shade(34, 126)}<path d="M38 14h84l-3 10c6 30 6 88 2 124H39c-4-36-4-94 2-124z" fill="${main}"/>
    <path d="M38 14h84l-3 10H41z" fill="${accent}" opacity=".35"/>
    <path d="M41 24c-6 30-6 88-2 124h10c-4-36-4-94 2-124z" fill="#fff" opacity=".18"/>
    <rect x="46" y="34" width="68" height="24" rx="12" fill="${accent}"/>${word(brand, 80, 51.5, 15, '#fff', 54)}
    <circle cx="80" cy="100" r="33" fill="#fff" opacity=".92"/>${draw(food, [54, 74, 52])}`,

  /** Crisps, biscuits and bread: full of air, pressed shut above and below. */
  pillow: ({ main, accent, word: brand, food }) =>
    `${shade(26, 134)}<path d="M32 16h96l-3 8c5 36 5 80 0 116l3 8H32l3-8c-5-36-5-80 0-116z" fill="${main}"/>
    <path d="M32 16h96l-3 8H35zM35 140h90l3 8H32z" fill="${accent}" opacity=".5"/>
    <path d="M40 30c-3 34-3 70 0 104h9c-3-34-3-70 0-104z" fill="#fff" opacity=".3"/>
    <path d="M33 96c30-22 62 12 95-10 0 18-1 36-3 54H35c-2-15-2-30-2-44z" fill="${accent}"/>
    ${word(brand, 80, 53, 22, accent, 72)}${draw(food, [48, 62, 64])}`,

  /** Charcoal, pet food, flour: thick paper, sewn shut. */
  sack: ({ main, accent, word: brand, food }) =>
    `${shade(28, 132)}<path d="M34 12h92v14l-3 4c4 40 4 80 1 118H36c-3-38-3-78 1-118l-3-4z" fill="${main}"/>
    <path d="M34 18h92" stroke="#fff" stroke-width="2" stroke-dasharray="5 4" opacity=".7"/>
    <path d="M37 30c-4 40-4 80-1 118h11c-3-38-3-78 1-118z" fill="#fff" opacity=".16"/>
    <rect x="37" y="42" width="86" height="30" fill="${accent}"/>${word(brand, 80, 64, 20, main, 72)}
    ${draw(food, [48, 78, 64])}`,

  carton: ({ main, accent, word: brand, food }) =>
    `${shade(44, 118)}<path d="M50 40l10-20h40l10 20z" fill="${accent}"/>
    <rect x="58" y="10" width="44" height="12" rx="2" fill="${accent}"/>
    <rect x="50" y="40" width="60" height="109" fill="${main}"/>
    <path d="M50 110c20-14 40 10 60-4v43H50z" fill="${accent}"/>
    <path d="M50 40h60v109h-14V40z" fill="${INK}" opacity=".07"/>
    ${word(brand, 79, 60, 15, accent, 52)}${draw(food, [57, 65, 46])}`,

  bottle: ({ main, accent, word: brand, food }) =>
    `${shade(48, 112)}<rect x="68" y="8" width="24" height="18" rx="4" fill="${accent}"/>
    <path d="M70 26h20c0 14 20 18 20 42v74a8 8 0 0 1-8 8H58a8 8 0 0 1-8-8V68c0-24 20-28 20-42z" fill="${main}"/>
    <path d="M56 70c0-16 10-22 14-32-2 20-6 20-6 38v66h-4a6 6 0 0 1-4-6z" fill="#fff" opacity=".35"/>
    <rect x="50" y="74" width="60" height="54" fill="${PAPER}"/><rect x="50" y="74" width="60" height="18" fill="${accent}"/>
    ${word(brand, 80, 88, 13, '#fff', 52)}${draw(food, [64, 94, 32])}`,

  /** Beer. */
  longneck: ({ main, accent, word: brand, food }) =>
    `${shade(52, 108)}<rect x="69" y="6" width="22" height="10" rx="3" fill="${accent}"/>
    <path d="M71 15h18c0 26 3 34 10 44 5 7 7 13 7 22v61a8 8 0 0 1-8 8H62a8 8 0 0 1-8-8V81c0-9 2-15 7-22 7-10 10-18 10-44z" fill="${main}"/>
    <path d="M60 82c0-10 4-15 8-22-2 12-2 18-2 28v56h-2a4 4 0 0 1-4-4z" fill="#fff" opacity=".25"/>
    <rect x="72" y="26" width="16" height="14" fill="${accent}"/>
    <rect x="54" y="78" width="52" height="52" fill="${PAPER}"/><path d="M54 78h52v18H54z" fill="${accent}"/>
    ${word(brand, 80, 92, 13, '#fff', 46)}${draw(food, [65, 98, 30])}`,

  wine: ({ main, accent, word: brand, food }) =>
    `${shade(50, 110)}<path d="M71 6h18v38c0 12 19 14 19 34v64a8 8 0 0 1-8 8H60a8 8 0 0 1-8-8V78c0-20 19-22 19-34z" fill="${main}"/>
    <path d="M70 6h20v32H70z" fill="${accent}"/><path d="M58 80c0-10 6-14 10-18v82h-6a4 4 0 0 1-4-4z" fill="#fff" opacity=".18"/>
    <rect x="52" y="80" width="56" height="52" fill="${PAPER}"/><path d="M52 84h56M52 128h56" stroke="${accent}" stroke-width="2"/>
    ${word(brand, 80, 100, 13, accent, 46)}${draw(food, [67, 101, 26])}`,

  /** A drink. */
  can: ({ main, accent, word: brand, food }) =>
    `${shade(46, 114)}<path d="M50 26l6-10h48l6 10v112l-6 12H56l-6-12z" fill="${STEEL}"/>
    <rect x="50" y="28" width="60" height="108" fill="${main}"/><path d="M50 112c20-14 40 10 60-4v28H50z" fill="${accent}"/>
    <rect x="56" y="28" width="9" height="108" fill="#fff" opacity=".3"/>
    ${word(brand, 80, 53, 15, accent, 52)}${draw(food, [56, 62, 48])}`,

  /** Food in a tin. */
  tin: ({ main, accent, word: brand, food }) =>
    `${shade(32, 128, 144)}<path d="M34 42h92v92c0 8-20 12-46 12s-46-4-46-12z" fill="${STEEL}"/>
    <path d="M34 52c0 7 20 12 46 12s46-5 46-12v72c0 7-20 12-46 12s-46-5-46-12z" fill="${main}"/>
    <ellipse cx="80" cy="42" rx="46" ry="12" fill="#e6ebe7"/><ellipse cx="80" cy="42" rx="37" ry="8" fill="${STEEL}"/>
    <path d="M42 59l9 3v72l-9-3z" fill="#fff" opacity=".3"/>
    ${word(brand, 80, 84, 18, accent, 68)}${draw(food, [58, 87, 44])}`,

  jar: ({ main, accent, word: brand, food }) =>
    `${shade(38, 122)}<path d="M46 34h68c8 8 10 14 10 24v78a14 14 0 0 1-14 14H50a14 14 0 0 1-14-14V58c0-10 2-16 10-24z" fill="${main}"/>
    <rect x="42" y="12" width="76" height="24" rx="5" fill="${accent}"/><path d="M42 24h76" stroke="#fff" stroke-width="2" opacity=".35"/>
    <path d="M44 58c0-8 2-12 6-16h8c-4 6-6 10-6 18v76c0 4 1 6 2 8-6 0-10-4-10-10z" fill="#fff" opacity=".35"/>
    <rect x="36" y="66" width="88" height="62" fill="${PAPER}"/>${word(brand, 80, 84, 16, accent, 72)}${draw(food, [60, 86, 40])}`,

  box: ({ main, accent, word: brand, food }) =>
    `${shade(26, 136)}<path d="M30 22h88v126H30z" fill="${main}"/><path d="M118 22l14 8v110l-14 8z" fill="${accent}"/>
    <path d="M30 100c30-20 58 14 88-8v56H30z" fill="${accent}"/><path d="M30 22h88v9H30z" fill="#fff" opacity=".25"/>
    ${word(brand, 74, 57, 20, accent, 72)}${draw(food, [42, 66, 64])}`,

  /** Meat, fish and cheese on foam under film. */
  tray: ({ main, word: brand, food }) =>
    `${shade(12, 148, 140)}<rect x="10" y="34" width="140" height="104" rx="16" fill="${main}"/>
    <rect x="18" y="42" width="124" height="88" rx="10" fill="${INK}" opacity=".16"/>
    ${draw(food, [26, 42, 68, -14], [70, 58, 66, 10])}
    <path d="M10 50a16 16 0 0 1 16-16h30L10 98z" fill="#fff" opacity=".2"/>
    <rect x="88" y="42" width="50" height="24" rx="4" fill="#fff"/>${word(brand, 113, 58.5, 12, INK, 42)}`,

  tub: ({ main, accent, word: brand, food }) =>
    `${shade(24, 136, 138)}<path d="M24 58h112l-10 74a8 8 0 0 1-8 7H42a8 8 0 0 1-8-7z" fill="${main}"/>
    <path d="M28 88c34-16 70 14 104-2l-6 46a8 8 0 0 1-8 7H42a8 8 0 0 1-8-7z" fill="${accent}" opacity=".35"/>
    <rect x="18" y="44" width="124" height="16" rx="8" fill="${accent}"/>
    ${word(brand, 80, 81, 17, INK, 80)}${draw(food, [56, 85, 48])}`,

  /** One portion of yoghurt or pudding. */
  cup: ({ main, accent, word: brand, food }) =>
    `${shade(40, 120)}<path d="M38 34h84l-9 108a9 9 0 0 1-9 8H56a9 9 0 0 1-9-8z" fill="${main}"/>
    <path d="M42 84c26-14 50 12 76-2l-5 60a9 9 0 0 1-9 8H56a9 9 0 0 1-9-8z" fill="${accent}" opacity=".4"/>
    <path d="M34 24h92l-3 12H37z" fill="${accent}"/>${word(brand, 80, 62, 18, INK, 66)}${draw(food, [51, 72, 58])}`,

  rolls: ({ main, word: brand, food }) =>
    `${shade(16, 144, 142)}${draw(food, [6, 20, 54], [53, 20, 54], [100, 20, 54], [6, 74, 54], [53, 74, 54], [100, 74, 54])}
    <rect x="6" y="14" width="148" height="128" rx="16" fill="#9fd0ff" opacity=".16"/>
    <rect x="6" y="58" width="148" height="40" fill="${main}"/>${word(brand, 80, 86, 24, '#fff', 100)}
    <path d="M6 30a16 16 0 0 1 16-16h36L6 92z" fill="#fff" opacity=".3"/>`,

  /** Toothpaste and creams, standing on the cap. */
  tube: ({ main, accent, word: brand, food }) =>
    `${shade(52, 108)}<path d="M46 10h68v12H46z" fill="${accent}"/><path d="M46 22h68l-10 100H56z" fill="${main}"/>
    <path d="M52 26h9l6 92h-8z" fill="#fff" opacity=".35"/><path d="M54 86c18-10 34 8 53-2l-3 38H56z" fill="${accent}"/>
    <path d="M60 122h40l-2 28H62z" fill="${accent}"/><path d="M60 122h40l-2 28H62z" fill="#fff" opacity=".45"/>
    ${word(brand, 80, 44, 16, accent, 52)}${draw(food, [61, 50, 38])}`,

  spray: ({ main, accent, word: brand, food }) =>
    `${shade(44, 116)}<path d="M56 10h44c8 0 14 6 14 14h-12v12H70V26H56z" fill="${accent}"/><path d="M62 26h8l-6 20h-8z" fill="${accent}" opacity=".7"/>
    <path d="M74 36h24v14H74z" fill="${STEEL}"/>
    <path d="M74 50h24c0 10 14 16 14 34v58a8 8 0 0 1-8 8H58a8 8 0 0 1-8-8V84c0-16 24-22 24-34z" fill="${main}"/>
    <path d="M56 86c0-10 8-14 14-20-3 10-6 14-6 22v56h-4a4 4 0 0 1-4-4z" fill="#fff" opacity=".35"/>
    <rect x="50" y="86" width="62" height="48" fill="${PAPER}"/><path d="M50 86h62v17H50z" fill="${accent}"/>
    ${word(brand, 81, 99.5, 13, '#fff', 54)}${draw(food, [67, 104, 28])}`,

  /** Two litres and more, with a handle. */
  jug: ({ main, accent, word: brand, food }) =>
    `${shade(32, 128)}<rect x="58" y="8" width="28" height="18" rx="4" fill="${accent}"/>
    <path d="M60 26h24c4 10 10 12 22 14 14 3 20 12 20 26v74a10 10 0 0 1-10 10H44a10 10 0 0 1-10-10V66c0-20 22-24 26-40z" fill="${main}"/>
    <path d="M96 54c12 0 16 5 16 14v20H98V68c0-6-2-8-6-9z" fill="#fff" opacity=".85"/>
    <path d="M40 70c0-14 12-18 20-28-4 14-12 18-12 30v72h-2a6 6 0 0 1-6-6z" fill="#fff" opacity=".3"/>
    <rect x="34" y="92" width="92" height="46" fill="${PAPER}"/><path d="M34 92h44v46H34z" fill="${accent}"/>
    ${word(brand, 56, 121, 15, '#fff', 38)}${draw(food, [83, 96, 38])}`,

  /** A wrapped bar: soap, chocolate, butter. */
  bar: ({ main, accent, word: brand, food }) =>
    `${shade(14, 146, 128)}<path d="M14 44l6-4h120l6 4v78l-6 6H20l-6-6z" fill="${main}"/>
    <path d="M14 44l6-4h8v88h-8l-6-6zM132 40h8l6 4v78l-6 6h-8z" fill="${accent}"/>
    <path d="M28 40h104v9H28z" fill="#fff" opacity=".28"/>
    ${word(brand, 61, 90, 19, accent, 56)}${draw(food, [91, 65, 36])}`,

  /** Oranges, onions, garlic. */
  net: ({ accent, word: brand, food }) =>
    `${shade(24, 136)}<pattern id="net" width="11" height="11" patternUnits="userSpaceOnUse" patternTransform="rotate(45)">
    <path d="M0 0h11M0 0v11" stroke="${accent}" stroke-width="2.4"/></pattern>
    ${draw(food, [50, 36, 58, -8], [16, 62, 62, -16], [82, 60, 62, 14], [48, 86, 62])}
    <path d="M72 30h16c26 24 58 56 54 92-2 20-30 28-62 28s-60-8-62-28c-4-36 28-68 54-92z" fill="url(#net)" opacity=".55"/>
    <rect x="44" y="10" width="72" height="24" rx="5" fill="${accent}"/>${word(brand, 80, 27.5, 15, '#fff', 58)}`,

  eggs: ({ main, accent, word: brand, food }) =>
    `${shade(10, 150, 136)}${draw(food, [5, 36, 52], [38, 36, 52], [71, 36, 52], [104, 36, 52])}
    <path d="M6 76c8 12 42 12 50 0 8 12 40 12 48 0 8 12 42 12 50 0l-8 52a8 8 0 0 1-8 7H22a8 8 0 0 1-8-7z" fill="${main}"/>
    <rect x="42" y="98" width="76" height="26" rx="13" fill="${accent}"/>${word(brand, 80, 116.5, 15, '#fff', 58)}`,

  /** Nappies and wipes: a soft pack with a carrying strap. */
  pack: ({ main, accent, word: brand, food }) =>
    `${shade(20, 140)}<path d="M58 24c0-14 44-14 44 0" fill="none" stroke="${accent}" stroke-width="7"/>
    <rect x="20" y="22" width="120" height="128" rx="18" fill="${main}"/>
    <path d="M20 104c40-24 80 16 120-8v36a18 18 0 0 1-18 18H38a18 18 0 0 1-18-18z" fill="${accent}"/>
    <path d="M28 40a10 10 0 0 1 10-10h6c-4 30-4 70 0 112h-6a10 10 0 0 1-10-10z" fill="#fff" opacity=".35"/>
    ${word(brand, 80, 56, 24, accent, 88)}${draw(food, [46, 64, 68])}`,
};
