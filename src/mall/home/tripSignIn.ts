import { storage } from '@/platform/storage'
import { $request } from '@/shell/request'
import { useTrips } from '@/shell/store/riderSession'

interface TripSignIn {
  data: { token: string; userInfo: Record<string, unknown> }
  /** Missing while the account isn't bound to WeChat. */
  WechatOpenId?: string
}

/** Asks the rental side to let the user in. Resolves with nothing when it refused. `silent`: nobody waits for it. */
export async function authorizeTrip(silent = false): Promise<TripSignIn | undefined> {
  const { ErrorCode, Data } = await $request<TripSignIn | null>({
    url: 'TaZeLiTravel/AuthorizationLogin',
    showLoading: !silent,
  })
  if (ErrorCode === 200 && Data?.data) return Data
}

/** Signs the user in to the rental side. Resolves whether it worked. */
export async function tripLogins(silent = false): Promise<boolean> {
  const record = (await authorizeTrip(silent))?.data
  if (!record) return false
  storage.set('trip_data', record)
  const trips = useTrips()
  trips.commitLoginStte(true)
  trips.commitToken(record.token)
  trips.commitLoginTime(Date.now())
  trips.commitUser(record.userInfo)
  trips.commitGroup(false)
  return true
}
