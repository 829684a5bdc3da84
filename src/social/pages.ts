import type { PageRow } from '@/shell/page/navigation'

export const pages: PageRow[] = [
  { path: 'pages/pageTab/community', ownBar: true, isTabBar: true, isQuit: true, pullDown: true },
  { path: 'pages/vertical-swiper/vertical-swiper', ownBar: true, isTabBar: true, isQuit: true, lightText: true },
  { path: 'navPage/vertical-swiper/vertical-swiper', title: 'vertical-swiper', lightText: true },
  { path: 'communityPage/news/news', ownBar: true },
  { path: 'communityPage/studydetailes/studydetailes', ownBar: true, lightText: true },
  { path: 'communityPage/studydetailes/studysearch', ownBar: true },
  { path: 'communityPage/publish/publish', ownBar: true },
  { path: 'communityPage/publish/playvideo', ownBar: true },
  { path: 'communityPage/publish/circlevideo', ownBar: true, lightText: true },
  { path: 'communityPage/publish/comment', title: '详情' },
  { path: 'communityPage/publish/circle', title: '圈子', pullDown: true, button: 'icon:add-line' },
  { path: 'communityPage/mine/myVideo/videoDetail', ownBar: true, pullDown: true },
  { path: 'communityPage/mine/myVideo/videos', title: '我的视频' },
  { path: 'communityPage/mine/myVideo/attentionPage', title: '关注' },
  { path: 'communityPage/mine/myVideo/beanPage', title: '粉丝' },
]
