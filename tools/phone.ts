/**
 * Builds the app, makes or updates its project for Android Studio or Xcode and opens it there. This script
 * writes everything that the shop needs in the project, so that its folder can be deleted and made anew.
 */
import { cpSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import config, { firebaseFiles, websiteHost } from '../capacitor.config.ts';
import packageFile from '../package.json' with { type: 'json' };
import { run } from './run.ts';

export type Phone = 'android' | 'ios';

/** A place in a file, and the text that replaces it. */
type Change = [place: RegExp, text: string | ((found: string, group?: string) => string)];

const ANDROID = 'android/app';
const IOS = 'ios/App';

/** iOS shows these texts when the app asks for a permission, and terminates an app without them. */
const QUESTIONS = {
  NSCameraUsageDescription: 'Para ler códigos de barras e fotografar entregas.',
  NSPhotoLibraryUsageDescription: 'Para enviar fotos que estão neste aparelho.',
  NSPhotoLibraryAddUsageDescription: 'Para guardar neste aparelho as fotos que você tirar.',
  NSLocationWhenInUseUsageDescription: 'Para encontrar a loja mais próxima e traçar rotas de entrega.',
  NSLocationAlwaysAndWhenInUseUsageDescription:
    'Para encontrar a loja mais próxima e traçar rotas de entrega.',
  NSUserTrackingUsageDescription: 'Para mostrar ofertas que combinam com você.',
};

const plist = (entries: string) => `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
${entries}</dict>
</plist>
`;

/** The App Store wants a reason from apps that read the dates of files, as the plug-in for files does. */
const PRIVACY = plist(`	<key>NSPrivacyAccessedAPITypes</key>
	<array>
		<dict>
			<key>NSPrivacyAccessedAPIType</key>
			<string>NSPrivacyAccessedAPICategoryFileTimestamp</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>
			<array>
				<string>C617.1</string>
			</array>
		</dict>
	</array>
`);

/** Copies the built app and names the shop's server in the copy. */
export function copyApp(from: string, to: string, server: string): void {
  rmSync(to, { recursive: true, force: true });
  cpSync(from, to, { recursive: true });
  change(join(to, 'index.html'), [[/(?=<\/head>)/, `<meta name="api-host" content="${server}">`]]);
}

export function makeProject(phone: Phone): void {
  run('cap', [existsSync(phone) ? 'sync' : 'add', phone]);
}

/** Writes what the shop needs into the project, in place of what an earlier run has written. */
export function adaptProject(phone: Phone, release = packageFile.version, website = websiteHost): void {
  // 1.14.7-2 becomes version 1.14.7 with the build number 1140702.
  const [version = '', revision = '0'] = release.split('-');
  const build = [...version.split('.'), revision].reduce((sum, part) => sum * 100 + Number(part), 0);
  if (phone === 'android') adaptAndroid(version, build, website);
  else adaptIos(version, build, website);
}

function adaptAndroid(version: string, build: number, website: string): void {
  const name = inXml(config.appName!).replaceAll("'", "\\'");
  const hasFirebase = copyIfThere(firebaseFiles.android, `${ANDROID}/google-services.json`);
  change('android/build.gradle', [
    [
      / *classpath 'com\.google\.firebase:.*\n|(?<=classpath 'com\.google\.gms:.*\n)/,
      hasFirebase ? `        classpath 'com.google.firebase:firebase-crashlytics-gradle:3.0.8'\n` : '',
    ],
  ]);
  change(`${ANDROID}/build.gradle`, [
    [/applicationId "[^"]*"/, `applicationId "${config.appId}"`],
    [/versionCode \d+/, `versionCode ${build}`],
    [/versionName "[^"]*"/, `versionName "${version}"`],
    // Without this Gradle plug-in, the one for crash reports ends the app at its launch.
    [
      / *apply plugin: 'com\.google\.firebase.*\n|(?<=apply plugin: 'com\.google\.gms.*\n)/,
      hasFirebase ? `        apply plugin: 'com.google.firebase.crashlytics'\n` : '',
    ],
  ]);
  change(`${ANDROID}/src/main/res/values/strings.xml`, [
    [/(?<="app_name">)[^<]*/, name],
    [/(?<="title_activity_main">)[^<]*/, name],
  ]);
  change(`${ANDROID}/src/main/res/values/styles.xml`, [
    // Older web views end below the status bar, which then shows the theme's background.
    [/(?<=Theme\.AppCompat\.)\w+(?=\.NoActionBar)/, 'Light'],
    [
      / *<item name="windowSplashScreenBackground">.*\n|(?<="Theme.SplashScreen">\n)/,
      '        <item name="windowSplashScreenBackground">#ffffff</item>\n',
    ],
  ]);
  change(`${ANDROID}/src/main/AndroidManifest.xml`, [
    // A backup would hold the sign-in token.
    [/android:allowBackup="\w+"/, 'android:allowBackup="false"'],
    ...['COARSE', 'FINE'].map((kind): Change => {
      const permission = `<uses-permission android:name="android.permission.ACCESS_${kind}_LOCATION" />`;
      return [new RegExp(` *${permission}\n|(?=</manifest>)`), `    ${permission}\n`];
    }),
    [
      / *<intent-filter android:autoVerify[^]*?<\/intent-filter>\n|(?= *<\/activity>)/,
      website &&
        `            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="https" android:host="${website}" />
            </intent-filter>\n`,
    ],
  ]);
}

function adaptIos(version: string, build: number, website: string): void {
  const texts = { CFBundleDevelopmentRegion: 'pt-BR', CFBundleDisplayName: config.appName!, ...QUESTIONS };
  change(
    `${IOS}/App/Info.plist`,
    Object.entries(texts).map(([key, text]) => plistEntry(key, `<string>${inXml(text)}</string>`)),
  );
  // Existing files are kept, since Xcode adds entries of its own to them.
  const rights = `${IOS}/App/App.entitlements`;
  if (!existsSync(rights)) writeFileSync(rights, plist(''));
  const privacy = `${IOS}/App/PrivacyInfo.xcprivacy`;
  if (!existsSync(privacy)) writeFileSync(privacy, PRIVACY);
  const links = `<array>\n\t\t<string>applinks:${website}</string>\n\t</array>`;
  const hasFirebase = copyIfThere(firebaseFiles.ios, `${IOS}/App/GoogleService-Info.plist`);
  change(rights, [plistEntry('com.apple.developer.associated-domains', website && links)]);
  change(`${IOS}/App.xcodeproj/project.pbxproj`, [
    [/(?<=PRODUCT_BUNDLE_IDENTIFIER = )[^;]+/g, config.appId!],
    [/(?<=MARKETING_VERSION = )[^;]+/g, version],
    [/(?<=CURRENT_PROJECT_VERSION = )[^;]+/g, String(build)],
    // Older versions of iOS can't read the app's code, and would show the splash screen forever.
    [/(?<=IPHONEOS_DEPLOYMENT_TARGET = )[^;]+/g, '16.4'],
    [
      /CODE_SIGN_ENTITLEMENTS = [^;]+;\s*|(?<!CODE_SIGN_ENTITLEMENTS[^}]*)(?=CODE_SIGN_STYLE)/g,
      'CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\t',
    ],
    listedFile('PrivacyInfo.xcprivacy', '2FAD977'),
    listedFile('GoogleService-Info.plist', hasFirebase ? '2FAD978' : ''),
  ]);
}

/** Xcode only copies files that the project lists: this repeats the lines for config.xml, with other ids or not at all. */
function listedFile(name: string, id: string): Change {
  return [
    new RegExp(`.*${name}.*\n|(.*config\\.xml.*\n)`, 'g'),
    (_, line = '') => line + (id && line.replaceAll('config.xml', name).replaceAll('2FAD976', id)),
  ];
}

/** An entry of a property list. An empty value removes it. */
function plistEntry(key: string, value: string): Change {
  return [
    new RegExp(`\t<key>${key}</key>\\s*<(\\w+)>[^]*?</\\1>\n|(?=</dict>\\s*</plist>)`),
    value && `\t<key>${key}</key>\n\t${value}\n`,
  ];
}

/** Replaces the copy that an earlier run has made, and tells whether there is one now. */
function copyIfThere(from: string, to: string): boolean {
  rmSync(to, { force: true });
  if (existsSync(from)) cpSync(from, to);
  return existsSync(to);
}

function change(file: string, changes: Change[]): void {
  let content = readFileSync(file, 'utf8');
  for (const [place, text] of changes) {
    if (content.search(place) < 0)
      throw new Error(`${file} has no place for "${String(text).trim()}": ${place}`);
    content = content.replace(place, typeof text === 'string' ? () => text : text);
  }
  writeFileSync(file, content);
}

const inXml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

/** Draws the icon and the splash screens. The tool for it is large and needed only here. */
function drawIcons(phone: Phone): void {
  cpSync('app/public/assets/imgs/favicon.svg', 'dist/icon/logo.svg');
  const white = ['--splashBackgroundColor', '#ffffff', '--splashBackgroundColorDark', '#ffffff'];
  run('npx', [
    '--yes',
    '@capacitor/assets@4',
    'generate',
    `--${phone}`,
    '--assetPath',
    'dist/icon',
    ...white,
  ]);
}

function openOnPhone(phone: Phone, server: string): void {
  run('node', ['tools/build.ts']);
  copyApp('dist/app', config.webDir!, server);
  const isNew = !existsSync(phone);
  // Ctrl+C ends the tool that runs. Its failure, and not the signal, then ends this script.
  process.on('SIGINT', () => {});
  // The next run would take an unfinished project for a finished one.
  const removeUnfinished = () => rmSync(phone, { recursive: true, force: true });
  if (isNew) process.on('exit', removeUnfinished);
  makeProject(phone);
  if (isNew) drawIcons(phone);
  adaptProject(phone);
  process.off('exit', removeUnfinished);
  run('cap', ['open', phone]);
}

if (import.meta.main) {
  const [phone, server = ''] = process.argv.slice(2);
  const isServer = URL.canParse(server) && new URL(server).protocol === 'https:';
  if ((phone === 'android' || phone === 'ios') && isServer) openOnPhone(phone, new URL(server).origin);
  else {
    console.error(`Name the phone and the https address of the shop's server:
  npm run phone -- android https://api.loja.example
  npm run phone -- ios https://api.loja.example`);
    process.exitCode = 1;
  }
}
