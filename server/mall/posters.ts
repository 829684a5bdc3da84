import { Hono } from 'hono'
import { thing } from '../core/pictures.ts'
import { adverts } from './adverts.ts'
import { activityRule } from './cart.ts'

interface Poster {
  title: string
  text: string
  button?: string
  picture: string
  colors: [string, string]
  ink: string
  width: number
  height: number
}

const wide = { width: 702, height: 260 }
const small = { width: 300, height: 186 }
const warm = { colors: ['#ffe3c7', '#ffc3b0'] as [string, string], ink: '#7a2b12' }
const [firstRule] = activityRule.PlatformDiscountRules

/** The pictures of the adverts. */
export const posters: Record<string, Poster> = {
  festival: {
    title: `品质${activityRule.ActivityName}`,
    button: '立即抢购',
    picture: 'wrapped-gift',
    ...warm,
    ...wide,
    text: `活动商品每满 ${firstRule.ConsumptionAmount} 减 ${firstRule.PreferentialAmount}`,
  },
  riding: {
    title: '绿色出行月',
    text: '电动车、换电、充电一站搞定',
    button: '去看看',
    picture: 'motor-scooter',
    colors: ['#d7f5e3', '#9fe3c1'],
    ink: '#0f5a36',
    ...wide,
  },
  member: {
    title: '朔贝会员日',
    text: '会员专享价，买得多省得多',
    button: '开通会员',
    picture: 'gem-stone',
    colors: ['#e9e2ff', '#bfd1ff'],
    ink: '#3a2b8c',
    ...wide,
  },
  activity: {
    title: '全城活动周',
    text: '附近好店、精选好物，每天都有新优惠',
    picture: 'party-popper',
    colors: ['#ffeebf', '#ffd08a'],
    ink: '#7a4a05',
    width: 702,
    height: 200,
  },
  /** The head of the activity page. */
  week: {
    title: '全城活动周',
    text: '精选好物，抢完即止',
    picture: 'shopping-bags',
    colors: ['#ffe9b0', '#ff9d6e'],
    ink: '#7a2b12',
    width: 750,
    height: 510,
  },
  special: {
    title: '天天特价',
    text: '低至 5 折',
    picture: 'label',
    ...warm,
    ...small,
  },
  flash: {
    title: '限时抢购',
    text: '每十分钟一场',
    picture: 'alarm-clock',
    colors: ['#ffe0e0', '#ffb3b8'],
    ink: '#8c1d24',
    ...small,
  },
  brand: {
    title: '朔贝数码',
    text: '旗舰店人气第一',
    picture: 'trophy',
    colors: ['#e6efff', '#c3d7ff'],
    ink: '#1d3f8c',
    ...small,
  },
  ...adverts,
}

function draw({ title, text, button, picture, colors, ink, width, height }: Poster) {
  const isWide = width > 400
  const size = isWide ? [44, 24] : [30, 19]
  const left = isWide ? 36 : 18
  const top = height / 2 - (button ? 34 : 4)
  const side = height * (isWide ? 0.8 : 0.5)
  const sign = button
    ? `<rect x="${left}" y="${top + 62}" width="156" height="50" rx="25" fill="#e0131c"/><text x="${left + 78}" y="${top + 95}" fill="#fff" font-size="24" text-anchor="middle">${button}</text>`
    : ''
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}" font-family="'PingFang SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif">
<linearGradient id="ground"><stop stop-color="${colors[0]}"/><stop offset="1" stop-color="${colors[1]}"/></linearGradient>
<path fill="url(#ground)" d="M0 0h${width}v${height}H0z"/>
<circle cx="${width - side * 0.65}" cy="${height - side * 0.55}" r="${side * 0.62}" fill="#fff" opacity=".35"/>
<svg x="${width - side * 1.15}" y="${height - side * 1.05}" width="${side}" height="${side}" viewBox="0 0 32 32">${thing(picture, 'width="32" height="32"')}</svg>
<text x="${left}" y="${top}" fill="${ink}" font-size="${size[0]}" font-weight="700">${title}</text>
<text x="${left}" y="${top + size[1] + 14}" fill="${ink}" font-size="${size[1]}" opacity=".75">${text}</text>${sign}</svg>`
}

export const posterRoutes = new Hono()
posterRoutes.get('/img/advert/:name', context => {
  const found = posters[context.req.param('name').split('.')[0]]
  if (!found) return context.notFound()
  context.header('cache-control', 'public, max-age=31536000, immutable')
  context.header('content-type', 'image/svg+xml')
  return context.body(draw(found))
})
