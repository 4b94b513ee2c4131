export interface Place {
  street?: string;
  district?: string;
  city: string;
  state: string;
  latitude: number;
  longitude: number;
}

/** Towns with the range of their postal codes, by the first five digits. */
const TOWNS: [
  first: string,
  last: string,
  city: string,
  state: string,
  latitude: number,
  longitude: number,
][] = [
  ['01000', '05999', 'São Paulo', 'SP', -23.5505, -46.6333],
  ['06000', '06299', 'Osasco', 'SP', -23.5329, -46.7917],
  ['07000', '07399', 'Guarulhos', 'SP', -23.4543, -46.5337],
  ['08000', '08499', 'São Paulo', 'SP', -23.5428, -46.4725],
  ['09000', '09299', 'Santo André', 'SP', -23.6639, -46.5383],
  ['09600', '09899', 'São Bernardo do Campo', 'SP', -23.6914, -46.5646],
  ['11000', '11099', 'Santos', 'SP', -23.9608, -46.3336],
  ['12200', '12249', 'São José dos Campos', 'SP', -23.1791, -45.8872],
  ['13000', '13139', 'Campinas', 'SP', -22.9056, -47.0608],
  ['13200', '13219', 'Jundiaí', 'SP', -23.1857, -46.8978],
  ['13400', '13439', 'Piracicaba', 'SP', -22.7253, -47.6492],
  ['14000', '14114', 'Ribeirão Preto', 'SP', -21.1775, -47.8103],
  ['18000', '18109', 'Sorocaba', 'SP', -23.5015, -47.4526],
  ['20000', '23799', 'Rio de Janeiro', 'RJ', -22.9068, -43.1729],
  ['24000', '24399', 'Niterói', 'RJ', -22.8832, -43.1034],
  ['29000', '29099', 'Vitória', 'ES', -20.3155, -40.3128],
  ['30000', '31999', 'Belo Horizonte', 'MG', -19.9167, -43.9345],
  ['40000', '41999', 'Salvador', 'BA', -12.9777, -38.5016],
  ['50000', '52999', 'Recife', 'PE', -8.0476, -34.877],
  ['60000', '61599', 'Fortaleza', 'CE', -3.7319, -38.5267],
  ['66000', '66999', 'Belém', 'PA', -1.4558, -48.4902],
  ['69000', '69099', 'Manaus', 'AM', -3.119, -60.0217],
  ['70000', '72799', 'Brasília', 'DF', -15.7939, -47.8828],
  ['74000', '74899', 'Goiânia', 'GO', -16.6869, -49.2648],
  ['80000', '82999', 'Curitiba', 'PR', -25.4284, -49.2733],
  ['88000', '88099', 'Florianópolis', 'SC', -27.5954, -48.548],
  ['90000', '91999', 'Porto Alegre', 'RS', -30.0346, -51.2177],
];

/** Streets of the demo's stores and customers, by postal code. Without coordinates, a street gets its town's. */
const STREETS: Record<string, [street: string, district: string, latitude?: number, longitude?: number]> = {
  '01001000': ['Praça da Sé', 'Sé'],
  '01310100': ['Avenida Paulista', 'Bela Vista'],
  '04010100': ['Rua Domingos de Morais', 'Vila Mariana', -23.5893, -46.6345],
  '04038010': ['Alameda dos Manacás', 'Mirandópolis', -23.6079, -46.6479],
  '04048060': ['Rua das Camélias', 'Jardim das Flores', -23.6027, -46.6398],
  '04101200': ['Rua dos Jacarandás', 'Vila Mariana', -23.5921, -46.6312],
  '04119070': ['Rua do Ipê-Amarelo', 'Chácara Klabin', -23.5958, -46.6247],
  '04304030': ['Rua das Magnólias', 'Jabaquara', -23.6331, -46.6402],
  '04310010': ['Avenida dos Girassóis', 'Jabaquara', -23.6386, -46.6457],
  '11060002': ['Avenida Ana Costa', 'Gonzaga'],
  '11060450': ['Rua do Farol', 'Gonzaga'],
  '13010050': ['Rua Conceição', 'Centro'],
  '13025001': ['Rua Coronel Quirino', 'Cambuí'],
  '13035420': ['Avenida dos Ferroviários', 'Vila Industrial'],
  '22021001': ['Avenida Atlântica', 'Copacabana'],
};

/** The place of a postal code of eight digits: with its street if that is known, else only the town. */
export function placeOf(postalCode: string): Place | undefined {
  const prefix = postalCode.slice(0, 5);
  const town = TOWNS.find(([first, last]) => first <= prefix && prefix <= last);
  if (!town) return undefined;
  const [, , city, state, ...middle] = town;
  const [street, district, latitude = middle[0], longitude = middle[1]] = STREETS[postalCode] ?? [];
  return { street, district, city, state, latitude, longitude };
}
