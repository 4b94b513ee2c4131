/**
 * Builds the app like `ng build`, whose options it takes, and joins the many small files behind the home page into
 * one, which the browser fetches beside the main file instead of after it.
 */
import { execFileSync } from 'node:child_process';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { rolldown } from 'rolldown';

/** The files of the first screen: the storefront, and the widgets that are most common on start pages. */
const HOME = [
  'index',
  'lib/components/widget-categories-slider/widget-categories-slider.component',
  'lib/components/widget-image-slider/widget-image-slider-a1.component',
  'lib/components/widget-image-slider/widget-image-slider-a2.component',
  'lib/components/widget-product-slides/widget-product-slides-a2.component',
  'lib/components/widget-products-vertical/widget-products-vertical.component',
].map((name) => `libs/themes/corvana/src/${name}.ts`);

/** Lets Chromium compile all functions of a file while it loads, in place of each one at its first call. */
const COMPILE_EARLY = '//# allFunctionsCalledOnLoad';

interface BuiltFile {
  entryPoint?: string;
  imports: { path: string; kind: string }[];
}

const options = process.argv.slice(2);
execFileSync('ng', ['build', '--stats-json', ...options], {
  stdio: 'inherit',
  shell: process.platform === 'win32',
});
await joinFiles(options.join().includes('testing') ? 'dist/test-app' : 'dist/app');

async function joinFiles(folder: string): Promise<void> {
  const stats = join(folder, 'browser-stats.json');
  const { outputs } = JSON.parse(readFileSync(stats, 'utf8')) as { outputs: Record<string, BuiltFile> };
  const scripts = Object.keys(outputs).filter((name) => name.endsWith('.js'));
  const fileFrom = (entryPoint: string) => {
    const file = scripts.find((name) => outputs[name]!.entryPoint === entryPoint);
    if (!file) throw new Error(`The build has no file of its own for ${entryPoint}.`);
    return file;
  };
  const main = fileFrom('app/main.ts');
  const home = new Set<string>();
  const follow = (name: string) => {
    if (name === main || home.has(name) || !outputs[name]) return;
    home.add(name);
    for (const { path, kind } of outputs[name].imports) if (kind === 'import-statement') follow(path);
  };
  for (const entryPoint of HOME) follow(fileFrom(entryPoint));

  const bundle = await rolldown({
    input: join(folder, main),
    preserveEntrySignatures: 'allow-extension',
  });
  const { output } = await bundle.generate({
    minify: true,
    codeSplitting: {
      groups: [
        { name: 'main', tags: ['$initial'] },
        { name: 'home', test: (id) => home.has(basename(id)) },
      ],
    },
    entryFileNames: 'main-[hash].js',
    postBanner: ({ name }) => (/^(main|home)\b/.test(name) ? COMPILE_EARLY : ''),
    chunkFileNames: ({ name }) => `${name.replace(/-[\w-]{8}$/, '')}-[hash].js`,
  });
  await bundle.close();

  for (const name of scripts) rmSync(join(folder, name));
  rmSync(stats);
  for (const file of output) if (file.type === 'chunk') writeFileSync(join(folder, file.fileName), file.code);
  const fileOf = (start: string) => output.find(({ fileName }) => fileName.startsWith(start))!.fileName;
  const page = join(folder, 'index.html');
  writeFileSync(
    page,
    readFileSync(page, 'utf8')
      .replace(main, fileOf('main-'))
      .replace('</head>', `<link rel="modulepreload" href="${fileOf('home-')}"></head>`),
  );
}
