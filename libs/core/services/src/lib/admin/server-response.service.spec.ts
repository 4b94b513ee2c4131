/*
 * Hands ServerResponse a plain object as the response and reads back what was written.
 */
import { RESPONSE_INIT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ServerResponse } from './server-response.service';

it('writes to the response of a rendered page', () => {
  const response: ResponseInit = {};
  TestBed.configureTestingModule({ providers: [{ provide: RESPONSE_INIT, useValue: response }] });
  const page = TestBed.inject(ServerResponse);
  page.setNotFound('Page Not Found');
  // Without a message the earlier status text stays.
  page.setStatus(410);
  expect(response).toMatchObject({ status: 410, statusText: 'Page Not Found' });
  // The second 'b' is dropped, and the header is found in either case.
  for (const value of ['a', 'b', 'b', 'c']) page.appendHeader('Vary', value);
  expect(page.getHeader('vary')).toBe('a,b,c');
});
