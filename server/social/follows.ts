import { accounts, type Account } from '../core/accounts.ts'
import { paged, refuse, signedIn, type Controller } from '../core/call.ts'
import { findPerson, bots } from './people.ts'
import { fansOf, followedBy } from './videoModel.ts'

/** 0 doesn't follow, 1 follows, 2 both follow each other. */
export function focusState(me: Account, other: Account) {
  if (!followedBy(me).has(other)) return 0
  return followedBy(other).has(me) ? 2 : 1
}

/** Lists accounts around the named user, or around the caller when no user is named. */
const peopleOf = (find: (owner: Account) => Account[]) =>
  signedIn(call => {
    const owner = call.text('userId') ? findPerson(call.text('userId')) : call.user
    const row = (other: Account) => ({
      UserId: other.UserId,
      UserName: other.UserName,
      UserPicture: other.UserPicture,
      EachState: focusState(owner, other) === 2 ? 1 : 0,
    })
    return paged(find(owner).map(row), call)
  })

export const follows: Controller = {
  'Video/GetFocusList': peopleOf(owner => [...followedBy(owner)].reverse()),
  'Video/GetFansList': peopleOf(fansOf),
  'Video/AddFocus': signedIn(call => {
    const other = findPerson(call.text('focusUserId'))
    if (other === call.user) refuse('不能关注自己')
    followedBy(call.user).add(other)
  }),
  'Video/DelFocus': signedIn(call => void followedBy(call.user).delete(findPerson(call.text('userId')))),
  'Video/DelFans': signedIn(call => void followedBy(findPerson(call.text('userId'))).delete(call.user)),
}

/** Lets the other seed accounts follow the main one and some bots. */
export function seedFollows(me: Account) {
  const others = accounts.filter(one => one.hasProfile && one !== me && !bots.includes(one))
  for (const [at, one] of others.entries()) {
    const known = bots.filter((_, step) => step === 0 || (step + at) % 3 === 0)
    for (const followed of [me, ...known]) followedBy(one).add(followed)
  }
}
