import { call } from './call'
import { orNothing } from './errors'
import { flag, record, text } from './record'

const FunctionSwitch = record({
  /** True while the function is switched off. */
  IsEnable: flag,
  /** The contract that withdrawing needs. */
  MinPayScontractUrl: text,
})

/** What the server says of one of its functions; nothing when it doesn't know it. */
export const readSwitch = (functionId: string, showLoading = false) =>
  call('FunctionSwitch/GetFunctionSwitchByFunctionId', { functionId }, { showLoading })
    .then(FunctionSwitch)
    .catch(orNothing)
