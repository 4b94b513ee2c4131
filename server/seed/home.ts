/** The home page: plain HTML with elements of the app (`qov-…`), as staff write it in the CMS. */
export const HOME = `
<qov-widget-image-slider-a1 autoplay="true" duration="5000" jsondata='${slides([
  { src: '/media/banner-1.svg', alt: 'Frutas e verduras com até 30% de desconto', href: '/home/category/1' },
  {
    src: '/media/banner-2.svg',
    alt: 'Café da manhã com preço de clube',
    href: '/home/catalog?p=exclusive_promotion',
  },
  {
    src: '/media/banner-3.svg',
    alt: 'Churrasco completo em uma só entrega',
    links: [
      { title: 'Carnes', href: '/home/category/2', target: 'app' },
      { title: 'Carvão e acompanhamentos', href: '/home/category/15', target: 'app' },
      { title: 'Quanto comprar?', href: '/cdash/barbecue', target: 'app' },
    ],
  },
])}'></qov-widget-image-slider-a1>

<qov-widget-categories-slider pager="false"></qov-widget-categories-slider>

<qov-widget-product-slides-a2 category_id="7" title="Para o café da manhã"
  subtitle="Pão quentinho, leite e café"></qov-widget-product-slides-a2>

<h2>Ofertas da loja</h2>
<qov-widget-products-vertical promotion="promotion"></qov-widget-products-vertical>

<qov-widget-product-slides-a2 category_id="103" title="Direto da feira"
  subtitle="Verduras e temperos colhidos de madrugada"></qov-widget-product-slides-a2>

<qov-widget-product-slides-a2 category_id="302" title="Saiu do forno"
  subtitle="Bolos e doces feitos na loja"></qov-widget-product-slides-a2>

<h2>Receitas da semana</h2>
<qov-widget-image-slider-a2 jsondata='${slides([
  { src: '/media/recipe-tile-1.svg', title: 'Salada de manga com hortelã', url: '/salada-de-manga' },
  { src: '/media/recipe-tile-2.svg', title: 'Churrasco sem susto', url: '/churrasco-sem-susto' },
  {
    src: '/media/recipe-tile-3.svg',
    title: 'Café da manhã em dez minutos',
    url: '/cafe-da-manha-em-dez-minutos',
  },
  { src: '/media/category-1.svg', title: 'Todas as receitas', url: '/home/receitas', circle: true },
])}'></qov-widget-image-slider-a2>

<h2>Preços do clube</h2>
<qov-widget-products-vertical promotion="exclusive_promotion"></qov-widget-products-vertical>

<qov-widget-product-slides-a2 category_id="603" title="Bem gelado"
  subtitle="Sucos, chás e água de coco"></qov-widget-product-slides-a2>

<h2>Conte com a gente</h2>
<qov-widget-image-slider-a2 jsondata='${slides([
  { src: '/media/contact.svg', title: 'Fale com a gente', url: '/fale-conosco' },
  { src: '/media/delivery.svg', title: 'Entrega e retirada', url: '/entregas' },
  { src: '/media/store.svg', title: 'Quem somos', url: '/sobre' },
])}'></qov-widget-image-slider-a2>
`;

/** A list for the attribute `jsondata`, whose value stands between single quotes. */
function slides(list: object[]): string {
  // JSON puts its strings between double quotes, which may stand inside a single-quoted attribute,
  // but an apostrophe in a title would end the attribute early. So "Pão d'água" is written as "Pão
  // d&#39;água", and the HTML parser turns it back before an element reads the attribute, which
  // leaves valid JSON. It takes `replaceAll`, since `replace` with a string changes just the first
  // match. This has to stay a function declaration: HOME calls it while the module loads, before
  // this point is reached, and a `const` arrow function down here would throw.
  return JSON.stringify({ slides: list }).replaceAll("'", '&#39;');
}
