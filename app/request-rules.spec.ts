import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular/platform';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { AuthToken, TokenStorage } from '@qov/core/services';
import { REQUEST_RULES } from './request-rules';

const API = 'https://api.example';
const tokenUntil = (exp: number) => new AuthToken(`h.${btoa(JSON.stringify({ user_id: 7, exp }))}.s`);
const VALID = tokenUntil(4e9);

describe('the request rules', () => {
  let system: string;

  beforeEach(() => {
    localStorage.clear();
    system = 'ios';
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors(REQUEST_RULES)),
        provideHttpClientTesting(),
        { provide: ENVIRONMENT, useValue: { apiPath: API, apiPathAndroid: 'https://android.example' } },
        { provide: Platform, useValue: { is: (name: string) => name === system } },
      ],
    });
  });

  function send(url: string, headers: Record<string, string> = {}) {
    TestBed.inject(HttpClient).get(url, { headers }).subscribe();
    return TestBed.inject(HttpTestingController).expectOne(() => true).request;
  }

  it.each([
    ['api/user/validate_code', `${API}/api/user/validate_code/`],
    ['/api/core_init/', `${API}/api/core_init/`],
    ['api/store/product?page=2', `${API}/api/store/product/?page=2`],
    ['api/store/product?', `${API}/api/store/product/`],
    ['api/store/product?q=a?b', `${API}/api/store/product/?q=a?b`],
    ['api/media/photo.JPG', `${API}/api/media/photo.JPG`],
    ['api/media/x.abcdef', `${API}/api/media/x.abcdef/`],
    ['api/search?next=https://other.example', `${API}/api/search/?next=https://other.example`],
    ['//other.example/api', `${API}//other.example/api/`],
    ['https://other.example/speed?size=1', 'https://other.example/speed/?size=1'],
  ])('send "%s" to %s', (written, sent) => expect(send(written).url).toBe(sent));

  it('send Android to a host of its own where the build has one', () => {
    system = 'android';
    expect(send('api/core_init').url).toBe('https://android.example/api/core_init/');
  });

  it('say what the API expects to hear, and keep the type that a sender asks for', () => {
    localStorage.setItem('warehouse_id', '3');
    const { headers } = send('api/store/cart', { 'Cache-Control': 'max-age=60' });
    expect(Object.fromEntries(headers.keys().map((name) => [name, headers.get(name)]))).toEqual({
      Accept: 'application/vnd.api+json',
      'Accept-Language': navigator.language,
      'Cache-Control': 'no-cache, no-store, must-revalidate, post-check=0, pre-check=0',
      Pragma: 'no-cache',
      Expires: '0',
      'X-Warehouse': '3',
    });
    expect(send('api/label', { Accept: 'application/pdf' }).headers.get('Accept')).toBe('application/pdf');
  });

  it.each([
    { when: 'the token is valid', token: VALID, sent: `Bearer ${VALID.value}` },
    { when: 'the request has its own', token: VALID, own: 'Basic x', sent: `Bearer ${VALID.value}` },
    { when: 'the request is public', token: VALID, own: 'none', sent: null },
    { when: 'the token has expired', token: tokenUntil(1), sent: null },
    {
      when: 'the request has its own and nobody is signed in',
      token: new AuthToken(),
      own: 'Basic x',
      sent: 'Basic x',
    },
    { when: 'the request goes elsewhere', token: VALID, url: 'https://other.example/', sent: null },
    { when: 'the API is named in full', token: VALID, url: `${API}/api/x/`, sent: `Bearer ${VALID.value}` },
  ])('send the authorization $sent when $when', ({ token, own, url, sent }) => {
    localStorage.setItem('warehouse_id', '3');
    TestBed.inject(TokenStorage).set(token);
    const { headers } = send(url ?? 'api/x', own ? { Authorization: own } : {});
    expect(headers.get('Authorization')).toBe(sent);
    expect(headers.has('X-Warehouse')).toBe(!url?.includes('other'));
  });
});
