import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const CARE: Shelf[] = [
  { category: '901', items: [
    { id: 901, name: 'Xampu Hidratação Lavê 350 ml', price: 18.9, sale: 14.9, weight: 0.38, look: 'bottle hibiscus #ffb1c1 #b8305a', tags: ['Shampoo'],
      text: 'Limpa de leve e deixa o cabelo solto.', facts: 'Tipo de cabelo: Todos' },
    { id: 902, name: 'Condicionador Hidratação Lavê 350 ml', price: 20.9, weight: 0.38, look: 'bottle hibiscus #ffd6de #b8305a',
      text: 'Desembaraça sem pesar.', facts: 'Tipo de cabelo: Todos' },
    { id: 903, name: 'Sabonete em Barra Lavê 85 g', price: 2.99, sale: 2.29, weight: 0.085, look: 'bar soap #e9d6f5 #6a4bc4', limit: 20,
      text: 'Espuma cremosa e perfume de lavanda.' },
    { id: 904, name: 'Sabonete Líquido para as Mãos Lavê 250 ml', price: 11.9, weight: 0.27, look: 'one lotion-bottle',
      text: 'Com glicerina, para lavar muitas vezes ao dia.' },
    { id: 905, name: 'Creme para Pentear Lavê 300 ml', price: 16.9, weight: 0.32, look: 'tub coconut #f5ead8 #a56953',
      text: 'Cachos definidos com óleo de coco.', facts: 'Tipo de cabelo: Cacheado e crespo' },
  ] },
  { category: '902', items: [
    { id: 911, name: 'Creme Dental Menta Lavê 90 g', price: 6.9, sale: 4.99, weight: 0.1, look: 'tube herb #d3f0ea #1f9a8a', limit: 12,
      text: 'Hálito fresco e proteção contra cáries.', facts: 'Flúor: 1.450 ppm' },
    { id: 912, name: 'Escova de Dentes Macia Lavê', price: 9.9, weight: 0.02, look: 'one toothbrush',
      text: 'Cabeça pequena, que alcança o dente do fundo.' },
    { id: 913, name: 'Enxaguante Bucal Lavê 500 ml', price: 21.9, club: 16.9, weight: 0.53, look: 'bottle droplet #9fe0d6 #1f7f9a',
      text: 'Sem álcool e sem ardência.' },
  ] },
  { category: '903', items: [
    { id: 921, name: 'Desodorante Roll-on Lavê 50 ml', price: 12.9, sale: 9.9, weight: 0.08, look: 'jar cherry-blossom #dff0fb #5aa0e0',
      text: 'Proteção por 48 horas, sem manchar a roupa.' },
    { id: 922, name: 'Aparelho de Barbear Lavê 2 unidades', price: 14.9, weight: 0.03, look: 'pair razor',
      text: 'Três lâminas e fita com aloe vera.' },
    { id: 923, name: 'Absorvente com Abas Lavê 16 unidades', price: 13.9, weight: 0.12, look: 'pack cherry-blossom #ffd9e6 #d85a8a',
      text: 'Fino, macio e seguro a noite toda.' },
    { id: 924, name: 'Protetor Solar FPS 50 Lavê 200 ml', price: 49.9, sale: 39.9, weight: 0.22, look: 'tube sun #fff0b8 #ff8a3d', notIn: ['3'],
      text: 'Toque seco e resistente à água.', facts: 'Fator de proteção: 50' },
    { id: 925, name: 'Curativos Adesivos Lavê 20 unidades', price: 7.9, weight: 0.02, look: 'box adhesive-bandage #ffe0cc #d8342c',
      text: 'Para o joelho ralado e o sapato novo.' },
  ] },
];
