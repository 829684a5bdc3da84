import { type Controller, paged, refuse } from '../core/call.ts'
import { stamp } from '../core/clock.ts'

const DAY = 86400000

/** A paragraph that begins with "/img/" is a picture. */
const rows: [hoursAgo: number, title: string, picture: string, paragraphs: string[]][] = [
  [
    2,
    '大梅沙海滨栈道重新开放，全程十二公里可骑行',
    'coast:woman-biking-light+palm-tree',
    [
      '经过四个月的修缮，大梅沙到盐田港的海滨栈道今天上午重新开放。栈道加宽到六米，步行和骑行分开，全程十二公里都能看到海。',
      '/img/coast:woman-biking-light+palm-tree+sailboat.svg',
      '<b>怎么去：</b>地铁8号线大梅沙站A口出来步行三分钟。沿途有五处共享电动车停放点和两座换电柜，扫码就能用。',
      '<b>什么时候去：</b>每天六点到二十二点开放。摄影爱好者说，日落前半小时的光线最好。',
    ],
  ],
  [
    9,
    '全城新增三十座换电柜，外卖骑手五分钟内可达',
    'street:motor-scooter+battery',
    [
      '福田、南山和罗湖的三十座新换电柜本周陆续启用。骑手扫码后柜门自动打开，放进旧电池，取走满电的一块，全程不到一分钟。',
      '/img/street:motor-scooter+battery+high-voltage.svg',
      '新柜子装有温度感应和自动灭火装置，每块电池入柜时都会检查，不合格的不再租出。',
      '<ul><li>福田：会展中心、福民路、梅林一村等十二处</li><li>南山：科技园、后海、西丽等十一处</li><li>罗湖：东门、翠竹等七处</li></ul>',
    ],
  ],
  [
    26,
    '周末市集来了：八十家小店，从手冲咖啡到手工木器',
    'park:hot-beverage+potted-plant+bouquet',
    [
      '本周六和周日，莲花山公园南门有一场露天市集。八十家小店带来咖啡、面包、陶器和木作，很多店主平时只在网上开店。',
      '/img/park:hot-beverage+potted-plant+bouquet.svg',
      '现场可以免费体验拉花和插花，每场二十人，在服务台领号。自带水杯买咖啡减三元。',
      '市集从上午十点开到晚上八点，下雨改到室内。',
    ],
  ],
  [
    50,
    '电动车充电新规下月施行：楼道里不能再充电',
    'street:battery+high-voltage+bicycle',
    [
      '下月一日起，电动自行车不得在楼道、电梯间和室内充电。各社区已经建好四千多处充电桩，价格统一公示。',
      '<h3>三件事要记住</h3><ol><li>只用原装充电器，充满及时拔下。</li><li>电池鼓包、进水或摔过，先去门店检查。</li><li>不私自改装电池和线路。</li></ol>',
      '/img/street:battery+high-voltage+bicycle.svg',
      '在应用里打开“充电桩”，可以看到离家最近的空闲插座。',
    ],
  ],
  [
    74,
    '社区图书馆延长到晚上十点，自习座位可以预约',
    'room:books+potted-plant+teapot',
    [
      '从本周起，全市四十六家社区图书馆周一到周五开到晚上十点。下班后借书、看书，再也不用赶时间。',
      '/img/room:books+potted-plant+teapot.svg',
      '自习座位提前一天预约，迟到半小时自动放出。儿童阅览区每周三晚上有讲故事活动，由退休老师主持。',
    ],
  ],
  [
    98,
    '流浪猫有了新家：三十二只小猫周日等你领养',
    'room:cat+yarn+potted-plant',
    [
      '周日下午两点，福田的宠物驿站举办领养日。三十二只小猫都已体检、驱虫和接种疫苗。',
      '/img/room:cat+yarn+potted-plant.svg',
      '领养人需要年满十八岁，有固定住处，并且全家人都同意。工作人员会在一个月后回访。',
      '暂时不能养猫的朋友，也可以报名周末来陪它们玩。',
    ],
  ],
  [
    125,
    '春季骑行月收官：大家一共骑了九十六万公里',
    'park:person-biking-light+cherry-blossom',
    [
      '为期三十天的春季骑行月昨天结束，两万多名市民一共骑行九十六万公里，相当于绕地球二十四圈。',
      '/img/park:person-biking-light+cherry-blossom.svg',
      '骑得最远的是一位六十八岁的退休教师，他每天清晨沿着深圳湾骑三十公里：“骑车的时候，城市是慢的。”',
    ],
  ],
  [
    150,
    '新能源公交全部装上坡道，轮椅上车不用等人帮',
    'street:bus+wheelchair-symbol',
    [
      '全市一万五千辆公交车完成改造，后门的电动坡道按一下就能放下，轮椅和婴儿车可以自己上车。',
      '/img/street:bus+vertical-traffic-light.svg',
      '车内同时增加了语音报站的音量按钮和更低的扶手。',
    ],
  ],
  [
    175,
    '端午吃什么粽子？十位老师傅选出本地人的前三名',
    'room:rice-ball+leafy-green+teapot',
    [
      '十位做了半辈子粽子的老师傅蒙眼试吃了二十六款，裹蒸粽、碱水粽和咸蛋黄肉粽进了前三。',
      '/img/room:rice-ball+leafy-green+teapot.svg',
      '师傅们的建议是：一次吃一个，配热茶；冰箱里取出来的要蒸透，不要用微波炉。',
    ],
  ],
  [
    200,
    '深圳湾来了三百只黑脸琵鹭，观鸟请保持五十米',
    'coast:swan+palm-tree',
    [
      '越冬的黑脸琵鹭陆续到达深圳湾，志愿者昨天数到三百一十二只，是十年来最多的一次。',
      '/img/coast:swan+palm-tree.svg',
      '观鸟请走木栈道，保持五十米以上的距离，不投食，不使用闪光灯和无人机。',
    ],
  ],
  [
    240,
    '夜跑的人多了，三条绿道装上感应路灯',
    'street:running-shoe+light-bulb',
    [
      '梅林、塘朗山和大沙河三条绿道的感应路灯本周亮起。有人经过时变亮，人走远后变暗，一年能省下一半的电。',
      '/img/street:running-shoe+light-bulb.svg',
      '绿道每隔五百米有一个求助按钮，按下后值班人员会立即通话。',
    ],
  ],
  [
    290,
    '老街火锅店三代人：一锅汤底熬了四十年',
    'room:pot-of-food+hot-pepper+leafy-green',
    [
      '早上五点，东门老街的火锅店已经亮灯。第三代店主把牛骨放进锅里，像父亲和爷爷那样，一熬就是八个小时。',
      '/img/room:pot-of-food+hot-pepper+leafy-green.svg',
      '店里只有九张桌子，最早的客人如今带着孙子来吃。店主说，涨过三次价，但汤底的方子没有改过一个字。',
    ],
  ],
  [
    340,
    '第一次坐飞机？机场开通老人和孩子的陪伴通道',
    'street:airplane+backpack',
    [
      '独自乘机的老人和孩子，现在可以在机场免费申请陪伴服务：从值机、安检到登机口，全程有人带路。',
      '/img/street:airplane+backpack.svg',
      '起飞前一天预约，家属可以在手机上看到走到了哪一步。',
    ],
  ],
]

const paragraph = (text: string) =>
  text.startsWith('/img/')
    ? `<p><img src="${text}" alt="" style="width:100%;height:210px;object-fit:cover;border-radius:8px"></p>`
    : /^<(ul|ol|h3)/.test(text)
      ? text
      : `<p>${text}</p>`

const articles = rows.map(([hoursAgo, Title, picture, paragraphs], index) => ({
  Id: `n${index + 1}`,
  Title,
  PreviewUrl: `/img/${picture}.svg`,
  CreationTime: stamp(Date.now() - (hoursAgo * DAY) / 24),
  Content: paragraphs.map(paragraph).join(''),
}))

export const news: Controller = {
  'Community/GetJournalismPageList': call =>
    paged(
      articles.map(({ Content, ...row }) => row),
      call,
    ),
  'Community/GetJournalismDetails': call =>
    articles.find(({ Id }) => Id === call.text('id')) ?? refuse('文章不存在或已下架'),
}
