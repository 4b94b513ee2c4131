import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import type { ProductModel } from '@qov/plugins/store';
import { FakeDialogs } from '../kit/fake-dialogs.testing';
import { ProductOpener } from './product-opener.service';

@Component({ template: '' })
class SomePage {}

const coffee = { id: '701', name: 'Café' } as ProductModel;

it.each([
  { method: 'open', to: '/home?order=name', opened: ['Café'], when: 'the customer has stayed' },
  { method: 'open', to: '/profile', opened: [], when: 'the customer has gone on' },
  { method: 'askForOptions', to: '/profile', opened: ['Café'], when: 'the customer has gone on' },
] as const)('$method opens $opened when $when before it came', async ({ method, to, opened }) => {
  const dialogs = new FakeDialogs();
  const routes = ['home', 'profile'].map((path) => ({ path, component: SomePage }));
  TestBed.configureTestingModule({ providers: [provideRouter(routes), dialogs.provider] });
  const router = TestBed.inject(Router);
  const opener = TestBed.inject(ProductOpener);
  opener.loadPage = async () => {
    await router.navigateByUrl(to);
    return SomePage;
  };
  await router.navigateByUrl('/home');
  await opener[method](coffee);
  expect(dialogs.said).toEqual(opened);
});
