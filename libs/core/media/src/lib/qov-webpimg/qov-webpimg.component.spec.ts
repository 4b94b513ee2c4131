/*
 * Checks which address the picture is loaded from and how often `load` fires. A replaced address
 * gives two events, one from `ngOnInit` and one from the image, and an unchanged address only the
 * image's.
 */
import { TestBed } from '@angular/core/testing';
import { PUBLIC_BUCKET_HOST, QovWebpimgComponent } from './qov-webpimg.component';

/**
 * Splits at the slashes into nine pieces, so what follows is the tenth, where the component looks
 * for the object's name.
 */
const STORAGE = 'https://storage.googleapis.com/download/storage/v1/b/shop/o';

it.each([
  {
    from: `${STORAGE}/fotos%2Fp%C3%A3o.webp?alt=media`,
    to: 'https://img.example/fotos%2Fp%C3%A3o.webp',
    loads: 2,
  },
  { from: `${STORAGE}/video.gif?alt=media`, to: `${STORAGE}/video.gif?alt=media`, loads: 1 },
  {
    from: 'https://storage.googleapis.com/shop/a.png',
    to: 'https://storage.googleapis.com/shop/a.png',
    loads: 1,
  },
  {
    from: 'https://other.example/1/2/3/4/5/6/a.png',
    to: 'https://other.example/1/2/3/4/5/6/a.png',
    loads: 1,
  },
  { from: undefined, to: undefined, loads: 0 },
])('shows $from from $to', async ({ from, to, loads }) => {
  TestBed.configureTestingModule({ providers: [{ provide: PUBLIC_BUCKET_HOST, useValue: 'img.example' }] });
  const fixture = TestBed.createComponent(QovWebpimgComponent);
  const seen: string[] = [];
  // Subscribes before the first change detection, or the event from `ngOnInit` would be missed.
  fixture.componentInstance.load.subscribe((text) => seen.push(text));
  fixture.componentRef.setInput('imageSrc', from);
  await fixture.whenStable();
  const image: HTMLImageElement | null = fixture.nativeElement.querySelector('img');
  image?.dispatchEvent(new Event('load'));
  expect([image?.src, seen]).toEqual([to, Array(loads).fill('loaded')]);
});
