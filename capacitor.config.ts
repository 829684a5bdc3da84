import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'com.shuobei.app',
  appName: '朔贝乐',
  webDir: 'dist',
  plugins: {
    // requests go through the phone's own client: no foreign origin, any header
    CapacitorHttp: { enabled: true },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
  },
}

export default config
