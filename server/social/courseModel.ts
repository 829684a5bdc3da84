/*
 * Turns a table of courses, grouped by category, into the objects that the app lists and plays.
 * The order of the table's keys numbers the categories k1, k2 and so on, and the courses are then
 * flattened in that order and numbered from c1 across all categories. Each course carries its
 * category's id and its episodes as `childrenData`. All of this is built once, when the module
 * loads, so ids and dates stay as they are until the process starts again.
 */
import { stamp } from '../core/clock.ts'
import { clip } from '../core/files.ts'
import { marks } from '../mall/marks.ts'

/**
 * Milliseconds in a day, 24 × 60 × 60 × 1000. A course with daysAgo 3 is dated three days before
 * the module loaded, and from then on it ages like a real one.
 */
const DAY = 86400000

/**
 * The fields are read by position when `courses` is built, so a new field or another order has to
 * be matched there. The compiler would not notice two neighbours of one type changing places, such
 * as title and picture, or daysAgo and plays. The picture is a file name without its ending:
 * `camera+sun+palm-tree` becomes `/img/camera+sun+palm-tree.svg`. Both `about` and the text of an
 * episode go out under the name LecturerTitle, the first on the course and the second on the
 * episode.
 */
type Row = [
  title: string,
  picture: string,
  daysAgo: number,
  plays: number,
  about: string,
  /** The text of each by its clip, or by the seconds of a clip that it shows. */
  episodes: Record<string, string>,
]

/**
 * Position decides the ids. The first category holds four courses, so the second one, k2, starts
 * at c5; a fifth course in the first would push that one to c6, and an id kept elsewhere would
 * then name another course. Adding at the very end leaves the existing ids alone. A category key
 * must not be a plain whole number, because JavaScript lists such keys before all others. Within
 * one course an episode key can occur only once, though different courses may show the same clip.
 */
const rows: Record<string, Row[]> = {
  开店: [
    [
      '三分钟学会手机拍出大片',
      'camera+sun+palm-tree',
      3,
      12840,
      '不用相机，也能拍出有光、有故事的画面。跟着三段短片，从一天里最好的光线练起。',
      {
        'sunset-dolphins':
          '落日：把太阳放在画面的三分之一处\n日落前二十分钟开拍，轻点太阳旁边的天空，再把亮度往下拉一点。',
        fireworks: '夜景：靠稳栏杆，先对焦，再等烟花\n长按屏幕锁定对焦，人物站在光的前面，留出上半边天空。',
        'rainy-window': '雨天：隔着玻璃拍城市的灯光\n镜头贴近窗户，对焦在雨滴上，远处的灯自然就化开了。',
      },
    ],
    [
      '新手开店第一课：选品与定价',
      'convenience-store+label+shopping-bags',
      9,
      8623,
      '开一家小店，先想清楚卖什么、卖给谁、卖多少钱。每节一个小练习，学完就能列出自己的第一张货单。',
      {
        'headphones-unboxed': '选品：先挑一件自己愿意反复用的好物\n写下它解决的三个问题，讲不出来的，顾客也看不懂。',
        'coffee-heart': '定价：一杯咖啡的成本怎么算\n原料、房租、人工和损耗都要算进去，再留出做活动的余地。',
        'sushi-belt': '陈列：让顾客一眼看到招牌\n招牌放在视线高度，旁边只放能一起买的东西。',
      },
    ],
    [
      '短视频剪辑入门：卡点与转场',
      'clapper-board+movie-camera+mobile-phone',
      60,
      15208,
      '素材拍好了，剪成一条让人看完的短片。用手机就能完成。',
      {
        'scooter-day-and-night': '转场：从白天骑到夜里\n两个镜头里的人保持同样的大小和方向，切换时就像没有停过。',
        'above-the-clouds': '卡点：让画面跟着音乐走\n先听出重拍，再把动作最大的一帧放上去。',
      },
    ],
    [
      '开箱视频怎么拍才吸引人',
      'wrapped-gift+headphone+sparkler',
      22,
      4316,
      '好的开箱像拆礼物：先有期待，再有惊喜。',
      { 'headphones-unboxed': '从盒子到声音，一镜到底\n盒子占满画面，打开的一瞬间停半秒，再给产品一个特写。' },
    ],
  ],
  美食: [
    [
      '番茄炒蛋，一步一步学会',
      'cooking+tomato+egg',
      1,
      3260,
      '厨房里的第一道菜。三个鸡蛋、两个番茄、一把葱花，十分钟上桌。',
      {
        'course-egg-and-tomato#t=0,11': '第一步：热锅滑蛋\n油热后下蛋液，边缘凝固就往中间推，八成熟先不急着翻。',
        'course-egg-and-tomato#t=11,17': '第二步：番茄下锅\n番茄切小块，中火翻到出汁，尝一口再放盐和糖。',
        'course-egg-and-tomato#t=17,24': '第三步：撒葱花，装盘\n关火再撒葱花，颜色更绿，香味也留得住。',
      },
    ],
    [
      '嫩滑炒蛋的三个诀窍',
      'egg+cooking+mobile-phone',
      12,
      6127,
      '为什么别人炒的蛋又嫩又滑？差别只在火候、油温和一勺水。',
      { 'course-egg-and-tomato#t=2,12': '油要热，火要小，手要快\n蛋液里加一勺水再打散，下锅后十秒之内开始推。' },
    ],
    [
      '咖啡拉花：从一颗心开始',
      'hot-beverage+red-heart+teapot',
      16,
      5471,
      '奶泡打得细，手腕转得稳，第一颗心就出来了。',
      { 'coffee-heart': '一颗心\n奶缸先高后低，看到白点再靠近杯面，最后轻轻往前一收。' },
    ],
    [
      '在家煮一锅鸳鸯火锅',
      'pot-of-food+hot-pepper+leafy-green',
      25,
      7052,
      '一边红汤，一边清汤，全家人都吃得开心。',
      { 'hot-pot': '先下耐煮的，再涮容易熟的\n肉类煮开再吃，蔬菜最后放，清汤那边留给孩子。' },
    ],
    [
      '炭火烤串，不焦也不柴',
      'meat-on-bone+fire+hot-pepper',
      33,
      3894,
      '肉块大小一致，炭火分出强弱两边，就成功了一半。',
      { barbecue: '炭火正旺，翻个面再刷酱\n每面烤一分钟，酱汁等到快熟时再刷，糖就不会烤焦。' },
    ],
    [
      '生日蛋糕的叠层与装饰',
      'birthday-cake+strawberry+party-popper',
      47,
      2785,
      '给家人做一个不会塌的生日蛋糕。',
      { 'birthday-cake': '一层一层，慢慢来\n每层抹平再放下一层，放进冰箱定型半小时，最后才插蜡烛。' },
    ],
  ],
  运动: [
    [
      '在家就能做的二十分钟拉伸',
      'person-in-lotus-position-light+potted-plant+yarn',
      41,
      9964,
      '一张垫子就够。跟着画面里的圆圈呼吸：圆变大时吸气，变小时呼气。',
      {
        'course-stretch#t=0,13': '第一节：站姿呼吸与侧腰\n双脚与肩同宽，手臂向上带，身体往侧面送，不要往前倒。',
        'course-stretch#t=13,20': '第二节：前屈与下蹲\n膝盖微微弯曲，下蹲时脚跟不离地。',
        'course-stretch#t=20,28': '第三节：单腿平衡\n眼睛看着一个不动的点，站不稳就扶墙。',
      },
    ],
    [
      '久坐的人，先放松侧腰',
      'office-building+person-in-lotus-position-light+alarm-clock',
      6,
      8210,
      '坐满一小时，就站起来做一遍，只要半分钟。',
      { 'course-stretch#t=5,13': '左右各三次\n吸气时把手举高，呼气时往侧面弯，感到拉伸就停住。' },
    ],
    [
      '单腿平衡：每天练一分钟',
      'potted-plant+person-in-lotus-position-light+sun',
      30,
      2143,
      '平衡感会随年龄变差，也能练回来。',
      { 'course-stretch#t=20,28': '像树一样站着\n脚掌贴在小腿上，不要压膝盖，左右各三十秒。' },
    ],
    [
      '晨跑第一周：怎么跑不累',
      'running-shoe+sun+cherry-blossom',
      19,
      11375,
      '跑得慢，才跑得久。第一周的目标只有一个：明天还想跑。',
      { 'morning-run': '能说话的速度，就是对的速度\n跑三分钟，走一分钟，重复六次，回家再喝水拉伸。' },
    ],
    [
      '夜里骑行，安全要看得见',
      'bicycle+light-bulb+high-voltage',
      52,
      4608,
      '天黑以后，别人看见你，比你看见别人更重要。',
      { 'scooter-day-and-night': '前白后红，再加一件反光背心\n出发前试一遍灯和刹车，路口减速，不与大车并行。' },
    ],
  ],
  科普: [
    [
      '水从哪里来，又到哪里去',
      'droplet+cloud-with-rain+snow-capped-mountain',
      5,
      7318,
      '黑板上的一滴水，会走过大海、天空和高山。适合和六岁以上的孩子一起看。',
      {
        'course-water-cycle#t=2,10': '第一课：大海和高山\n地球上的水大多在海里，山上的雪和冰也是水。',
        'course-water-cycle#t=10,14': '第二课：太阳把水带上天空\n水晒热了会变成看不见的水汽，慢慢往上升。',
        'course-water-cycle#t=14,24': '第三课：云、雨和回家的路\n水汽遇冷变成云，云重了就下雨，雨水顺着山流回大海。',
      },
    ],
    [
      '云是怎么长出来的',
      'cloud+airplane+sun',
      14,
      5236,
      '抬头看看今天的云，它昨天可能还在海里。',
      { 'course-water-cycle#t=12,20': '看得见的云，是看不见的水汽变的\n往冷玻璃上哈一口气，你也能做出一小片云。' },
    ],
    [
      '落日为什么是红色的',
      'sun+sailboat+dolphin',
      36,
      6689,
      '同一个太阳，中午发白，傍晚发红。答案在空气里。',
      { 'sunset-dolphins': '光走了更远的路\n傍晚的阳光要穿过更厚的空气，蓝光散在半路，红光走到了最后。' },
    ],
    [
      '一粒种子需要什么',
      'tulip+seedling+droplet',
      27,
      3472,
      '水、空气、合适的温度，还有一点耐心。',
      { 'flower-opens': '浇浇水，等一朵花开\n泥土表面干了再浇，花盆每周转半圈，茎就不会长歪。' },
    ],
    [
      '电动车电池的正确充法',
      'battery+high-voltage+motor-scooter',
      28,
      20315,
      '充电不进楼道，电池才用得久，家人也放心。',
      { 'battery-swap': '没电不用等，换一块就走\n换电柜会检查每一块电池；自己充电要用原装充电器，充满就拔。' },
    ],
  ],
  英语: [
    [
      '跟着鹦鹉学单词',
      'parrot+books+red-apple',
      2,
      9451,
      '鹦鹉说一遍，孩子跟一遍，翻开卡片看看说对了没有。',
      {
        'course-first-words#t=0,10': 'Apple and cat\n苹果和小猫。先听，再指着卡片说出来。',
        'course-first-words#t=10,17': 'Sun and fish\n太阳和小鱼。fish 的最后一个音像在说“嘘”。',
        'course-first-words#t=17,26': 'Umbrella, and all together\n雨伞。最后把五张卡片连起来说一遍。',
      },
    ],
    [
      '水果和动物，用英语怎么说',
      'red-apple+cat-face+banana',
      11,
      3908,
      '每天两个词，一个月就是六十个。',
      { 'course-first-words#t=2,10': 'This is an apple\n元音开头的词前面用 an，其他的用 a。' },
    ],
    [
      '天气英语：太阳、雨伞和出门',
      'umbrella+sun+cloud-with-rain',
      38,
      2567,
      '出门前说一句今天的天气。',
      { 'course-first-words#t=10,21': 'It is sunny today\n晴天说 sunny，下雨说 rainy，记得带上 umbrella。' },
    ],
    [
      '旅行英语：机场里的十句话',
      'airplane+backpack+globe-showing-asia-australia',
      44,
      5820,
      '从换登机牌到找行李，十句话够用一路。',
      { 'above-the-clouds': 'A window seat, please\n想坐窗边就说这一句；听不清时说 Could you say that again?' },
    ],
  ],
}

/** The course categories. */
export const courseClasses = Object.keys(rows).map((DicContent, index) => ({ DicId: `k${index + 1}`, DicContent }))

/** All courses. Lists leave out the description and the episodes. */
export const courses = courseClasses
  .flatMap(({ DicId, DicContent }) => rows[DicContent].map(row => ({ DicId, row })))
  .map(({ DicId, row: [CourseName, picture, daysAgo, PlayNum, LecturerTitle, episodes] }, index) => ({
    Id: `c${index + 1}`,
    DicId,
    CourseName,
    CourseUrl: `/img/${picture}.svg`,
    CreationTimeFormat: stamp(Date.now() - daysAgo * DAY),
    PlayNum,
    LecturerTitle,
    childrenData: Object.entries(episodes).map(([film, text]) => {
      // The key is cut at `#`: `course-egg-and-tomato#t=11,17` gives the clip's name and
      // `t=11,17`, while `fireworks` gives a name alone and leaves `seconds` undefined. Episodes
      // keep the order in which the table lists them.
      const [name, seconds] = film.split('#')
      // clip gets the bare name, and the seconds go back on behind its result as a media fragment,
      // which tells a player to show just 11 to 17, for example. Without the check, a whole clip
      // would end in `#undefined`.
      return { CourseUrl: clip(name) + (seconds ? `#${seconds}` : ''), LecturerTitle: text }
    }),
  }))

/**
 * Gives undefined for an unknown id, so callers have to handle that. What it returns is the shared
 * object from `courses` and not a copy: a change to it shows up for everyone until the next start.
 */
export const findCourse = (id: string) => courses.find(({ Id }) => Id === id)

/**
 * Made once with the module, so all importers work on the same marks.
 */
export const likedCourses = marks()
