import { type Controller, paged } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { clip } from '../core/files.ts'

const HOUR = 3600000

/** Posts to copy: `media` are names of pictures, or a clip. */
const posts: [author: string, portrait: string, text: string, media: string][] = [
  [
    '朔贝数码旗舰店',
    'headphone',
    '月光白到货！一次充电听一周，地铁里也像在家一样安静。会员价 268.5 元，前 50 单送收纳包～',
    'room:headphone+potted-plant headphone headphone+mobile-phone+backpack',
  ],
  [
    '福华路骑行店',
    'motor-scooter+battery+high-voltage',
    '从白天骑到夜里，带狗子兜风。\n周末租车第二天半价，头盔免费借。',
    'scooter-day-and-night.webm',
  ],
  [
    '豆蔻手冲咖啡',
    'hot-beverage+teapot',
    '拉花拉出一颗心，早安。\n八点前到店，第二杯半价，只给早起的你。',
    'coffee-heart.webm',
  ],
  [
    '慢时光花房',
    'tulip+potted-plant',
    '郁金香开了第一波。今天下单，明天早上送到办公室，卡片上的话我们手写。',
    'park:tulip+potted-plant room:bouquet+teapot tulip bouquet cherry-blossom room:potted-plant+books',
  ],
  [
    '老街重庆火锅',
    'pot-of-food+hot-pepper',
    '咕嘟咕嘟，今晚就吃鸳鸯锅。\n四人套餐 198 元，含一份手切牛肉。带上这条内容到店，送冰粉一碗。',
    'hot-pot.webm',
  ],
  ['', '', '早安，新的一天从一句谢谢开始：谢谢你来，谢谢你再来。', ''],
  [
    '小蓝换电',
    'battery+high-voltage',
    '没电不用等，换一块就走。扫码开门、放旧取新，一分钟继续上路。',
    'battery-swap.webm',
  ],
  [
    '云朵烘焙工坊',
    'birthday-cake+strawberry',
    '一层一层，许个愿再吹蜡烛。\n提前一天预订，免费写名字。',
    'birthday-cake.webm',
  ],
  [
    '毛球宠物生活馆',
    'poodle',
    '换季掉毛的小朋友看过来：洗护加梳毛 88 元，送一次剪指甲。',
    'park:poodle+herb room:cat+yarn dog-face+bone cat-face+fish',
  ],
  ['喵星人驿站', 'cat-face', '毛线球：这一局算我赢。\n周日下午来店里陪它们玩，门票就是一罐猫粮。', 'cat-and-wool.webm'],
  [
    '轻弹运动',
    'running-shoe',
    '晨跑第一双鞋，不用贵，要合脚。到店免费测足弓，三十天内不合脚包换。',
    'park:running-shoe+cherry-blossom running-shoe running-shirt+running-shoe',
  ],
  ['珠江夜烧烤', 'meat-on-bone+fire', '炭火正旺，翻个面刷点酱。晚上九点以后，啤酒买一送一。', 'barbecue.webm'],
  ['转角白日咖啡', 'hot-beverage+cookie', '下雨天也有人为你留灯。凭雨伞点单，热饮减五元。', 'rainy-window.webm'],
  [
    '朔贝乐',
    'party-popper',
    '周末清单：骑一段海边的路，吃一顿想了很久的饭，拍一张会笑的照片。',
    'coast:woman-biking-light+palm-tree street:steaming-bowl+red-paper-lantern park:camera+cherry-blossom coast:tropical-drink+palm-tree',
  ],
]

const pictureOf = (name: string) => `/img/${name}.svg`

const listed = posts.map(([UserName, portrait, DynamicText, media], index) => {
  const isVideo = media.endsWith('.webm')
  const DynamicResourceUrls = isVideo
    ? [clip(media.replace('.webm', ''))]
    : media.split(' ').filter(Boolean).map(pictureOf)
  return {
    Id: `m${index + 1}`,
    UserName,
    UserPicture: portrait && pictureOf(portrait),
    CreationTime: stamp(Date.now() - (3 + index * 17) * HOUR),
    DynamicText,
    ResourceType: isVideo ? 1 : media ? 0 : 2,
    DynamicResourceUrls,
    PreviewDynamicResourceUrls: DynamicResourceUrls,
    VideoWide: isVideo ? 432 : 0,
    VideoHeight: isVideo ? 768 : 0,
  }
})

/** Albums by name: the background of their pictures, then what each shows. */
const albums = Object.entries({
  海边: 'coast woman-biking-light+palm-tree tropical-drink+palm-tree sailboat+palm-tree dolphin+sailboat camera+palm-tree bicycle+palm-tree beach-with-umbrella+palm-tree guitar+palm-tree coconut+palm-tree backpack+sailboat cat+palm-tree motor-scooter+palm-tree swan+sailboat',
  夜景: 'street motor-scooter+red-paper-lantern steaming-bowl+red-paper-lantern bubble-tea+red-paper-lantern ferris-wheel taxi+vertical-traffic-light camera+ferris-wheel bus+vertical-traffic-light bicycle+red-paper-lantern',
  公园: 'park poodle+tulip tulip+cherry-blossom kite+evergreen-tree bicycle+cherry-blossom seedling+tulip balloon+evergreen-tree running-shoe+cherry-blossom sunflower+evergreen-tree',
  居家: 'room hot-beverage+potted-plant books+teapot cat+yarn headphone+potted-plant birthday-cake+wrapped-gift teapot+potted-plant violin+books',
  美食: 'room pot-of-food+hot-pepper shortcake+strawberry sushi+teapot steaming-bowl+leafy-green dumpling+teapot croissant+hot-beverage hamburger+french-fries',
  节日: 'street wrapped-gift+party-popper red-paper-lantern moon-cake+red-paper-lantern bouquet+red-heart birthday-cake+party-popper firecracker+red-envelope',
  宠物: 'park dog-face+bone cat-face+fish poodle+cherry-blossom rabbit-face+carrot hamster+sunflower parrot+evergreen-tree',
}).map(([DicContent, text], index) => {
  const [place, ...pictures] = text.split(' ')
  return {
    DicId: `p${index + 1}`,
    DicContent,
    pictures: pictures.map(names => ({ ImageUrl: pictureOf(`${place}:${names}`) })),
  }
})

export const library: Controller = {
  'Community/GetCommunityMaterialClase': () => [
    { DicId: 'posts', DicContent: '朋友圈素材' },
    { DicId: 'pictures', DicContent: '精美图库' },
  ],
  'Community/GetCommunityDynamicList': call => paged(listed, call),
  'Community/GetCommunityMaterialClaseByPid': call =>
    call.text('id') === 'pictures' ? albums.map(({ DicId, DicContent }) => ({ DicId, DicContent })) : [],
  'Community/GetCommunityMaterialImgByDic'(call) {
    const id = call.record('search').text('id')
    return paged(albums.find(({ DicId }) => DicId === id)?.pictures ?? [], call)
  },
}
