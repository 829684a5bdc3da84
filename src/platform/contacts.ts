import { PhoneError } from './phoneError'
import { isPhone } from './runtime'
import { standIn } from './standIn'

/** An entry of the phone's address book, with its numbers as they were typed in. */
export interface PhoneContact {
  name: string
  phones: string[]
}

const order = new Intl.Collator('zh-CN')

/** All entries of the phone's address book, by name. Rejects as 'refused' without the permission. */
export async function readContacts(): Promise<PhoneContact[]> {
  const contacts = isPhone ? await onPhone() : await inBrowser()
  return contacts.sort((one, other) => order.compare(one.name, other.name))
}

async function onPhone() {
  const { Contacts } = await import('@capacitor-community/contacts')
  const { contacts } = await Contacts.getContacts({ projection: { name: true, phones: true } }).catch(error => {
    throw new PhoneError('refused', String(error))
  })
  return contacts.map(({ name, phones = [] }) => ({
    name: name?.display ?? '',
    phones: phones.map(({ number }) => number ?? ''),
  }))
}

const access = [
  { text: '允许', value: true },
  { text: '不允许', value: false },
]

/** Adds an entry to the phone's address book. Rejects as 'refused' without the permission. */
export async function addContact({ name, phones }: PhoneContact) {
  if (!isPhone) {
    const title = `“朔贝乐”想把${name}存入您的通讯录`
    const { value } = await standIn({ title, text: phones.join('\n'), options: access })
    if (value) return
    throw new PhoneError('refused')
  }
  const { Contacts, PhoneType } = await import('@capacitor-community/contacts')
  const contact = { name: { given: name }, phones: phones.map(number => ({ type: PhoneType.Work, number })) }
  await Contacts.createContact({ contact }).catch(error => {
    throw new PhoneError('refused', String(error))
  })
}

/** The first eleven use the app with the local services, the others don't. */
const samples = '林晓晓,修车陈师傅,苏念,大海,静静,凯文,安然,何老师,一诺,孟凡,子墨,房东王姐,表弟,李医生,老班长,外婆,教练'
  .split(',')
  .map((name, index) => ({ name, phones: [`+86 138-0000-00${10 + index}`] }))

async function inBrowser() {
  const { value } = await standIn({
    title: '“朔贝乐”想访问您的通讯录',
    text: '浏览器里没有通讯录，这里用几位示例联系人代替',
    options: access,
  })
  if (!value) throw new PhoneError('refused')
  return [...samples, { name: '陈掌柜', phones: ['13800000001', '0755-8321 0000'] }]
}
