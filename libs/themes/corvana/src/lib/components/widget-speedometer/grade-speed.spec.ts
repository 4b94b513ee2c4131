import { gradeSpeed } from './grade-speed';

it.each([
  [10.01, 'success'],
  [10, 'info'],
  [5, 'warning'],
  [2, 'danger'],
  [0, 'danger'],
])('a speed of %s megabits is shown as %s', (megabits, color) => expect(gradeSpeed(megabits)).toBe(color));
