import type { Shelf } from '../shelf.ts';

// prettier-ignore
export const BUTCHER: Shelf[] = [
  { category: '201', facts: 'Conservação: Refrigerado de 0 a 4 °C', items: [
    { id: 201, name: 'Picanha Bovina Peça', price: 89.9, sale: 74.9, piece: 1.2, look: 'tray cut-of-meat #17221c', also: ['15'], choice: 'corte', limit: 6, tags: ['Carne'],
      text: 'Capa de gordura por igual e corte certo na terceira veia. A rainha do churrasco.', facts: 'Maturação: 14 dias' },
    { id: 202, name: 'Contrafilé Bovino em Bifes', price: 59.9, sale: 49.9, step: 0.25, look: 'tray cut-of-meat #17221c', choice: 'espessura', tags: ['Carne'],
      text: 'Bifes de um dedo, com a gordurinha que dá sabor na frigideira.' },
    { id: 203, name: 'Carne Moída de Patinho', price: 39.9, step: 0.25, look: 'tray minced-meat #17221c', limit: 5, tags: ['Carne'],
      text: 'Moída na hora, com pouca gordura. Para o molho, o hambúrguer e o escondidinho.' },
    { id: 204, name: 'Alcatra Bovina', price: 54.9, step: 0.3, look: 'tray meat-on-bone #17221c', choice: 'corte', tags: ['Carne'],
      text: 'Macia e magra, boa no bife, no espeto e no estrogonofe.' },
    { id: 205, name: 'Costela Bovina Janela', price: 29.9, club: 25.9, piece: 2.5, look: 'tray meat-on-bone #5a2d16', also: ['15'], tags: ['Carne'],
      text: 'Para assar devagar até soltar do osso.', facts: 'Tempo de forno: 4 horas a 160 °C' },
    { id: 206, name: 'Acém para Panela', price: 34.9, step: 0.5, look: 'tray cut-of-meat #5a2d16', choice: 'corte', soldOut: ['3'], tags: ['Carne'],
      text: 'Vinte minutos na pressão e desmancha no garfo.' },
    { id: 207, name: 'Maminha Bovina Peça', price: 57.9, piece: 1, look: 'tray meat-on-bone #17221c', also: ['15'], tags: ['Carne'],
      text: 'Suculenta e fácil de acertar: sal grosso, brasa média e paciência.' },
  ] },
  { category: '202', facts: 'Conservação: Refrigerado de 0 a 4 °C', items: [
    { id: 211, name: 'Filé de Peito de Frango Seu Juca 1 kg', price: 24.9, sale: 19.9, weight: 1, look: 'tray poultry-leg #e8b23a', limit: 8,
      text: 'Limpo, sem pele e sem osso, embalado em porções.' },
    { id: 212, name: 'Coxa e Sobrecoxa de Frango', price: 13.9, step: 0.5, look: 'tray poultry-leg #17221c',
      text: 'A parte mais suculenta do frango, para assar com batatas.' },
    { id: 213, name: 'Frango Inteiro Resfriado', price: 12.9, piece: 2.2, look: 'pair poultry-leg',
      text: 'Limpo e pronto para temperar. Rende um almoço de domingo.' },
    { id: 214, name: 'Asa de Frango Temperada Seu Juca', price: 21.9, step: 0.5, look: 'tray poultry-leg #c4262e', also: ['15'],
      text: 'Alho, limão e um toque de páprica. É só levar à brasa.' },
  ] },
  { category: '203', facts: 'Conservação: Refrigerado de 0 a 4 °C', items: [
    { id: 221, name: 'Linguiça Toscana Seu Juca 700 g', price: 21.9, club: 17.9, weight: 0.7, look: 'tray sausage #f0c9a0', also: ['15'],
      text: 'Carne suína, alho e pimenta, sem pressa no tempero.' },
    { id: 222, name: 'Bisteca Suína', price: 24.9, step: 0.3, look: 'tray meat-on-bone #e07a86',
      text: 'Com osso e uma tirinha de gordura, dourada na frigideira com alho.' },
    { id: 223, name: 'Lombo Suíno Peça', price: 32.9, piece: 1.3, look: 'tray cut-of-meat #e07a86', choice: 'corte',
      text: 'Magro e macio, pede abacaxi ou laranja no forno.' },
    { id: 224, name: 'Bacon em Cubos Seu Juca 250 g', price: 15.9, weight: 0.25, look: 'tray bacon #7a3b1e',
      text: 'Defumado na lenha, pronto para o feijão e para a farofa.' },
  ] },
  { category: '204', facts: 'Conservação: Refrigerado de 0 a 2 °C', items: [
    { id: 231, name: 'Filé de Tilápia Maré Rasa', price: 54.9, sale: 46.9, step: 0.25, look: 'tray pale-fish #2f7fd1', notIn: ['3'],
      text: 'Sem espinhas e de sabor suave, grelhado em seis minutos.' },
    { id: 232, name: 'Salmão em Postas Maré Rasa', price: 99.9, step: 0.25, look: 'tray pink-fish #2f5fb1', notIn: ['3'],
      text: 'Postas altas, com pele, para grelhar ou assar no papel.' },
    { id: 233, name: 'Camarão Limpo Maré Rasa 400 g', price: 49.9, weight: 0.4, look: 'tray fried-shrimp #2f7fd1',
      text: 'Descascado e sem veia. Vai direto para a moqueca.' },
  ] },
];
