import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'com.shuobei.app',
  appName: '朔贝乐',
  webDir: 'dist-phone',
  // phones with an older web view are shown the page that asks for a newer one
  android: { minWebViewVersion: 87 },
  server: { errorPath: 'outdated.html' },
  plugins: {
    // requests go through the phone's own client: no foreign origin, any header
    CapacitorHttp: { enabled: true },
    // what arrives while the app runs is shown by the app
    PushNotifications: { presentationOptions: ['badge', 'sound'] },
    // the pages are light, whatever the phone's own colours; those with a dark head say so
    SystemBars: { style: 'LIGHT' },
  },
}

export default config
