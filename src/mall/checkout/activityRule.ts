import { computed, ref } from 'vue'
import { $request } from '@/shell/api/request'
import type { DiscountRule } from '../goods/GoodsTitle.vue'

interface ActivityRule {
  /** 1 on. */
  Enable?: number
  ActivityName?: string
  PlatformDiscountRules?: DiscountRule[]
}

/** The platform's spend-and-save activity. While it hasn't answered it counts as off. */
export function useActivityRule() {
  const activityRule = ref<ActivityRule>({})
  async function getPlatformDiscountRule() {
    const { ErrorCode, Data } = await $request<ActivityRule | null>({ url: 'CommonActivity/GetPlatformDiscountRule' })
    if (ErrorCode === 200) activityRule.value = Data ?? {}
  }
  return { activityRule, isRuleOn: computed(() => activityRule.value.Enable === 1), getPlatformDiscountRule }
}
