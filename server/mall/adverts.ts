const ground = (from: string, to: string) => ({ colors: [from, to] as [string, string], width: 702, height: 246 })
const level = { title: '', text: '', ink: '' }

/** The banners of the discover tab, and the backgrounds of the recommenders' level cards. */
export const adverts = {
  course: {
    title: '开店第一课',
    text: '每周三场直播，从选品讲到发货',
    picture: 'graduation-cap',
    ink: '#1d3f8c',
    ...ground('#dfe9ff', '#a9c6ff'),
  },
  filming: {
    title: '手机也能拍大片',
    text: '三步学会布光、构图和剪辑',
    picture: 'movie-camera',
    ink: '#6b2a12',
    ...ground('#ffe9d6', '#ffc09a'),
  },
  'gift-bag': { ...level, picture: 'confetti-ball', ...ground('#ff9a6a', '#ff5a45') },
  'level-0': { ...level, picture: 'seedling', ...ground('#f1f3f6', '#dfe3e9') },
  'level-1': { ...level, picture: 'star', ...ground('#fff3cf', '#ffd978') },
  'level-2': { ...level, picture: 'four-leaf-clover', ...ground('#dcf5e6', '#97dcb5') },
  'level-3': { ...level, picture: 'gem-stone', ...ground('#e0ecff', '#a5c8ff') },
  'level-4': { ...level, picture: 'crown', ...ground('#efe3cc', '#cfb184') },
}
