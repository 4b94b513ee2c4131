import type { CanActivateFn } from '@angular/router';
import { DEMO_PASSWORD } from '../../server/seed/demo-password';

const TOKEN = 'auth_app_token';

/** Signs in the demo shop's superuser if nobody is signed in: developers and tests open record pages just by URL. */
export const asSuperuser: CanActivateFn = async () => {
  if (localStorage.getItem(TOKEN)) return true;
  const answer = await fetch('/api/token/', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ username_or_email: 'rita@example.org', password: DEMO_PASSWORD }),
  });
  const { data } = (await answer.json()) as { data: { token: string } };
  localStorage.setItem(TOKEN, data.token);
  // The app reads the token only when it starts.
  location.reload();
  return false;
};
