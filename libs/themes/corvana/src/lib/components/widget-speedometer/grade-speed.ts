export type SpeedColor = 'success' | 'info' | 'warning' | 'danger';

export function gradeSpeed(megabits: number): SpeedColor {
  if (megabits > 10) return 'success';
  if (megabits > 5) return 'info';
  return megabits > 2 ? 'warning' : 'danger';
}
