import { perUser } from '../core/accounts.ts'
import { type Call, type Controller, refuse, signedIn } from '../core/call.ts'
import { storedFile } from '../core/files.ts'

/** The kinds of problems in complaints (1) and in suggestions about the app (2). */
const problems: Record<number, string[] | undefined> = {
  1: ['欺诈骗钱', '骚扰、辱骂', '色情低俗', '发布广告', '售卖假货', '冒充他人', '其他'],
  2: ['功能异常', '产品建议', '支付问题', '订单与物流', '账号与安全', '其他'],
}
const problemsFor = (call: Call) => problems[call.number('ComplaintType')] ?? refuse('投诉类型有误')

const complaintsOf = perUser((): object[] => [])

export const complaints: Controller = {
  'Complaint/AddComplaintInit': signedIn(call => ({
    ComplaintProblem: { ComplaintProblemList: problemsFor(call) },
  })),
  'Complaint/AddComplaint': signedIn(call => {
    const ComplaintProblem = call.text('ComplaintProblem')
    const ComplaintContent = call.text('ComplaintContent')
    const PictureList = call.list('PictureList')
    if (!problemsFor(call).includes(ComplaintProblem)) refuse('请选择问题类型')
    if (!ComplaintContent || [...ComplaintContent].length > 200) refuse('请用1到200字描述您的问题')
    if (PictureList.length > 9) refuse('最多上传9张图片')
    if (!PictureList.every(storedFile)) refuse('图片已失效，请重新上传')
    complaintsOf(call.user).push({
      ComplaintProblem,
      ComplaintContent,
      PictureList,
      ChatUserId: call.text('ChatUserId'),
      ChatShopId: call.text('ChatShopId'),
    })
  }),
}
