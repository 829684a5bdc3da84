interface Agreement {
  /** The server's title by default. */
  title?: string
  url: string
  data?: object
  showLoading?: boolean
  /** The field of the answer that holds the text. */
  field: string
}

const user = (title: string, field: string): Agreement => ({ title, url: 'AppConfigure/AppUserAgreement', field })
const member = (title: string, field: string): Agreement => ({
  title,
  url: 'AppConfigure/GetMembershipAgreement',
  field,
})
const bill = (dataType: number): Agreement => ({
  url: 'WaterCoal/GetAgreement',
  data: { dataType },
  field: 'Content',
})

/** By the number that links give as `ids`. */
const agreements: Record<string, Agreement> = {
  0: user('用户协议', 'AppUserAgreement'),
  1: user('隐私政策', 'AppPrivacyClause'),
  2: { title: '充值卡协议', url: 'AppConfigure/GetRechargeableCardAgreement', field: 'RechargeableCardAgreement' },
  3: member('会员服务协议', 'MembershipAgreement'),
  4: member('会员自动续费规则', 'MembershipRenewalRules'),
  5: bill(1),
  6: bill(3),
  7: bill(2),
  8: bill(4),
  9: {
    title: '推荐官协议',
    url: 'PartnerLevel/GetUserMembershipInfo',
    showLoading: false,
    field: 'JoiningPartnerAgreement',
  },
  10: user('自由职业者服务合作协议', 'FreelancerAgreement'),
  99: { title: '商家入驻协议', url: 'AppConfigure/AppShopAgreement', field: 'AppShopAgreement' },
}

/** The user agreement by default. */
export const agreementOf = (ids = '') => agreements[Number(ids)] ?? agreements[0]
