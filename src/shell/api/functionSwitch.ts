import { $request } from './request'

interface FunctionSwitch {
  /** True while the function is switched off. */
  IsEnable: boolean
  [field: string]: any
}

/** What the server says of one of its functions; nothing when it doesn't answer. */
export async function readSwitch(functionId: string, showLoading = false) {
  const url = 'FunctionSwitch/GetFunctionSwitchByFunctionId'
  return (await $request<FunctionSwitch | null>({ url, method: 'POST', data: { functionId }, showLoading })).Data
}
