import { listOf } from '@/shell/api/answer'
import { $http, refusal } from '@/shell/api/tripRequest'

/** The newest records of a list, as many as pages show. */
export async function askForRecords<Row>(
  path: string,
  fields: Record<string, unknown>,
  options: { lost?: string; json?: boolean } = {},
) {
  const { ok, msg, data } = await $http(path, { pageNum: 1, pageSize: 100, ...fields }, options)
  if (!ok) throw refusal(msg)
  return listOf<Row>(data?.list ?? data?.records)
}
