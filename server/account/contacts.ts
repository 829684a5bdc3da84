import { accountByPhone, accounts, addAccount } from '../core/accounts.ts'
import { type Controller, refuse, signedIn } from '../core/call.ts'
import { isMember } from '../core/wallet.ts'
import { type Shop, shops } from '../mall/catalogue.ts'
import { storeOf } from '../merchant/storeModel.ts'
import { send } from '../shell/chat.ts'
import { readNotices } from '../shell/notices.ts'
import { sendCounts } from '../shell/sockets.ts'
import {
  accept,
  askFriend,
  type Between,
  bots,
  findPerson,
  friendState,
  knownBy,
  meet,
  requestsTo,
} from '../social/people.ts'
import { profileOf } from './profile.ts'

/** The first character of each letter in pinyin order. */
const letters = [...'ABCDEFGHJKLMNOPQRSTWXYZ']
const firstOf = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥扨它穵夕丫帀']
const order = new Intl.Collator('zh-CN-u-co-pinyin')
function firstLetter(name: string) {
  if (/^[a-z]/i.test(name)) return name[0].toUpperCase()
  if (!/^\p{Script=Han}/u.test(name)) return '#'
  return letters[firstOf.filter(first => order.compare(first, name[0]) <= 0).length - 1] ?? '#'
}

// seed: one of the prepared people owns a shop
Object.assign(storeOf(bots[6]), { AuditStatus: 1, ShopId: 's9', ShopName: '慢时光花房' })

/** The owner of a shop, to whom its chat and complaints about it belong. */
function keeperOf({ ShopId, ShopName, ShopPortraitImageUrl: UserPicture, UserSig }: Shop) {
  const owner = accounts.find(account => storeOf(account).AuditStatus === 1 && storeOf(account).ShopId === ShopId)
  if (owner) return owner
  const phone = `138000002${ShopId.slice(1).padStart(2, '0')}`
  const keeper = addAccount(phone, { UserName: ShopName, UserPicture, UserSig, hasProfile: true })
  Object.assign(storeOf(keeper), { AuditStatus: 1, ShopId, ShopName })
  return keeper
}

export const contacts: Controller = {
  'IM/GetUserList': signedIn(call => {
    const shop = (id: string) => shops.find(({ UserSig }) => UserSig === id)
    const person = (id: string) => accounts.find(({ UserSig }) => UserSig === id)
    return call.list('userIdList').flatMap(id => {
      const [store, account] = [shop(id), person(id)]
      if (store) {
        const { ShopName, UserSig, ShopPortraitImageUrl: UserPicture } = store
        return { UserId: keeperOf(store).UserId, UserName: '', ShopName, UserSig, UserPicture, Betweens: 0 }
      }
      if (!account) return []
      const { UserId, UserSig, UserPicture } = account
      const { between = 4, note } = knownBy(call.user).get(UserId) ?? {}
      return { UserId, UserName: note || account.UserName, ShopName: '', UserSig, UserPicture, Betweens: between }
    })
  }),
  'IM/GetFriendList': signedIn(call =>
    [...knownBy(call.user)]
      .filter(([, { between }]) => between === call.number('betweenCode'))
      .map(([id, { note }]) => {
        const account = findPerson(String(id))
        const UserName = note || account.UserName
        const { UserId, UserSig, UserPicture } = account
        return {
          UserId,
          UserName,
          UserSig,
          UserPicture,
          FirstLetter: firstLetter(UserName),
          IsMembers: isMember(account),
          PartnerLevel: profileOf(account).PartnerLevel,
        }
      })
      .sort((one, other) => order.compare(one.UserName, other.UserName)),
  ),

  'IM/GetUser': signedIn(call =>
    call.list('phoneList').map(UserPhone => {
      const account = accountByPhone(UserPhone)
      if (!account?.hasProfile) return { UserId: '', UserName: '', UserPhone, UserPictureUrl: '', IsFriend: 3 }
      const { UserId, UserName, UserPicture: UserPictureUrl } = account
      return { UserId, UserName, UserPhone, UserPictureUrl, IsFriend: friendState(call.user, account) }
    }),
  ),
  'IM/AddFriend': signedIn(call =>
    askFriend(call.user, findPerson(call.text('friendId')), call.text('instructions'), call.text('note')),
  ),
  'IM/InvitationUser': signedIn(call => {
    if (accountByPhone(call.text('phone'))) refuse('对方已经是朔贝乐用户')
  }),
  'IM/SelectAddFriend': signedIn(({ user }) => {
    readNotices(user.UserId, 3)
    sendCounts()
    return requestsTo(user).map(({ from, Instructions, AddState }) => {
      const { UserId, UserName, UserPicture: UserPictureUrl } = from
      return { UserId, UserName, UserPictureUrl, Instructions, AddState }
    })
  }),
  'IM/AddFriendList': signedIn(call => accept(call.user, findPerson(call.text('friendId')), call.text('note'))),

  'IM/DirectMessages': signedIn(call => {
    const other = findPerson(call.text('friendId'))
    meet(call.user, other, 4)
    meet(other, call.user, 4)
  }),
  'IM/DelFriend': signedIn(call => {
    const other = findPerson(call.text('friendId'))
    const known = knownBy(call.user)
    if (known.get(other.UserId)?.between === (call.number('betweenCode') as Between)) known.delete(other.UserId)
  }),
  'IM/SendMsgText': signedIn(call => {
    try {
      send(call.user.UserSig, call.text('receiveUserID'), call.text('msg'))
    } catch {
      refuse('消息发送失败')
    }
  }),
}
