import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const DRINKS: Shelf[] = [
  { category: '601', facts: 'Conservação: Em local fresco, ao abrigo do sol', items: [
    { id: 601, name: 'Água Mineral sem Gás Serra Miúda 1,5 L', price: 3.49, sale: 2.79, weight: 1.53, look: 'bottle droplet #bfe3ff #2f7fd1', also: ['15'], limit: 24,
      text: 'Nasce a 900 metros de altitude e é leve de beber.' },
    { id: 602, name: 'Água Mineral com Gás Serra Miúda 500 ml', price: 2.49, weight: 0.52, look: 'bottle lime #c9efd6 #1f7a3d',
      text: 'Bolhas finas, boa com gelo e limão.' },
    { id: 603, name: 'Água Mineral Serra Miúda Galão 5 L', price: 11.9, weight: 5.1, look: 'jug droplet #bfe3ff #2f5fb1',
      text: 'Para a casa, o escritório e a viagem.' },
  ] },
  { category: '602', facts: 'Conservação: Servir gelado', items: [
    { id: 611, name: 'Refrigerante de Cola Pipoco 2 L', price: 8.99, sale: 6.99, weight: 2.06, look: 'bottle cup-with-straw #4a1d16 #c4262e', also: ['15'], limit: 12,
      text: 'Gelado, com bastante gás, no meio da mesa.' },
    { id: 612, name: 'Refrigerante de Guaraná Pipoco 2 L', price: 7.99, weight: 2.06, look: 'bottle cherries #2c8a4b #1f4d2e', also: ['15'],
      text: 'Guaraná da Amazônia, docinho e refrescante.' },
    { id: 613, name: 'Refrigerante de Limão Zero Pipoco Lata 350 ml', price: 3.99, weight: 0.36, look: 'can lime #dff3e4 #1f7a3d', tags: ['Zero açúcar'],
      text: 'Azedinho, sem açúcar e sem culpa.' },
    { id: 614, name: 'Refrigerante de Laranja Pipoco Lata 350 ml', price: 3.99, sale: 2.99, weight: 0.36, look: 'can tangerine #ffe3c2 #e4572e',
      text: 'Com suco de laranja de verdade.' },
  ] },
  { category: '603', facts: 'Conservação: Depois de aberto, refrigerado por até 3 dias', items: [
    { id: 621, name: 'Suco de Uva Integral Tuim 1,5 L', price: 18.9, sale: 15.49, weight: 1.6, look: 'bottle grapes #6a2a6e #3a1140', also: ['7'], tags: ['Zero açúcar'],
      text: 'Só uva. Nada de água, nada de açúcar.', facts: 'Açúcares adicionados: 0 g' },
    { id: 622, name: 'Suco de Laranja Fresco Sítio Claro 900 ml', price: 14.9, club: 11.9, weight: 0.95, look: 'bottle tangerine #ffb347 #e4572e', also: ['7'],
      text: 'Espremido hoje, com os gominhos.' },
    { id: 623, name: 'Néctar de Pêssego Tuim 1 L', price: 7.49, weight: 1.05, look: 'carton peach #ffe6c9 #ff8a3d',
      text: 'Encorpado e perfumado, para o lanche da tarde.' },
    { id: 624, name: 'Suquinho de Maçã Tuim 200 ml', price: 2.99, weight: 0.21, look: 'one beverage-box',
      text: 'Do tamanho da lancheira.', also: ['14'] },
    { id: 625, name: 'Água de Coco Tuim 1 L', price: 12.9, sale: 9.9, weight: 1.02, look: 'carton coconut #e2f5e8 #1f9a6a',
      text: 'De coco verde, sem conservantes.' },
    { id: 626, name: 'Chá Mate com Limão Tuim 1,5 L', price: 7.9, weight: 1.55, look: 'bottle mate #c98a3a #3b5a12',
      text: 'Mate tostado e limão, gelado como na praia.' },
  ] },
  { category: '604', facts: 'Conservação: Em local fresco; Aviso: Venda proibida para menores de 18 anos', items: [
    { id: 631, name: 'Cerveja Pilsen Bicudo 600 ml', price: 8.49, sale: 6.99, weight: 1.05, look: 'longneck sheaf-of-rice #8a5418 #c4262e', also: ['15'], extras: [4], limit: 48,
      text: 'Leve, dourada e fácil de beber.', facts: 'Teor alcoólico: 4,6%' },
    { id: 632, name: 'Cerveja Pilsen Bicudo Lata 350 ml', price: 3.99, club: 3.29, weight: 0.36, look: 'can beer-mug #fff0c2 #c4262e', also: ['15'], limit: 48,
      text: 'A mesma de sempre, em lata que gela mais rápido.', facts: 'Teor alcoólico: 4,6%' },
    { id: 633, name: 'Cerveja IPA Bicudo Long Neck 355 ml', price: 11.9, weight: 0.58, look: 'longneck leafy-green #5a3212 #e08a1e', notIn: ['2'],
      text: 'Lúpulo com cheiro de maracujá e amargor firme.', facts: 'Teor alcoólico: 6,2%' },
    { id: 634, name: 'Cerveja sem Álcool Bicudo Lata 350 ml', price: 4.49, weight: 0.36, look: 'can beer-mug #dcebfa #2f5fb1', tags: ['Sem álcool'],
      text: 'Todo o sabor para quem vai dirigir.', facts: 'Teor alcoólico: 0,0%' },
  ] },
];
