import { Subject } from 'rxjs';
import { ReadAhead } from './read-ahead';

describe('ReadAhead', () => {
  let answers: Subject<string>[];
  let slots: ReadAhead<string>;
  let shown: string[];

  beforeEach(() => {
    answers = [];
    shown = [];
    slots = new ReadAhead(() => {
      const answer = new Subject<string>();
      answers.push(answer);
      return answer;
    });
  });

  const show = (key: string) => slots.get(key).subscribe((value) => shown.push(value));
  const answer = (at: number, value: string) => {
    answers[at]!.next(value);
    answers[at]!.complete();
  };

  it('shows what was begun, then how things are now', () => {
    slots.begin('delivery');
    answer(0, 'early');
    show('delivery');
    expect(shown).toEqual(['early']);
    answer(1, 'now');
    expect(shown).toEqual(['early', 'now']);
  });

  it('goes without what failed or was begun for something else', () => {
    slots.begin('delivery');
    answers[0]!.error('lost');
    show('delivery');
    answer(1, 'delivery');
    slots.begin('delivery');
    answer(2, 'delivery');
    show('pickup');
    answer(3, 'pickup');
    expect(shown).toEqual(['delivery', 'pickup']);
  });
});
