/*
 * Turns short lists of texts into the records of the shop's content: pages, blocks and the footer
 * menu. Static pages get their ids from their place in the list and name their header, layout and
 * footer by the fixed block ids '1', '2' and '3'. The posts arrive as finished records with their
 * categories and pictures and are only added to the tables here.
 */
import type { Row, Seed } from '../world.ts';
import { CONTACT_FORM } from './forms.ts';
import { HOME } from './home.ts';
import { POST_CATEGORIES, POST_PAGES, POST_PICTURES } from './posts.ts';

/**
 * One fixed moment for the static pages, blocks, menu and menu items, so that these records are
 * the same at every start. Posts carry their own dates, which count back from the clock.
 */
const TIMESTAMPS = { created: '2025-03-02T12:00:00.000Z', updated: '2025-03-02T12:00:00.000Z' };

/**
 * `title` serves as the page's title and its search title, and `text` becomes only the search
 * description, so it isn't part of what the page shows. `content` is HTML with custom elements in
 * it. Links such as "/entregas" are a slash and the slug of another entry, so renaming a slug
 * means changing the links in these texts, in `LINKS` and, for 'privacidade' and 'regras', in the
 * store settings too. The contact page takes the id of its form from `CONTACT_FORM`, so the two
 * can't drift apart.
 */
const PAGES: { slug: string; title: string; text: string; content: string }[] = [
  {
    slug: 'home',
    title: 'Início',
    text: 'Seu supermercado no celular: ofertas do dia, entrega em casa e retirada na loja.',
    content: HOME,
  },
  {
    slug: 'home/receitas',
    title: 'Receitas e dicas',
    text: 'Receitas rápidas com os ingredientes prontos para o carrinho.',
    content:
      '<h1>Receitas e dicas</h1><qov-widget-post-loop button_text="Ver receita"></qov-widget-post-loop>',
  },
  {
    slug: 'sobre',
    title: 'Quem somos',
    text: 'Conheça o Goiaba Supermercados e nossas lojas.',
    content: `<h1>Quem somos</h1>
      <p>O Goiaba começou em 1987 como uma banca na feira do Jardim das Flores, em São Paulo. Hoje são três lojas,
      na capital, em Campinas e em Santos, e as frutas ainda chegam de madrugada, de produtores que conhecemos pelo nome.</p>
      <h2>Nossas lojas</h2><qov-warehouse></qov-warehouse>
      <p><cms-link link="/home/best-offers">Ver as ofertas de hoje</cms-link></p>`,
  },
  {
    slug: 'entregas',
    title: 'Entrega e retirada',
    text: 'Como funcionam a entrega em casa e a retirada na loja.',
    content: `<h1>Entrega e retirada</h1>
      <p>Escolha o dia e o horário ao fechar o pedido. Separamos tudo na loja mais perto de você, e os congelados
      saem por último, em caixa térmica.</p>
      <ul><li>Faltou um produto? Quem separa procura um parecido e combina com você.</li>
      <li>Itens por peso são cobrados pelo que a balança mostrar.</li>
      <li>A retirada é grátis: leve um documento e o número do pedido.</li></ul>`,
  },
  {
    slug: 'ajuda',
    title: 'Ajuda',
    text: 'Respostas para as dúvidas mais comuns sobre pedidos, entregas e pagamentos.',
    content: `<h1>Ajuda</h1>
      <h2>Onde está meu pedido?</h2>
      <p>Em "Perfil", toque em "Meus pedidos" e escolha o pedido: ali você vê cada etapa, da separação até a entrega.</p>
      <h2>Por que o total mudou?</h2>
      <p>Carnes, frutas e frios passam pela balança. Você paga o peso que foi separado, e não paga o que faltou.</p>
      <h2>Posso mudar ou cancelar?</h2>
      <p>Sim, até começar a separação: fale com a loja e tenha à mão o número do pedido.</p>
      <p><cms-link link="/entregas">Como funcionam a entrega e a retirada</cms-link></p>
      <h2>Fale com a gente</h2>
      <p><cms-link link="/fale-conosco">Enviar uma mensagem</cms-link></p><qov-warehouse></qov-warehouse>`,
  },
  {
    slug: 'fale-conosco',
    title: 'Fale com a gente',
    text: 'Conte o que aconteceu, peça um produto ou deixe um elogio.',
    content: `<h1>Fale com a gente</h1>
      <p>Algo deu errado com o seu pedido? Quer sugerir um produto? Conte para nós.</p>
      <qov-form id="${CONTACT_FORM}"></qov-form>`,
  },
  {
    slug: 'privacidade',
    title: 'Política de privacidade',
    text: 'O que guardamos, para que usamos e como pedir que seja apagado.',
    content: `<h1>Política de privacidade</h1>
      <p>Guardamos seu nome, CPF, contato e endereços para entregar suas compras e emitir a nota fiscal. Os dados do
      cartão vão direto para a operadora; nós ficamos só com os quatro últimos números.</p>
      <p>Você pode ver e corrigir tudo em "Perfil", ou pedir a exclusão da conta em qualquer loja.</p>`,
  },
  {
    slug: 'regras',
    title: 'Regras do aplicativo',
    text: 'Preços, ofertas, trocas e cancelamentos.',
    content: `<h1>Regras do aplicativo</h1>
      <p>Os preços valem para a loja escolhida e para o dia da compra. As ofertas duram enquanto houver estoque.</p>
      <p>O pedido pode ser cancelado sem custo até começar a separação. Depois da entrega, você tem sete dias para
      pedir troca ou devolução.</p>`,
  },
];

/**
 * The ids are what the pages refer to: '1' as header, '2' as layout, '3' as footer. Posts use '2'
 * as well, so that block can't be renumbered here alone. Header and layout hold nothing but an
 * HTML comment; only the footer brings text of its own.
 */
const BLOCKS: Row[] = [
  {
    id: '1',
    title: 'Cabeçalho',
    slug: 'cabecalho',
    block_class: 'header',
    content: '<!-- vazio -->',
  },
  {
    id: '2',
    title: 'Página simples',
    slug: 'pagina-simples',
    block_class: 'layout',
    content: '<!-- vazio -->',
  },
  {
    id: '3',
    title: 'Rodapé',
    slug: 'rodape',
    block_class: 'footer',
    content: '<p>Goiaba Supermercados, São Paulo, Campinas e Santos</p>',
  },
];

/**
 * The order here is the order in the menu, because the index becomes `position`. Each url is a
 * slash followed by the slug of a static page.
 */
const LINKS: [name: string, url: string][] = [
  ['Quem somos', '/sobre'],
  ['Entrega e retirada', '/entregas'],
  ['Receitas e dicas', '/home/receitas'],
];

/**
 * The static pages take the ids from '1' to '8' and the posts start at '101', so both fit into the
 * one `Page` table as long as there are no more than a hundred static pages. The menu items all
 * name the single menu '1' and have no parent, which makes the menu a flat list.
 */
export const PAGES_SEED: Seed = {
  Page: [
    ...PAGES.map(({ slug, title, text, content }, at) => ({
      id: String(at + 1),
      page_class: 'static',
      slug,
      title,
      content,
      is_searchable: true,
      seo_title: title,
      seo_description: text,
      header: '1',
      layout: '2',
      footer: '3',
      ...TIMESTAMPS,
    })),
    ...POST_PAGES,
  ],
  PageCategory: POST_CATEGORIES,
  Media: POST_PICTURES,
  Block: BLOCKS.map((block) => ({ ...block, ...TIMESTAMPS })),
  Menu: [{ id: '1', title: 'Rodapé', slug: 'rodape', wrapper_class: 'col-12', ...TIMESTAMPS }],
  MenuItem: LINKS.map(([name, url], at) => ({
    id: String(at + 1),
    name,
    url,
    target: '_self',
    position: at,
    parent: null,
    menu: '1',
    ...TIMESTAMPS,
  })),
};
