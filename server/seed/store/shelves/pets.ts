import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const PETS: Shelf[] = [
  { category: '1301', items: [
    { id: 1301, name: 'Ração para Cães Adultos Fuça 10 kg', price: 129.9, sale: 109.9, weight: 10, look: 'sack dog-face #2f7fd1 #ffd54a', limit: 4, offerIn: ['1'],
      text: 'Frango, arroz e o que o pelo precisa para brilhar.', facts: 'Porte: Médio e grande; Proteína: 23%' },
    { id: 1302, name: 'Ração Úmida para Cães Fuça Carne 100 g', price: 3.99, weight: 0.1, look: 'bag dog #c4262e #7a1414',
      text: 'Pedaços ao molho, para misturar ou servir sozinha.' },
    { id: 1303, name: 'Petisco Ossinho Fuça 500 g', price: 24.9, weight: 0.5, look: 'bag bone #e8b46a #7a3b1e',
      text: 'Ocupa o cachorro e poupa o chinelo.' },
  ] },
  { category: '1302', items: [
    { id: 1311, name: 'Ração para Gatos Castrados Fuça 3 kg', price: 74.9, club: 64.9, weight: 3, look: 'sack cat-face #6a4bc4 #ffb1c1',
      text: 'Salmão e fibras, para manter a cintura.', facts: 'Proteína: 34%' },
    { id: 1312, name: 'Areia Sanitária Fuça 4 kg', price: 18.9, weight: 4, look: 'sack paw-prints #8fc9c0 #f3f0e6', limit: 6,
      text: 'Faz torrão firme e segura o cheiro.' },
    { id: 1313, name: 'Sachê para Gatos Fuça Peixe 85 g', price: 3.49, sale: 2.79, weight: 0.085, look: 'bag cat #3f8fd0 #16406f',
      text: 'Some do prato em um minuto.' },
  ] },
  { category: '1303', items: [
    { id: 1321, name: 'Alpiste para Pássaros Fuça 500 g', price: 9.9, weight: 0.5, look: 'bag bird #8cc152 #3b5a12',
      text: 'Grãos limpos e selecionados.' },
    { id: 1322, name: 'Ração para Peixes Fuça 50 g', price: 12.9, weight: 0.05, look: 'jar tropical-fish #7fc4f0 #2f5fb1', soldOut: ['1', '2', '3'],
      text: 'Flocos que boiam e não turvam a água.' },
  ] },
];
