/*
 * Checks the requests that the service makes from the answers of Google and Facebook, with mocks
 * in place of the plugins and a clock that stands still. One table covers how each network states
 * the end of its token, and a second test covers answers without a token.
 */
import { TestBed } from '@angular/core/testing';
import { SocialPlugins } from './social-plugins.service';
import { SocialSignInService } from './social-sign-in.service';

const plugins = { google: vi.fn(), facebook: vi.fn() };
const connected = (expiresIn: number | string) => ({
  status: 'connected',
  authResponse: { accessToken: 'abc', expiresIn },
});

describe('the sign-in with a social network', () => {
  beforeEach(() => {
    // The expected times count from this moment: 60.9 seconds count as 60 and give 10:01:00, and a
    // Google answer without `expires` gives one hour, 11:00:00. The number 1777892400 is that same
    // 11:00:00 in seconds since 1970.
    vi.useFakeTimers({ now: new Date('2026-05-04T10:00:00Z') });
    TestBed.configureTestingModule({ providers: [{ provide: SocialPlugins, useValue: plugins }] });
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['google', { accessToken: 'abc', expires: 1777892400 }, '2026-05-04T11:00:00.000Z'],
    ['google', { accessToken: 'abc' }, '2026-05-04T11:00:00.000Z'],
    ['facebook', connected('60.9'), '2026-05-04T10:01:00.000Z'],
    ['facebook', connected('soon'), null],
  ] as const)('hands on what %s answers with %j', async (network, answer, expires_at) => {
    plugins[network].mockResolvedValue(answer);
    const request = await TestBed.inject(SocialSignInService)[network]();
    // Compares the JSON that the server gets, in which dates are texts.
    expect(JSON.parse(JSON.stringify(request))).toEqual({
      social: {
        url: `/api/social-network/social-account/sign_${network}_account/`,
        body: { data: { type: 'SocialAccount', attributes: { token: 'abc', expires_at } } },
      },
    });
  });

  // Both ways of backing out must resolve to `undefined` and not reject.
  it('asks for nothing when the customer backs out', async () => {
    plugins.google.mockResolvedValue({});
    plugins.facebook.mockResolvedValue({ status: 'unknown' });
    const service = TestBed.inject(SocialSignInService);
    expect([await service.google(), await service.facebook()]).toEqual([undefined, undefined]);
  });
});
