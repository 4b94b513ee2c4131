import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const BREAKFAST: Shelf[] = [
  { category: '701', facts: 'Conservação: Em pote fechado, longe da luz', items: [
    { id: 701, name: 'Café Torrado e Moído Tradicional Vô Nico 500 g', price: 24.9, club: 18.9, weight: 0.5, look: 'bag hot-beverage #6b1e2a #2b0b10', limit: 6,
      text: 'Grãos do sul de Minas, torra média e moagem para coador. Aroma de chocolate e final suave.',
      facts: 'Torra: Média; Moagem: Fina, para coador; Grão: Arábica e conilon; Intensidade: 7 de 10; Glúten: Não contém; Rende: 50 xícaras' },
    { id: 702, name: 'Café Torrado e Moído Extraforte Vô Nico 250 g', price: 12.9, weight: 0.25, look: 'box hot-beverage #3a1b14 #d9482b',
      text: 'Embalado a vácuo, para quem gosta de acordar de uma vez.', facts: 'Torra: Escura; Moagem: Fina, para coador; Intensidade: 10 de 10' },
    { id: 703, name: 'Café em Grãos Arábica Vô Nico 1 kg', price: 64.9, sale: 54.9, weight: 1, look: 'bag hot-beverage #1f4d3a #0c241a',
      text: 'Para moer na hora. Notas de caramelo e castanha.', facts: 'Torra: Média; Grão: 100% arábica; Altitude: 1.100 m' },
    { id: 704, name: 'Café Solúvel Granulado Vô Nico 100 g', price: 18.9, sale: 16.49, weight: 0.35, look: 'jar hot-beverage #8a3b1e #3a1b14',
      text: 'Dissolve na água quente ou no leite gelado.' },
    { id: 705, name: 'Café em Cápsulas Vô Nico 10 unidades', price: 21.9, weight: 0.06, look: 'box hot-beverage #f0c9a0 #6b1e2a', notIn: ['3'],
      text: 'Expresso cremoso com um toque só.' },
    { id: 706, name: 'Chá de Camomila Dona Lica 15 sachês', price: 5.9, weight: 0.015, look: 'box blossom #e6f3d0 #7d9a3c',
      text: 'Flores inteiras, para o fim do dia.' },
  ] },
  { category: '702', facts: 'Conservação: Em local seco, na embalagem fechada', items: [
    { id: 711, name: 'Achocolatado em Pó Jambo 400 g', price: 9.9, sale: 7.99, weight: 0.4, look: 'bag chocolate-bar #ffcf3f #7a3b1e',
      text: 'Dissolve até no leite gelado.' },
    { id: 712, name: 'Granola com Castanhas Tuim 800 g', price: 24.9, club: 19.9, weight: 0.8, look: 'bag bowl-with-spoon #e8b46a #7a4a16', tags: ['Integral'],
      text: 'Aveia, mel, castanha-do-pará e uva-passa, assados devagar.' },
    { id: 713, name: 'Cereal de Milho Tuim 300 g', price: 12.9, weight: 0.3, look: 'box ear-of-corn #ffe28a #2c8a4b',
      text: 'Flocos crocantes até a última colherada.' },
    { id: 714, name: 'Aveia em Flocos Dona Lica 500 g', price: 8.49, weight: 0.5, look: 'bag sheaf-of-rice #c9a46a #5a3d12', tags: ['Integral', 'Vegano'],
      text: 'Para o mingau, a fruta e o bolo.' },
  ] },
  { category: '703', facts: 'Conservação: Depois de aberto, em local fresco', items: [
    { id: 721, name: 'Mel Silvestre Sítio Claro 280 g', price: 22.9, weight: 0.45, look: 'jar honey-pot #f0a91e #7a4a16', tags: ['Artesanal'],
      text: 'De abelhas que moram perto da mata. Cristaliza, e é bom sinal.' },
    { id: 722, name: 'Geleia de Morango Jambo 320 g', price: 15.9, sale: 12.9, weight: 0.5, look: 'jar strawberry #d23a4a #7a1f0c',
      text: 'Mais fruta do que açúcar.' },
    { id: 723, name: 'Pasta de Amendoim Tuim 500 g', price: 21.9, weight: 0.52, look: 'jar peanuts #c98a4a #5a2d16', tags: ['Vegano', 'Zero açúcar'],
      text: 'Um ingrediente só: amendoim torrado.' },
    { id: 724, name: 'Goiabada Cascão Jambo 400 g', price: 13.9, weight: 0.4, look: 'bar guava #c4264f #ffd54a', tags: ['Artesanal'],
      text: 'Feita no tacho, com pedaços da casca. O queijo fica logo ali.' },
  ] },
];
