/*
 * Serves the help section: questions with answers, complaints, and the list of videos with the
 * files themselves. The list of questions hands out ids that the lookup of a single answer takes
 * apart again, so both must agree on how they are built. The video addresses and the route that
 * serves them share one folder prefix. Complaints are kept in memory, while their pictures go to
 * the file store.
 */
import { randomUUID } from 'node:crypto'
import { fileURLToPath } from 'node:url'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { paged, refuse } from '../core/call.ts'
import { storeFile } from '../core/files.ts'
import type { TripController } from './controller.ts'

const FOLDER = '/trip-static/videos/'
/**
 * The keys are also the file names, as in rent.mp4, and their order gives the ids.
 */
const videos = { rent: '扫码租车', charge: '电池充电', swap: '扫码换电', back: '归还设备' }

const CHARGE = '<p>请先检查充电器的指示灯和两端插头，再换一个插座试试。</p>'
/** Questions by the number of their topic, with their answers. */
const questions: Record<number, [headline: string, content: string][]> = {
  1: [
    ['如何更换绑定的手机号？', '<p>请在“我的 - 设置 - 更换手机号”中更换，下次登录即可使用新号码。</p>'],
    ['登录后看不到之前的订单？', '<p>请确认使用的是下单时的手机号。团租账号与个人账号的订单分开显示。</p>'],
  ],
  2: [
    ['下单后多久可以取消？', '<p>下单<b>二十分钟</b>后店铺仍未绑定设备，即可取消订单。取消后不收取任何费用。</p>'],
    ['押金什么时候退还？', '<p>归还设备并结算后，押金立即退回钱包，可以申请提现。</p>'],
    ['订单为什么被冻结？', '<p>租金超过账户余额时订单会冻结，补足欠费后自动恢复。</p>'],
  ],
  3: [['充电宝如何归还？', '<p>将充电宝插回任意机柜的空槽，听到提示音后即归还成功。</p>']],
  4: [
    ['电池充不进电怎么办？', `${CHARGE}<p>仍然充不进电时，请把电池带到店铺检查。</p>`],
    ['骑行途中突然断电怎么办？', '<p>请先靠边停车，查看剩余电量，电量不足时到附近电柜或店铺换电。</p>'],
  ],
  15: [['客服的工作时间是？', '<p>客服热线每天 09:00 至 21:00 接听。</p>']],
}
const complaints: object[] = []

export const help: TripController = {
  '/PopConsult/EQuestionList'(call) {
    const topic = call.number('typeId')
    // The second question of topic 2 gets 201. Ids are given before paging, so they don't depend
    // on the page, but reordering the questions changes them. A topic has room for 100.
    const voList = (questions[topic] ?? []).map(([headline], at) => ({ id: topic * 100 + at, headline }))
    return { voList: paged(voList, call).List }
  },
  '/PopConsult/selectEQById'(call) {
    const id = call.number('id')
    const [headline, content] = questions[Math.floor(id / 100)]?.[id % 100] ?? refuse('该问题不存在')
    return { headline, content }
  },
  async '/PopConsult/addComplaint'(call) {
    // The second argument of map keeps call as `this` inside its text method.
    const [contactWay, describe, typeId, userName] = ['contactWay', 'describe', 'typeId', 'userName'].map(
      call.text,
      call,
    )
    if (!contactWay || !describe || !userName) refuse('请填写完整')
    const picture = `Upload/Image/Complaint/${randomUUID()}`
    // Stored first, so that a failure here leaves no complaint without its picture.
    await storeFile(picture, call.get('file'))
    complaints.push({ contactWay, describe, typeId, userName, picture })
  },
  '/OperationVideo/selectAll': () =>
    Object.entries(videos).map(([file, videoName], index) => ({
      id: index + 1,
      url: `${FOLDER}${file}.mp4`,
      videoName,
    })),
}

/** The video files, with range requests. */
export const tripVideos = new Hono()
tripVideos.get(
  `${FOLDER}*`,
  serveStatic({
    root: fileURLToPath(new URL('videos', import.meta.url)),
    // Keeps the last slash of the prefix: /trip-static/videos/rent.mp4 becomes /rent.mp4 below the
    // root.
    rewriteRequestPath: path => path.slice(FOLDER.length - 1),
  }),
)
