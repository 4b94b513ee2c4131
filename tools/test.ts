/**
 * Runs every check of the project and closes with one line that adds up what really ran.
 * Checks that need nothing of each other run side by side; each one's output is shown whole.
 */
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';

interface Count {
  passed: number;
  failed: number;
}

interface Check {
  name: string;
  command: string;
  /** Reads how many tests ran; a check without tests of its own counts as one. */
  count?: (output: string) => Count;
}

const REPORTS = 'test-results';

const readReport = <T>(file: string) => JSON.parse(readFileSync(`${REPORTS}/${file}`, 'utf8')) as T;

function countUnitTests(): Count {
  const { numPassedTests, numFailedTests } =
    readReport<Record<'numPassedTests' | 'numFailedTests', number>>('unit.json');
  return { passed: numPassedTests, failed: numFailedTests };
}

function countNodeTests(output: string): Count {
  const numberBehind = (word: string) =>
    Number(new RegExp(`^\\S ${word} (\\d+)`, 'm').exec(output)?.[1] ?? 0);
  return { passed: numberBehind('pass'), failed: numberBehind('fail') };
}

/** A file of browser tests, or a group within one. */
interface Suite {
  suites?: Suite[];
  specs: { file: string; line: number; title: string; tests: { status: string }[] }[];
}

interface BrowserReport {
  stats: Record<'expected' | 'flaky' | 'unexpected', number>;
  suites: Suite[];
}

/** Tests that failed at first and passed at the second try, which only CI gives them. */
const retried: string[] = [];

function countBrowserTests(): Count {
  const { stats, suites } = readReport<BrowserReport>('browser.json');
  retried.push(...suites.flatMap(retriedIn));
  return { passed: stats.expected + stats.flaky, failed: stats.unexpected };
}

function retriedIn({ suites = [], specs }: Suite): string[] {
  const flaky = specs.filter(({ tests }) => tests.some(({ status }) => status === 'flaky'));
  return [...flaky.map(({ file, line, title }) => `${file}:${line} ${title}`), ...suites.flatMap(retriedIn)];
}

const SIDE_BY_SIDE: Check[] = [
  { name: 'format', command: 'prettier --check .' },
  { name: 'lint', command: 'npm run lint' },
  { name: 'types', command: 'npm run types' },
  {
    name: 'tests of server and tools',
    command: 'npm run test:server',
    count: countNodeTests,
  },
  {
    name: 'unit tests',
    command: `npm run test:unit -- --reporters default --reporters json --output-file ${REPORTS}/unit.json`,
    count: countUnitTests,
  },
  { name: 'build', command: 'npm run build' },
  { name: 'build for browser tests', command: 'npm run pretest:browser' },
];

// Without scripts: `pretest:browser` has been run above, beside the other checks.
const BROWSER: Check = {
  name: 'browser tests',
  command: 'npm run test:browser --ignore-scripts',
  count: countBrowserTests,
};

function run(command: string): Promise<{ ok: boolean; output: string }> {
  return new Promise((resolve) => {
    const child = spawn(command, { shell: true, env: { ...process.env, FORCE_COLOR: '0' } });
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    child.on('close', (code) => resolve({ ok: code === 0, output }));
  });
}

async function check({ name, command, count }: Check): Promise<Count> {
  const { ok, output } = await run(command);
  console.log(`\n=== ${name}: ${ok ? 'ok' : 'FAILED'}\n${output.trim()}`);
  const ran = readCount(count, output);
  // A run that breaks before or beside its tests is a failure too.
  return ok ? ran : { passed: ran.passed, failed: Math.max(ran.failed, 1) };
}

function readCount(count: Check['count'], output: string): Count {
  if (!count) return { passed: 1, failed: 0 };
  try {
    return count(output);
  } catch {
    return { passed: 0, failed: 1 };
  }
}

rmSync(REPORTS, { recursive: true, force: true });
mkdirSync(REPORTS, { recursive: true });
const counts = await Promise.all(SIDE_BY_SIDE.map(check));
counts.push(await check(BROWSER));

if (retried.length) console.log(`\nPassed only at the second try:\n  ${retried.join('\n  ')}`);
const sum = (key: keyof Count) => counts.reduce((total, count) => total + count[key], 0);
console.log(`\n${sum('passed')} passed, ${sum('failed')} failed`);
process.exitCode = sum('failed') ? 1 : 0;
