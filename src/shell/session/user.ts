import { call, quietCall } from '../api/call'
import { id, type Read, record, text } from '../api/record'

/** What all pages know of the signed-in user; some read more of his record. */
export const userFields = { UserId: id, UserName: text, UserPicture: text, UserPhone: text }
export const User = record(userFields)
export type User = Read<typeof User>

/** His phone number in full. */
export const askForUserPhone = async (showLoading = true) =>
  (await call('User/GetUserPhone', undefined, { showLoading }).then(UserPhone))?.UserPhone ?? ''
const UserPhone = record({ UserPhone: text })

/** Loads the record of the signed-in user. */
export const askForUser = () => quietCall('User/GetUserInformation')
