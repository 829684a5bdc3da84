import { loadEnv, type Plugin } from 'vite'

/** What a value has to look like, and the words for it. */
interface Form {
  test: RegExp
  text: string
}
const address: Form = { test: /^https:\/\/[^\s/?#]+(\/[^\s?#]*)?$/, text: 'an https: address without "?" and "#"' }
const page: Form = { test: /^https:\/\/[^\s/?#]+\S*$/, text: 'an https: address' }
const line: Form = { test: /^wss:\/\/[^\s/?#]+\S*$/, text: 'a wss: address' }
const tiles: Form = {
  test: /^https:\/\/(?=\S*\{z\})(?=\S*\{x\})(?=\S*\{y\})\S+$/,
  text: 'an https: address with {z}, {x} and {y}',
}
const word: Form = { test: /^\S+$/, text: 'a text without blanks' }

/** Which builds stop without it. Web pages without any address never do: the local services stand in for the servers. */
type Need =
  /** All others. */
  | 'always'
  /** Those for customers. On trial the app uses a sample value of its own. */
  | 'customers'
  /** Those for customers' phones. */
  | 'phones'
  /** None: customers too can do without it. */
  | 'never'

interface Setting {
  /** What it is for. */
  text: string
  form: Form
  need: Need
  /** Stays out of the web build, which anybody can read. */
  isSecret?: boolean
  /** Its value when none is given. */
  usual?: string
}

/** Every setting of the build. */
export const settings = {
  VITE_BASE_URL: { text: 'the app API', form: address, need: 'always' },
  VITE_BASE_DNS: { text: 'where the web build is served and shared links lead', form: address, need: 'always' },
  VITE_BASEIMG_URL: { text: 'stored pictures and videos', form: address, need: 'always' },
  VITE_SOCKET_URL: { text: 'unread counts and the maintenance switch', form: line, need: 'always' },
  VITE_BASE_UP: { text: "the app's page in an app market", form: page, need: 'always' },
  VITE_IP_ECHO_URL: { text: "tells the caller's public address", form: address, need: 'always' },
  VITE_TRIP_URL: { text: "the rental side's API", form: address, need: 'always' },
  VITE_TRIP_OLDER_URL: { text: "the rental side's older API", form: address, need: 'customers' },
  VITE_TRIP_MEMBER_URL: { text: "the rental side's service with the teaching videos", form: address, need: 'always' },
  VITE_TRIP_STATIC_URL: { text: "the rental side's pictures", form: address, need: 'always' },
  VITE_CABINET_URL: { text: "the battery cabinets' API", form: address, need: 'always' },
  VITE_MAP_URL: { text: 'the map service that finds addresses', form: address, need: 'always' },
  VITE_MAP_TILES: { text: 'where map pictures come from', form: tiles, need: 'always' },

  VITE_MAP_KEY: { text: 'the key of the map service', form: word, need: 'customers' },
  VITE_CHAT_APP_ID: {
    text: 'the application id of the chat service',
    form: { test: /^[1-9]\d*$/, text: 'a number' },
    need: 'customers',
  },
  VITE_PAY_PASSWORD_SALT: { text: 'the salt of pay passwords, as the server has it', form: word, need: 'customers' },
  VITE_TRIP_HOTLINE: {
    text: "the rental side's customer service",
    form: { test: /^\+?\d[\d -]+$/, text: 'a phone number' },
    need: 'customers',
  },
  VITE_MOVIE_ENTRY_URL: {
    text: "the address that stands for cinema tickets among the home tab's entries",
    form: page,
    need: 'customers',
  },
  VITE_COMPANY_NAME: {
    text: 'the full name of the company that merchants sign their contract with',
    form: { test: /\S/, text: 'a text' },
    need: 'customers',
  },
  VITE_BACK_OFFICE_URL: { text: 'where merchants edit their store on a computer', form: page, need: 'customers' },

  VITE_WECHAT_APP_ID: { text: "the app's id with WeChat", form: word, need: 'phones' },
  VITE_WECHAT_UNIVERSAL_LINK: {
    text: 'the universal link by which WeChat returns to the app on iPhones',
    form: page,
    need: 'phones',
  },
  VITE_POWER_BANK_ID: { text: 'the WeChat mini program that rents out power banks', form: word, need: 'phones' },
  VITE_POWER_BANK_ADMIN_ID: { text: 'the one that looks after them', form: word, need: 'phones' },
  VITE_LOCK_CODE: {
    text: "the code of the batteries' Bluetooth locks",
    form: { test: /^[\da-f]{6}$/i, text: 'six hexadecimal digits' },
    need: 'phones',
    isSecret: true,
  },

  VITE_ALIPAY_SCHEME: {
    text: 'the scheme by which Alipay returns to the app on iPhones',
    form: { test: /^[a-z][a-z\d+.-]*$/i, text: 'a scheme without "://"' },
    need: 'never',
    usual: 'ftsymv999861263',
  },
  VITE_PUSH: {
    text: 'the native projects are set up for push messages',
    form: { test: /^1$/, text: '1' },
    need: 'never',
  },
  VITE_RIGHTS_NOTICE: {
    text: 'who holds the rights, at the foot of the about page',
    form: { test: /\S/, text: 'a text' },
    need: 'never',
  },
} satisfies Record<string, Setting>

type SettingName = keyof typeof settings
const rows = Object.entries(settings) as [SettingName, Setting][]

/** Nobody's customers have servers there. */
const TRIAL = /^\w+:\/\/(localhost|127\.0\.0\.1|[^/:]+\.test)([:/]|$)/

/** The settings as the app reads them, and what is wrong with them. */
export function readSettings(given: Record<string, string | undefined>, isForPhones: boolean) {
  const values: Partial<Record<SettingName, string>> = {}
  const faults: string[] = []
  const addresses = rows.filter(([name, { form }]) => [address, line, tiles, page].includes(form) && given[name])
  // a phone has no local services
  const isReal = addresses.length > 0 || isForPhones
  // pages that the app only links to may be real on trial
  const isTrial =
    addresses.length > 0 && addresses.every(([name, { form }]) => form === page || TRIAL.test(given[name]!))
  const isForCustomers = isReal && !isTrial
  const stops: Record<Need, boolean> = {
    always: isReal,
    customers: isForCustomers,
    phones: isForCustomers && isForPhones,
    never: false,
  }

  for (const [name, setting] of rows) {
    const { text, form, need, isSecret, usual } = setting
    const value = given[name] || usual
    if (!value) {
      if (stops[need]) faults.push(`${name} is missing: ${text}`)
    } else if (!form.test.test(value)) faults.push(`${name} has to be ${form.text}: ${text}`)
    else if (isSecret && !isForPhones) values[name] = ''
    // what the app appends to an address begins with a slash
    else values[name] = form === address ? value.replace(/\/+$/, '') : value
  }
  return { values, faults }
}

const REFUSAL =
  'Some settings are missing or malformed. Only the web pages can do without any: then the local services stand in.'

/** Gives the app its settings, and stops a build that would fail its users later. */
export const checkedSettings = (): Plugin => ({
  name: 'checked-settings',
  config({ root = process.cwd() }, { command, mode }) {
    const { values, faults } = readSettings(loadEnv(mode, root), mode === 'phone')
    if (command === 'build' && faults.length) throw new Error(`${REFUSAL}\n  ${faults.join('\n  ')}\n`)
    return {
      define: Object.fromEntries(
        Object.entries(values).map(([name, value]) => [`import.meta.env.${name}`, JSON.stringify(value)]),
      ),
    }
  },
})
