import { accounts, type Account } from '../core/accounts.ts'
import { paged, refuse, signedIn, type Controller } from '../core/call.ts'
import { findPerson, townsfolk } from './people.ts'
import { fansOf, followedBy } from './videoBook.ts'

/** 0 not, 1 follows him, 2 and he follows back. */
export function focusState(me: Account, other: Account) {
  if (!followedBy(me).has(other)) return 0
  return followedBy(other).has(me) ? 2 : 1
}

/** People around somebody, who is the caller where nobody is named. */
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

/** The neighbours know the people of the town, and whoever has lived here for long. */
export function fillFollows(me: Account) {
  const neighbours = accounts.filter(one => one.hasProfile && one !== me && !townsfolk.includes(one))
  for (const [at, one] of neighbours.entries()) {
    const known = townsfolk.filter((_, step) => step === 0 || (step + at) % 3 === 0)
    for (const other of [me, ...known]) followedBy(one).add(other)
  }
}
