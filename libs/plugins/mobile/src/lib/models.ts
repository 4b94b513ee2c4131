import type { ModelClass } from '@qov/core/data';
import { OperadoraModel, RecargaModel, ValorDisponivelModel } from './data/models';

/** Phone credit that customers buy, for the back office. */
export const MOBILE_MODELS: Record<string, ModelClass> = {
  Operadora: OperadoraModel,
  Recarga: RecargaModel,
  ValorDisponivel: ValorDisponivelModel,
};
