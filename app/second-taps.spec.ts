import { dropSecondTaps } from './second-taps';

afterEach(() => vi.restoreAllMocks());

it.each([
  { second: 'a tap', counts: false },
  { second: 'a tap elsewhere', clientY: 200, counts: true },
  { second: 'a tap after a look', after: 600, counts: true },
  { second: 'a tap where nothing has changed', change: 'ionChange', counts: true },
  { second: 'a tap on a question', change: 'ionAlertWillPresent', counts: false },
  { second: 'a tap on what "back" has brought', looked: 3000, counts: true },
  { second: 'a key', detail: 0, counts: true },
  { second: 'a slow click', pointerType: 'mouse', counts: true },
  { second: 'the other half of a double-click', pointerType: 'mouse', detail: 2, counts: false },
])('$second after the one that has brought a page counts: $counts', ({ counts, ...tap }) => {
  const { detail = 1, pointerType = 'touch', clientY = 110, ...rest } = tap;
  const { change = 'ionViewWillEnter', looked = 20, after = 100 } = rest;
  const now = vi.spyOn(performance, 'now');
  const app = document.createElement('div');
  const page = app.appendChild(document.createElement('main'));
  dropSecondTaps(app);
  const press = vi.fn();
  page.addEventListener('click', press);
  const click = (values: MouseEventInit) =>
    page.dispatchEvent(
      Object.assign(new MouseEvent('click', { bubbles: true, cancelable: true, ...values }), { pointerType }),
    );
  now.mockReturnValue(1000);
  click({ detail: 1, clientY: 100 });
  click({ detail: 0 });
  now.mockReturnValue(1000 + looked);
  if (looked > 20) app.dispatchEvent(new Event('popstate'));
  page.dispatchEvent(new CustomEvent(change));
  now.mockReturnValue(1000 + looked + after);
  click({ detail, clientY });
  expect(press).toHaveBeenCalledTimes(counts ? 3 : 2);
});
