import { computed, ref } from 'vue'
import { call } from '@/shell/api/call'
import { orNothing } from '@/shell/api/errors'
import { list, number, type Read, record, text } from '@/shell/api/record'

/** Spend so much on goods of the platform activity, save so much. In yuan. */
const DiscountRule = record({ ConsumptionAmount: number, PreferentialAmount: number })
export type DiscountRule = Read<typeof DiscountRule>

const ActivityRule = record({
  /** 1 on. */
  Enable: number,
  ActivityName: text,
  PlatformDiscountRules: list(DiscountRule),
})

/** The platform's spend-and-save activity. It counts as off until it is loaded. */
export function useActivityRule() {
  const activityRule = ref(ActivityRule({})!)
  const getPlatformDiscountRule = () =>
    call('CommonActivity/GetPlatformDiscountRule')
      .then(rule => void (activityRule.value = ActivityRule(rule ?? {})!))
      .catch(orNothing)
  return { activityRule, isRuleOn: computed(() => activityRule.value.Enable === 1), getPlatformDiscountRule }
}
