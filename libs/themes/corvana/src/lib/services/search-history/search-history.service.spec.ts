import { TestBed } from '@angular/core/testing';
import { CorvanaSearchService } from './search-history.service';

describe('CorvanaSearchService', () => {
  const stored = () => localStorage.getItem('historySearch');
  const search = (...texts: string[]) => {
    const service = TestBed.inject(CorvanaSearchService);
    texts.forEach((text) => service.addSearchHistory(text));
    return service;
  };

  beforeEach(() => localStorage.clear());

  it.each([
    { searched: ['café', 'pão'], kept: ['pão', 'café'], when: 'they differ' },
    { searched: ['café', 'pão', 'café'], kept: ['café', 'pão'], when: 'one is repeated' },
    { searched: ['Pão', 'pão'], kept: ['pão', 'Pão'], when: 'they differ in a capital letter' },
    { searched: ['a', 'b', 'c', 'd', 'e'], kept: ['e', 'd', 'c', 'b'], when: 'there are more than four' },
  ])('keeps the latest searches when $when', ({ searched, kept }) => {
    expect(search(...searched).history).toEqual(kept);
    expect(stored()).toBe(kept.join('_;_'));
  });

  it('knows nothing of the former user once the phone is cleared', () => {
    const service = search('fraldas');
    localStorage.clear();
    expect(service.history).toEqual([]);
    service.addSearchHistory('café');
    expect(stored()).toBe('café');
  });
});
