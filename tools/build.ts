/**
 * Builds the app like `ng build`, whose options it takes, and joins the many small files behind the home page into
 * one, which the browser fetches beside those of the start instead of after them.
 */
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { rolldown } from 'rolldown';
import { run } from './run.ts';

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
  bytes: number;
  imports: { path: string; kind: string }[];
}

const options = process.argv.slice(2);
// Without the last setting, Angular would join the files of the start.
run('ng', ['build', '--stats-json', ...options], { ...process.env, NG_BUILD_OPTIMIZE_CHUNKS: '0' });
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
  /** The file and those that it imports. */
  const withImports = (name: string, files = new Set<string>()) => {
    if (files.has(name) || !outputs[name]) return files;
    files.add(name);
    for (const { path, kind } of outputs[name].imports)
      if (kind === 'import-statement') withImports(path, files);
    return files;
  };
  const main = fileFrom('app/main.ts');
  const bySize = [...withImports(main)].sort((one, other) => outputs[other]!.bytes - outputs[one]!.bytes);
  // In three files in place of one, the start's code gets a larger share of the line.
  const large = bySize.slice(0, 2).map((name) => withImports(name));
  const first = new Set(HOME.flatMap((entryPoint) => [...withImports(fileFrom(entryPoint))]));

  const bundle = await rolldown({
    input: join(folder, main),
    preserveEntrySignatures: 'allow-extension',
  });
  const { output } = await bundle.generate({
    minify: true,
    codeSplitting: {
      groups: [
        ...large.map((files, at) => ({
          name: `start-${at + 1}`,
          test: (id: string) => files.has(basename(id)),
        })),
        { name: 'main', tags: ['$initial'] },
        { name: 'home', test: (id) => first.has(basename(id)) },
      ],
    },
    entryFileNames: 'main-[hash].js',
    postBanner: ({ name }) => (/^(start|main|home)\b/.test(name) ? COMPILE_EARLY : ''),
    chunkFileNames: ({ name }) => `${name.replace(/-[\w-]{8}$/, '')}-[hash].js`,
  });
  await bundle.close();

  for (const name of scripts) rmSync(join(folder, name));
  rmSync(stats);
  const chunks = output.filter((file) => file.type === 'chunk');
  for (const { fileName, code } of chunks) writeFileSync(join(folder, fileName), code);
  const chunkOf = (name: string) => chunks.find(({ fileName }) => fileName.startsWith(name))!;
  const [start, home] = [chunkOf('main-'), chunkOf('home-')];
  // All files share the line. The home page's is asked for once a part of the start's has arrived, so that the rest of
  // the start comes first, and the app starts while the home page's is on its way.
  const next = ` onload="document.querySelector('link[href^=home-]').rel=this.rel"`;
  const preloads = [...new Set([...start.imports, ...home.imports])]
    .filter((name) => name !== start.fileName)
    .map((name) => `<link rel="modulepreload" href="${name}"${name.startsWith('start-2-') ? next : ''}>`);
  const page = join(folder, 'index.html');
  writeFileSync(
    page,
    readFileSync(page, 'utf8')
      .replaceAll(/<link rel="modulepreload".*?>/g, '')
      .replace(main, start.fileName)
      .replace('</head>', `<link href="${home.fileName}">${preloads.join('')}</head>`),
  );
}
