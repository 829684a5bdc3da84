import { type Account, accounts, perUser } from '../core/accounts.ts'
import { type Controller, refuse, signedIn } from '../core/call.ts'
import { storedFile } from '../core/files.ts'

const common = '美食,旅行,数码,运动,音乐,电影,阅读,摄影,宠物,健身,手工,汽车,园艺,游戏'
  .split(',')
  .map((TagContent, index) => ({ TagId: String(index + 1), TagContent }))

/** The public profile of a user, without his name and picture. */
export const profileOf = perUser(({ UserId }) => ({
  ShuoBeiNum: `sb${UserId}`,
  PersonalProfile: '',
  PartnerLevel: '',
  /** Industry, occupation and income, by their ids. */
  UserOccupation: '',
  /** The ids of the tags that he shows, and his own tags. */
  tagIds: ['1', '2', '4', '5'],
  ownTags: [] as typeof common,
}))

const offeredTags = (account: Account) => [...common, ...profileOf(account).ownTags]
export const tagsOf = (account: Account) =>
  offeredTags(account).filter(({ TagId }) => profileOf(account).tagIds.includes(TagId))

/** A user number has 8 to 16 letters and digits, and is unique. */
const isNumber = (text: string) => /^[a-z\d]{8,16}$/i.test(text)

let made = 100
export const profile: Controller = {
  'Tag/GetTag': () => common,
  'Tag/GetMoreTag': signedIn(({ user }) => offeredTags(user)),
  'Tag/AddTag': signedIn(call => {
    const TagContent = call.text('tagContent').slice(0, 6)
    if (!TagContent) refuse('请输入个性标签')
    if (offeredTags(call.user).some(tag => tag.TagContent === TagContent)) refuse('该标签已存在')
    const TagId = String(++made)
    profileOf(call.user).ownTags.push({ TagId, TagContent })
    return TagId
  }),
  // a common tag can't be deleted; a missing one counts as deleted
  'Tag/DeleteTag': signedIn(call => {
    const own = profileOf(call.user)
    const id = call.text('tagID')
    const State = !common.some(({ TagId }) => TagId === id)
    own.ownTags = own.ownTags.filter(({ TagId }) => TagId !== id)
    own.tagIds = own.tagIds.filter(TagId => TagId !== id)
    return { State }
  }),

  'User/GetUserInfo': signedIn(({ user }) => {
    const { UserName, UserPicture, UserSex, UserBirthday } = user
    const { ShuoBeiNum, PersonalProfile, UserOccupation } = profileOf(user)
    return {
      UserName,
      UserPicture,
      UserSex,
      ShuoBeiNum,
      PersonalProfile,
      UserOccupation,
      UserBirthday: UserBirthday && `${UserBirthday} 00:00:00`,
      TagId: tagsOf(user)
        .map(({ TagId }) => TagId)
        .join(','),
    }
  }),
  'User/UpdateUserInformation': signedIn(call => {
    const UserName = call.text('userName')
    if (!UserName) refuse('请输入用户昵称')
    const { user } = call
    const picture = call.text('userPicture')
    if (picture && picture !== user.UserPicture && !storedFile(picture)) refuse('图片上传失败，请重新上传')
    Object.assign(user, {
      UserName,
      UserPicture: picture || user.UserPicture,
      UserSex: call.number('userSex'),
      UserBirthday: call.text('userBirthday'),
    })
    Object.assign(profileOf(user), {
      PersonalProfile: call.text('personalProfile'),
      UserOccupation: call.text('userOccupation'),
      tagIds: call.list('tagId'),
    })
  }),
  'User/UpdateShuoBeiNum': signedIn(call => {
    const number = call.text('shuoBeiNum')
    if (!isNumber(number)) refuse('朔贝号格式不合格')
    const isTaken = (other: Account) =>
      other !== call.user && profileOf(other).ShuoBeiNum.toLowerCase() === number.toLowerCase()
    if (accounts.some(isTaken)) refuse('该朔贝号已被使用')
    profileOf(call.user).ShuoBeiNum = number
  }),
}
