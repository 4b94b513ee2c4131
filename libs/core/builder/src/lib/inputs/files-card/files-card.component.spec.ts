/*
 * Drives the card grid through its rendered arrow buttons and checks what it tells its caller. A
 * shared `open` puts the component into the page, collects each emitted order and returns a `move`
 * that presses an arrow. Fake timers let the tests step up to and over the pause before an order
 * is emitted.
 */
import { TestBed } from '@angular/core/testing';
import { BuilderFormFilesCardComponent, type PlacedFile } from './files-card.component';

const fileOf = (id: string, position?: number | null) =>
  ({ id, position, absoluteUrl: '', fileName: id }) as PlacedFile;

describe('BuilderFormFilesCardComponent', () => {
  function open(files: PlacedFile[]) {
    const fixture = TestBed.createComponent(BuilderFormFilesCardComponent);
    fixture.componentRef.setInput('files', files);
    fixture.componentRef.setInput('showPosition', true);
    // Focus works only on elements that are in the document, and the first test checks
    // `document.activeElement`.
    document.body.append(fixture.nativeElement);
    fixture.autoDetectChanges();
    TestBed.tick();
    const told: string[][] = [];
    // Ids are copied at once, because the emitted array is the caller's own and a later move
    // reorders it in place.
    fixture.componentInstance.positionChange.subscribe((list) => told.push(list.map(({ id }) => id)));
    const move = (place: number, way: 'esquerda' | 'direita') => {
      const card = (fixture.nativeElement as HTMLElement).querySelectorAll('li')[place]!;
      const arrow = card.querySelector<HTMLElement>(`[aria-label$=${way}]`)!;
      arrow.focus();
      arrow.click();
      // Runs the after-render step in which the component gives the focus back to an arrow.
      TestBed.tick();
    };
    return { fixture, told, move };
  }

  beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
  afterEach(() => vi.useRealTimers());

  it('tells the order once the cards have come to rest, or are gone', () => {
    const { fixture, told, move } = open([fileOf('a', 0), fileOf('b', 1), fileOf('c', 2)]);
    const files = fixture.componentInstance.files();
    move(2, 'esquerda');
    vi.advanceTimersByTime(399);
    // The second move restarts the pause, so 399 + 399 ms emit nothing and one more millisecond
    // emits once. The card goes from place 2 to 1 to 0.
    move(1, 'esquerda');
    // The first card has no arrow to the left, so its other arrow takes the focus.
    expect(document.activeElement!.getAttribute('aria-label')).toBe('Mover para a direita');
    vi.advanceTimersByTime(399);
    expect(told).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(told).toEqual([['c', 'a', 'b']]);
    expect(files.map(({ position }) => position)).toEqual([0, 1, 2]);
    move(0, 'direita');
    fixture.destroy();
    // Only one more order may arrive: destroying the component emits the waiting one and clears
    // its timer.
    vi.advanceTimersByTime(1000);
    expect(told.slice(1)).toEqual([['a', 'c', 'b']]);
  });

  it('names a file of which the server has only a part, and offers no link to it', () => {
    const { fixture } = open([{ ...fileOf(''), file: 'a.png' } as PlacedFile]);
    fixture.componentRef.setInput('showDetails', true);
    TestBed.tick();
    const card = fixture.nativeElement as HTMLElement;
    expect(card.textContent).toMatch(/a\.png\s*Envio incompleto/);
    expect(card.querySelector('[title^=Copiar]')).toBeNull();
  });

  it('gives no place to a file that has none', () => {
    const files = [fileOf('a', 0), fileOf('b'), fileOf('c', null)];
    // Only numeric positions are rewritten: `a` lands at place 1 and gets 1, while undefined and
    // null stay.
    open(files).move(0, 'direita');
    expect(files.map(({ id, position }) => [id, position])).toEqual([
      ['b', undefined],
      ['a', 1],
      ['c', null],
    ]);
  });
});
