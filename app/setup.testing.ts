import { vi } from 'vitest';

// Files of tests share a window: what one leaves there, such as a sign-in, must not reach the next.
localStorage.clear();
sessionStorage.clear();
vi.unstubAllGlobals();
