import { SecurityContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { SafePipe } from './safe.pipe';

const pipe = () => TestBed.runInInjectionContext(() => new SafePipe());

it.each([
  { address: '/media/arroz%20branco.jpg?v=2', style: 'url(/media/arroz%20branco.jpg?v=2)' },
  { address: '/media/foto (1).jpg', style: 'url(/media/foto%20%281%29.jpg)' },
  { address: '/a.jpg);color:red;x:url("b', style: 'url(/a.jpg%29;color:red;x:url%28%22b)' },
])('shows $address as a background', ({ address, style }) => {
  const trusted = pipe().transform(address, 'style');
  expect(TestBed.inject(DomSanitizer).sanitize(SecurityContext.STYLE, trusted)).toBe(style);
});

it('names a kind that it does not know', () => {
  expect(() => pipe().transform('', 'image')).toThrow('Invalid safe type specified: image');
});
