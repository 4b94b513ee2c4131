import type { Seed } from '../../world.ts';
import { numbered } from './numbered.ts';

const AREAS = ['Comercial', 'Financeiro', 'Suporte técnico', 'Instalação', 'Manutenção de rede'];
const TOWNS = ['Americana', 'Amparo', 'Atibaia', 'Bragança Paulista', 'Campinas', 'Capivari', 'Cosmópolis']
  .concat(['Hortolândia', 'Indaiatuba', 'Itatiba', 'Itu', 'Jaguariúna', 'Jundiaí', 'Limeira', 'Louveira'])
  .concat(['Paulínia', 'Pedreira', 'Piracicaba', 'Salto', 'Sumaré', 'Valinhos', 'Vinhedo']);

/** Entries of a list, whose codes in the ERP are not their ids. */
const entries = (names: string[], text = 'name', more = {}) =>
  numbered(names.map((name, at) => ({ code: String(700 + at), [text]: name, ...more })));

export const ERP_SEED: Seed = {
  FilialViewSet: entries(['Matriz', 'Campinas']),
  // More than forms read at once.
  IssueDepartmentViewSet: entries(
    TOWNS.flatMap((town) => AREAS.map((area) => `${area} ${town}`)),
    'description',
    { integration: '1' },
  ),
};
