import type { CanActivateFn } from '@angular/router';
import { DEMO_PASSWORD } from '../../server/seed/demo-password';

const TOKEN = 'auth_app_token';

/** Whoever opens the records by hand, signed in as nobody, works as the demo shop's superuser. */
export const asSuperuser: CanActivateFn = async () => {
  if (localStorage.getItem(TOKEN)) return true;
  const answer = await fetch('/api/token/', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ username_or_email: 'rita@example.org', password: DEMO_PASSWORD }),
  });
  const { data } = (await answer.json()) as { data: { token: string } };
  localStorage.setItem(TOKEN, data.token);
  // The app reads at its start who is signed in.
  location.reload();
  return false;
};
