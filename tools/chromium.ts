import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from '@playwright/test';

/** Preferred, since tests need less processor time in a browser without a window. */
const HEADLESS = 'chromium-headless-shell';
const NAMES = [HEADLESS, 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function findOnPath(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return NAMES.flatMap((name) => folders.map((folder) => join(folder, name))).find((file) =>
    existsSync(file),
  );
}

/** The Chromium of this machine: the one named in CHROME_PATH, on the PATH, or Playwright's own. */
function findChromium(): string | undefined {
  const candidates = [process.env.CHROME_PATH, findOnPath(), chromium.executablePath()];
  return candidates.find((file) => file && existsSync(file));
}

const isRoot = () => process.getuid?.() === 0;

/** Finds a Chromium, and installs one where there is none. */
export function ensureChromium(): string {
  const found = findChromium();
  if (found) return found;
  if (isRoot() && existsSync('/etc/debian_version')) {
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit' });
    execFileSync('apt-get', ['install', '-y', '-qq', HEADLESS], { stdio: 'inherit' });
  } else {
    execFileSync('npx', ['playwright', 'install', 'chromium'], {
      stdio: 'inherit',
      shell: process.platform === 'win32',
    });
  }
  const installed = findChromium();
  if (!installed) throw new Error('No Chromium found. Install one, or name it in CHROME_PATH.');
  return installed;
}
