import { format } from 'date-fns';

/** When a slot begins or ends, as customers read it: 08h30. */
export const hourOf = (moment?: number | null) => (moment ? format(moment, "HH'h'mm") : '');

/** 26/09 */
export const dateOf = (day: Date) => format(day, 'dd/MM');

/** sexta-feira */
export const weekdayOf = (day: Date) => day.toLocaleDateString('pt-BR', { weekday: 'long' });
