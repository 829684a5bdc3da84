import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import plist from 'plist'
import { resolveConfig } from 'vite'
import project from '../package.json' with { type: 'json' }

// Writes into the generated native projects what the app needs there. `npx cap add` and `npx cap sync` run it.

const root = join(import.meta.dirname, '..')
// refuses the settings that the build refuses
const { define } = await resolveConfig({ root, mode: 'phone' }, 'build')
const setting = name => JSON.parse(define[`import.meta.env.${name}`] ?? '""')
const build = define.__APP_VERSION_CODE__

if (existsSync('android')) android('android/app/src/main')
if (existsSync('ios')) ios('ios/App/App')

function android(main) {
  const wechatActivity = 'ee.forgr.plugin.capacitor_wechat.WechatResponseActivity'
  // the browser for outside pages asks for it
  edit('android/variables.gradle', [/minSdkVersion = \d+/, 'minSdkVersion = 26'])
  edit(
    'android/app/build.gradle',
    [/versionCode \d+/, `versionCode ${build}`],
    [/versionName ".*"/, `versionName "${project.version}"`],
  )
  edit(
    `${main}/AndroidManifest.xml`,
    [/(?<=<manifest )/, 'xmlns:tools="http://schemas.android.com/tools" '],
    // a backup would hold the login, and so would what a new phone copies from this one
    [/android:allowBackup="true"/, 'android:allowBackup="false"'],
    [/(?=android:icon=)/, 'android:dataExtractionRules="@xml/data_extraction_rules"\n        '],
    [/(?<=android:name="\.MainActivity")/, '\n            android:screenOrientation="portrait"'],
    [
      /(?= *<\/application>)/,
      `        <!-- WeChat comes back to these names -->
        <activity
            android:name="${wechatActivity}"
            android:launchMode="singleTask"
            android:theme="@android:style/Theme.Translucent.NoTitleBar" />
        <activity-alias
            android:name=".wxapi.WXEntryActivity"
            android:exported="true"
            android:targetActivity="${wechatActivity}" />
        <activity-alias
            android:name=".wxapi.WXPayEntryActivity"
            android:exported="true"
            android:targetActivity="${wechatActivity}" />
`,
    ],
    // push messages register with Google only once the user has agreed to it
    [
      /(?= *<\/application>)/,
      '        <meta-data android:name="firebase_messaging_auto_init_enabled" android:value="false" />\n',
    ],
    // a plugin needs them for notifications at a set time, which the app never sends
    ...['RECEIVE_BOOT_COMPLETED', 'SCHEDULE_EXACT_ALARM'].map(name => [
      /(?=<\/manifest>)/,
      `    <uses-permission android:name="android.permission.${name}" tools:node="remove" />\n`,
    ]),
    [
      /(?=<\/manifest>)/,
      `    <uses-permission android:name="android.permission.CAMERA" />
    <uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" />
    <uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" />
    <uses-permission android:name="android.permission.READ_CONTACTS" />
    <uses-permission android:name="android.permission.WRITE_CONTACTS" />
    <uses-permission
        android:name="android.permission.BLUETOOTH_SCAN"
        android:usesPermissionFlags="neverForLocation" />

    <!-- Other apps are hidden from this one but for those -->
    <queries>
        <package android:name="com.tencent.mm" />
        <intent>
            <action android:name="android.media.action.IMAGE_CAPTURE" />
        </intent>
        <intent>
            <action android:name="android.media.action.VIDEO_CAPTURE" />
        </intent>
    </queries>
`,
    ],
  )
  const places = ['root', 'file', 'database', 'sharedpref'].flatMap(place => [place, `device_${place}`])
  const nothing = [...places, 'external'].map(place => `        <exclude domain="${place}" path="." />\n`).join('')
  writeFileSync(
    `${main}/res/xml/data_extraction_rules.xml`,
    `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
    <cloud-backup>
${nothing}    </cloud-backup>
    <device-transfer>
${nothing}    </device-transfer>
</data-extraction-rules>
`,
  )
  const activity = readdirSync(main, { recursive: true, encoding: 'utf8' }).find(path =>
    /MainActivity\.java$/.test(path),
  )
  edit(join(main, activity), [
    /(?<=extends BridgeActivity \{)(?=\})/,
    `
    @Override
    public void onCreate(android.os.Bundle savedInstanceState) {
        super.onCreate(savedInstanceState);
        // photos that the camera has taken for the app would stay here, those of papers too
        java.io.File folder = getExternalFilesDir(android.os.Environment.DIRECTORY_PICTURES);
        java.io.File[] photos = folder == null ? null : folder.listFiles();
        if (savedInstanceState == null && photos != null) for (java.io.File photo : photos) photo.delete();
    }
`,
  ])
}

function ios(app) {
  const wechatLink = setting('VITE_WECHAT_UNIVERSAL_LINK')
  const hasPush = setting('VITE_PUSH')
  const schemes = { weixin: setting('VITE_WECHAT_APP_ID'), alipay: setting('VITE_ALIPAY_SCHEME') }
  setKeys(`${app}/Info.plist`, {
    // the language of the phone's own sheets
    CFBundleDevelopmentRegion: 'zh-Hans',
    CFBundleURLTypes: Object.entries(schemes)
      .filter(([, scheme]) => scheme)
      .map(([name, scheme]) => ({ CFBundleURLName: name, CFBundleURLSchemes: [scheme] })),
    // without this Apple asks at each upload
    ITSAppUsesNonExemptEncryption: false,
    LSApplicationQueriesSchemes: ['weixin', 'weixinULAPI', 'weixinURLParamsAPI'],
    // iOS ends an app that uses one of these without saying what for
    NSBluetoothAlwaysUsageDescription: '用于打开您租用的电池和车辆的蓝牙锁',
    NSCameraUsageDescription: '用于扫描二维码、拍摄照片和视频',
    NSContactsUsageDescription: '用于从通讯录选择号码、查找好友和保存客服电话',
    NSLocationAlwaysAndWhenInUseUsageDescription: '用于显示您附近的店铺、车辆和充电桩',
    NSLocationWhenInUseUsageDescription: '用于显示您附近的店铺、车辆和充电桩',
    NSMicrophoneUsageDescription: '用于拍摄视频时录制声音',
    NSPhotoLibraryAddUsageDescription: '用于把图片保存到您的相册',
    NSPhotoLibraryUsageDescription: '用于选择您要发送的照片和视频',
    UISupportedInterfaceOrientations: ['UIInterfaceOrientationPortrait'],
  })
  setKeys(`${app}/App.entitlements`, {
    'com.apple.developer.applesignin': ['Default'],
    // WeChat comes back by this link
    ...(wechatLink && { 'com.apple.developer.associated-domains': [`applinks:${new URL(wechatLink).host}`] }),
    ...(hasPush && { 'aps-environment': 'development' }),
  })
  edit(
    'ios/App/App.xcodeproj/project.pbxproj',
    [/MARKETING_VERSION = .*/g, `MARKETING_VERSION = ${project.version};`],
    [/CURRENT_PROJECT_VERSION = .*/g, `CURRENT_PROJECT_VERSION = ${build};`],
    // phones only
    [/TARGETED_DEVICE_FAMILY = .*/g, 'TARGETED_DEVICE_FAMILY = 1;'],
    [/(?<=INFOPLIST_FILE = .*\n)/g, '\t\t\t\tCODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n'],
    // WeChat's library needs it
    [/(?<=INFOPLIST_FILE = .*\n)/g, '\t\t\t\tOTHER_LDFLAGS = "$(inherited) -ObjC";\n'],
  )
  // Apple takes no app that reads these without a reason, and the WeChat plugin names none
  const userDefaults = {
    NSPrivacyAccessedAPIType: 'NSPrivacyAccessedAPICategoryUserDefaults',
    NSPrivacyAccessedAPITypeReasons: ['CA92.1'],
  }
  setKeys(`${app}/PrivacyInfo.xcprivacy`, { NSPrivacyAccessedAPITypes: [userDefaults] })
  listInXcode('PrivacyInfo.xcprivacy')
  edit(`${app}/SceneDelegate.swift`, [
    /(?<=SceneDelegateProxy\.shared\.scene\(scene, continue: userActivity\)\n)/,
    `        // the WeChat plugin waits for it
        let name = Notification.Name("capacitorContinueUserActivity")
        NotificationCenter.default.post(name: name, object: ["userActivity": userActivity])
`,
  ])
  if (hasPush)
    edit(`${app}/AppDelegate.swift`, [
      /(?=\n}\s*$)/,
      `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`,
    ])
}

/** Puts texts in their places, unless they are there already. */
function edit(path, ...changes) {
  let text = readFileSync(path, 'utf8')
  for (const [place, value] of changes) {
    if (text.includes(value)) continue
    if (text.search(place) < 0) throw new Error(`${path} has no place for this:\n${value}`)
    text = text.replace(place, () => value)
  }
  writeFileSync(path, text)
}

/** Makes a file part of the app, as `config.xml` is: the project names that in four places, by two ids. */
function listInXcode(name) {
  const path = 'ios/App/App.xcodeproj/project.pbxproj'
  const text = readFileSync(path, 'utf8')
  if (text.includes(name)) return
  const places = /.*\bconfig\.xml\b.*\n/g
  if (text.match(places)?.length !== 4) throw new Error(`${path} has no place for ${name}`)
  const ownId = id => id.replace(/.{8}$/, '0C0FFEE0')
  const own = line => line.replaceAll('config.xml', name).replace(/\b[\dA-F]{24}\b/g, ownId)
  writeFileSync(
    path,
    text.replace(places, line => line + own(line)),
  )
}

/** Sets keys of a property list, and leaves the others. */
function setKeys(path, keys) {
  const known = existsSync(path) ? plist.parse(readFileSync(path, 'utf8')) : {}
  writeFileSync(path, plist.build({ ...known, ...keys }, { indent: '\t' }))
}
