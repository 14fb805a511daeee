import { existsSync, readFileSync } from 'node:fs';
import type { ExpoConfig } from 'expo/config';
import { require as requireTypeScript } from 'tsx/cjs/api';

/** From the console of the push service; it stays out of the repository. */
const PUSH_SERVICE_FILE = './google-services.json';
const PACKAGE = 'com.velmarin.tavomobile';

type PushServiceFile = {
  project_info?: { project_id?: string; project_number?: string };
  client?: {
    client_info?: { mobilesdk_app_id?: string; android_client_info?: { package_name?: string } };
  }[];
};

/** For the log of a phone that gets no pushes. */
function pushService() {
  try {
    const { project_info: project, client } = JSON.parse(readFileSync(PUSH_SERVICE_FILE, 'utf8')) as PushServiceFile;
    const apps = client?.map(({ client_info: info }) => info) ?? [];
    const app = apps.find((info) => info?.android_client_info?.package_name === PACKAGE);
    return {
      projectId: project?.project_id,
      senderId: project?.project_number,
      appId: app?.mobilesdk_app_id,
      package: app?.android_client_info?.package_name,
      file: PUSH_SERVICE_FILE,
    };
  } catch (error) {
    return { error: String(error) };
  }
}

type LinkTable = typeof import('./src/app/links/resolveDeepLink');

/** Android opens the app for these pages of the maker's site; all others stay with the browser. */
function webLinks(origin: string | undefined): NonNullable<ExpoConfig['android']>['intentFilters'] {
  if (!origin) return [];
  const { protocol, hostname, port } = new URL(origin);
  if (protocol !== 'https:') throw new Error(`EXPO_PUBLIC_DEEP_LINK_WEB_ORIGIN must begin with https: ${origin}`);
  const { LINK_PATHS } = requireTypeScript('./src/app/links/resolveDeepLink', __filename) as LinkTable;
  return [
    {
      action: 'VIEW',
      category: ['BROWSABLE', 'DEFAULT'],
      // The phone asks the site whether the app may do this: /.well-known/assetlinks.json
      autoVerify: true,
      data: LINK_PATHS.map((path) => ({ scheme: 'https', host: hostname, ...(port && { port }), path: `/${path}` })),
    },
  ];
}

/** New scripts for installed apps, which the app offers by itself (`src/app/UpdatePrompt.tsx`). */
function updates(url: string | undefined, certificate: string | undefined): Partial<ExpoConfig> {
  // Unsigned, anybody on the way could put his own scripts into the app.
  if (!url || !certificate) return { updates: { enabled: false } };
  return {
    // They reach only apps whose native side is the one for which they were made.
    runtimeVersion: { policy: 'fingerprint' },
    updates: {
      enabled: true,
      url,
      codeSigningCertificate: certificate,
      codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' },
      // otherwise each start would install one unasked
      checkAutomatically: 'ON_ERROR_RECOVERY',
    },
  };
}

const config: ExpoConfig = {
  name: 'Tavo Mobile',
  slug: 'tavo-mobile',
  version: '1.0.0',
  scheme: 'velmarin-mobile',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  icon: './assets/icon.png',
  android: {
    package: PACKAGE,
    // without it the app builds, and gets no pushes
    ...(existsSync(PUSH_SERVICE_FILE) && { googleServicesFile: PUSH_SERVICE_FILE }),
    intentFilters: webLinks(process.env.EXPO_PUBLIC_DEEP_LINK_WEB_ORIGIN?.trim()),
    // asked for by libraries, for abilities that the app does not use
    blockedPermissions: [
      'android.permission.ACTIVITY_RECOGNITION',
      'android.permission.RECEIVE_BOOT_COMPLETED',
      'android.permission.SYSTEM_ALERT_WINDOW',
      'android.permission.READ_MEDIA_VISUAL_USER_SELECTED',
    ],
  },
  web: {
    output: 'single',
    bundler: 'metro',
    favicon: './assets/favicon.png',
  },
  ...updates(process.env.UPDATES_URL?.trim(), process.env.UPDATES_CERTIFICATE?.trim()),
  extra: {
    ...(existsSync(PUSH_SERVICE_FILE) && { firebase: pushService() }),
    router: {
      root: 'no-router',
    },
  },
  plugins: [
    'expo-font',
    'expo-image',
    // none of the app's languages is read from the right
    ['expo-localization', { supportsRTL: false }],
    ['expo-notifications', { icon: './assets/notification-icon.png', color: '#FF762C' }],
    'expo-secure-store',
    'expo-sharing',
    'expo-system-ui',
    'expo-status-bar',
    'expo-video',
    [
      '@howincodes/expo-dynamic-app-icon',
      {
        VanguardViolet: { android: './assets/app-icons/vanguard-violet.png' },
        VanguardAqua: { android: './assets/app-icons/vanguard-aqua.png' },
        VanguardTeal: { android: './assets/app-icons/vanguard-teal.png' },
        VanguardGraphite: { android: './assets/app-icons/vanguard-graphite.png' },
      },
    ],
    ['expo-camera', { recordAudioAndroid: false }],
    // pictures and videos are saved, never read
    ['expo-media-library', { granularPermissions: [], isAccessMediaLocationEnabled: false }],
    [
      'expo-splash-screen',
      {
        image: './assets/splash-icon.png',
        backgroundColor: '#111110',
      },
    ],
  ],
};

export default config;
