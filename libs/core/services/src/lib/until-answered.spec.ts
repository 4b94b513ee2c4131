import { signal } from '@angular/core';
import { defer, of, throwError } from 'rxjs';
import { askAgainNow, untilAnswered } from './until-answered';

it('repeats a failing request ever more rarely, says so from the third failure on, and asks again on demand', () => {
  vi.useFakeTimers();
  let isServerDown = true;
  let requests = 0;
  const answers: string[] = [];
  const isFailing = signal(false);
  const request = defer(() => {
    requests++;
    return isServerDown ? throwError(() => new Error('down')) : of('answer');
  });
  request.pipe(untilAnswered(() => true, isFailing)).subscribe((answer) => answers.push(answer));

  const seen = [0, 1000, 2000, 3999, 1].map((time) => {
    vi.advanceTimersByTime(time);
    return [requests, isFailing()];
  });
  expect(seen).toEqual([
    [1, false],
    [2, false],
    [3, true],
    [3, true],
    [4, true],
  ]);

  isServerDown = false;
  askAgainNow();
  expect([answers, requests, isFailing()]).toEqual([['answer'], 5, false]);
  vi.useRealTimers();
});
