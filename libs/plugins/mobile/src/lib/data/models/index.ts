export { OperadoraModel } from './Operadora.model';
export { RecargaModel } from './Recarga.model';
export { ValorDisponivelModel } from './ValorDisponivel.model';
