/*
 * Serves the notices of the signed-in user, as one headline per kind or as the full list of one
 * kind.
 */
import { type Controller, signedIn } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { noticesOf, readNotices } from '../shell/notices.ts'
import { sendCounts } from '../shell/sockets.ts'

const kinds = [0, 1, 2] as const

export const messages: Controller = {
  /** The newest notice of each kind that has any. */
  'Msg/GetMsg': signedIn(({ user }) =>
    kinds.flatMap(MsgType =>
      noticesOf(user.UserId, MsgType)
        .slice(0, 1)
        .map(({ title, time }) => ({ MsgType, MsgName: title, CreationTime: stamp(time) })),
    ),
  ),
  'Msg/GetMsgInfo': signedIn(call => {
    // The type is an index into kinds, so a number outside 0 to 2 falls back to kind 0.
    const kind = kinds[call.number('msgType')] ?? 0
    // Reading comes first, so that the counts go out after the notices are marked.
    readNotices(call.user.UserId, kind)
    sendCounts()
    return noticesOf(call.user.UserId, kind).map(({ title, text, time }) => ({
      MsgName: title,
      Message: text,
      CreationTime: stamp(time),
    }))
  }),
}
