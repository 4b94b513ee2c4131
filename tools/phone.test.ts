/*
 * Builds the Android and iPhone projects in a scratch folder and checks the text of the files that
 * come out. The setup below runs once and moves the process into that folder, so later paths are
 * relative to it. The tests share the two projects and depend on their order: the first two create
 * them, the later ones change what is there, and the last one spoils a file of the Android
 * project.
 */
import assert from 'node:assert/strict';
import { copyFileSync, globSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { test } from 'node:test';
import { adaptProject, copyApp, makeProject, type Phone } from './phone.ts';

// Inside this project, since the native projects refer to its plug-ins by relative paths.
const folder = 'dist/phone-projects';
// Leftovers of an earlier run would otherwise pass for freshly made files.
rmSync(folder, { recursive: true, force: true });
mkdirSync(`${folder}/dist/app`, { recursive: true });
// Must come before `chdir`, since the sources are named relative to the starting folder.
for (const file of ['capacitor.config.ts', 'package.json']) copyFileSync(file, `${folder}/${file}`);
process.chdir(folder);
process.env.CAP_TELEMETRY_DISABLED = '1';
writeFileSync('dist/app/index.html', '<head></head>');
copyApp('dist/app', 'dist/phone', 'https://api.loja.example');

const read = (file: string) => readFileSync(file, 'utf8');

function readAll(phone: Phone): Map<string, string> {
  // The pattern also matches folders, which cannot be read as files.
  const files = globSync(`${phone}/**`).filter((file) => statSync(file).isFile());
  // In latin1 each byte becomes one character, so pictures and other binary files compare exactly.
  // As UTF-8, different invalid bytes would turn into the same replacement character.
  return new Map(files.map((file) => [file, readFileSync(file, 'latin1')]));
}

/** Makes the project twice, and checks that the second run changes nothing. */
function makeTwice(phone: Phone): void {
  makeProject(phone);
  adaptProject(phone, '1.14.7-2', 'loja.example');
  // Taken between the two rounds. Comparing the maps finds changed contents as well as added or
  // missing files.
  const first = readAll(phone);
  makeProject(phone);
  adaptProject(phone, '1.14.7-2', 'loja.example');
  assert.deepEqual(readAll(phone), first);
}

test('the Android project holds what the shop needs, and a second run changes nothing', () => {
  makeTwice('android');
  // The code for 1.14.7-2 is made of 1, 14, 07 and 02: two digits for each part after the first.
  // The name leaves out the part after the hyphen.
  assert.match(read('android/app/build.gradle'), /versionCode 1140702\s+versionName "1\.14\.7"/);
  // The address given to `copyApp` in the setup has to arrive in the page inside the native
  // project.
  assert.match(read('android/app/src/main/assets/public/index.html'), /"https:\/\/api\.loja\.example"/);
  const plugins = read('android/app/src/main/assets/capacitor.plugins.json');
  assert.match(plugins, /@capacitor\/network/);
  // The scratch folder has no `firebase` folder at this point, so the plug-ins must be absent.
  assert.doesNotMatch(plugins, /firebase/);
  const manifest = read('android/app/src/main/AndroidManifest.xml');
  assert.match(manifest, /allowBackup="false"/);
  // `[^]*` also spans line breaks, so this checks the order of the two permissions too.
  assert.match(manifest, /ACCESS_COARSE_LOCATION[^]*ACCESS_FINE_LOCATION/);
  assert.match(manifest, /autoVerify="true"[^]*android:host="loja\.example"[^]*<\/activity>/);
});

test("the iPhone's project holds what the shop needs, and a second run changes nothing", () => {
  makeTwice('ios');
  const project = read('ios/App/App.xcodeproj/project.pbxproj');
  // Once for the debug build and once for the release build.
  assert.equal(project.match(/MARKETING_VERSION = 1\.14\.7;/g)?.length, 2);
  assert.equal(project.match(/CURRENT_PROJECT_VERSION = 1140702;/g)?.length, 2);
  assert.equal(project.match(/CODE_SIGN_ENTITLEMENTS = App\/App\.entitlements;/g)?.length, 2);
  // Two definitions, an entry in the folder, and one among the files to copy into the app.
  assert.equal(project.match(/PrivacyInfo\.xcprivacy( in Resources)? \*\/( = |,)/g)?.length, 4);
  assert.match(read('ios/App/App/PrivacyInfo.xcprivacy'), /FileTimestamp[^]*C617\.1/);
  assert.match(read('ios/App/App/App.entitlements'), /<string>applinks:loja\.example<\/string>/);
  assert.match(
    read('ios/App/App/Info.plist'),
    /<key>NSCameraUsageDescription<\/key>\s*<string>Para ler códigos de barras/,
  );
  assert.doesNotMatch(read('ios/App/CapApp-SPM/Package.swift'), /firebase/i);
});

test("the shop's Firebase files bring the plug-ins for crash reports and events along, and take them away", () => {
  // A missing file counts as false instead of throwing, which the check after the removal needs.
  const holds = (file: string, text: RegExp) => globSync(file).length > 0 && text.test(read(file));
  // A function, so that the files are read anew for both checks.
  const parts = () => [
    holds('android/app/google-services.json', /loja/),
    holds(
      'android/app/src/main/assets/capacitor.plugins.json',
      /firebase\/analytics[^]*firebase\/crashlytics/,
    ),
    holds('android/build.gradle', /google-services:[^]*firebase-crashlytics-gradle/),
    holds('android/app/build.gradle', /google-services'[^]*firebase\.crashlytics'/),
    holds('ios/App/App/GoogleService-Info.plist', /loja/),
    holds('ios/App/CapApp-SPM/Package.swift', /firebase\/analytics[^]*firebase\/crashlytics/),
    holds('ios/App/App.xcodeproj/project.pbxproj', /GoogleService-Info\.plist in Resources/),
  ];
  mkdirSync('firebase');
  for (const file of ['google-services.json', 'GoogleService-Info.plist'])
    writeFileSync(`firebase/${file}`, 'loja');
  for (const phone of ['android', 'ios'] as const) makeTwice(phone);
  // A set keeps one of each value, so it equals `[true]` only if all parts hold; a single false
  // would add a second member.
  assert.deepEqual(new Set(parts()), new Set([true]));
  rmSync('firebase', { recursive: true });
  // Run on the projects that still hold the Firebase parts, so this proves that they are removed
  // and not merely never added.
  for (const phone of ['android', 'ios'] as const) {
    makeProject(phone);
    adaptProject(phone);
  }
  assert.deepEqual(new Set(parts()), new Set([false]));
});

test('without a website no link opens the app', () => {
  // Works on the projects as the earlier tests left them, without `makeProject`.
  for (const phone of ['android', 'ios'] as const) adaptProject(phone, '1.14.7-2', '');
  assert.doesNotMatch(read('android/app/src/main/AndroidManifest.xml'), /autoVerify/);
  assert.doesNotMatch(read('ios/App/App/App.entitlements'), /applinks/);
});

test('a project that lacks a place for its settings is named', () => {
  // This overwrites the shared project's file, so a test that needs a whole Android project has to
  // come before it.
  writeFileSync('android/app/build.gradle', 'android {}');
  // The message must hold the path, so that whoever runs the tool learns which file does not fit.
  assert.throws(() => adaptProject('android'), /android\/app\/build\.gradle/);
});
