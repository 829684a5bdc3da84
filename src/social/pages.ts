import type { PageRow } from '@/shell/page/navigation'

export const pages: PageRow[] = [
  {
    path: 'pages/pageTab/community',
    ownBar: true,
    isTabBar: true,
    isQuit: true,
    pullDown: true,
    screen: () => import('./discover/DiscoverPage.vue'),
  },
  {
    path: 'pages/vertical-swiper/vertical-swiper',
    ownBar: true,
    isTabBar: true,
    isDark: true,
    isQuit: true,
    lightText: true,
    screen: () => import('./video/VideoFeedPage.vue'),
  },
  {
    path: 'navPage/vertical-swiper/vertical-swiper',
    ownBar: true,
    lightText: true,
    screen: () => import('./video/PlayerPage.vue'),
  },
  { path: 'communityPage/news/news', title: '新闻', ownBar: true, screen: () => import('./news/NewsPage.vue') },
  {
    path: 'communityPage/studydetailes/studydetailes',
    ownBar: true,
    lightText: true,
    screen: () => import('./courses/CoursePage.vue'),
  },
  {
    path: 'communityPage/studydetailes/studysearch',
    ownBar: true,
    screen: () => import('./courses/SearchPage.vue'),
  },
  { path: 'communityPage/publish/publish', ownBar: true, screen: () => import('./posts/PublishPage.vue') },
  { path: 'communityPage/publish/playvideo', ownBar: true, screen: () => import('./posts/PickedVideoPage.vue') },
  {
    path: 'communityPage/publish/circlevideo',
    ownBar: true,
    lightText: true,
    screen: () => import('./posts/VideoPage.vue'),
  },
  {
    path: 'communityPage/publish/comment',
    title: '详情',
    ownBar: true,
    screen: () => import('./posts/PostPage.vue'),
  },
  {
    path: 'communityPage/publish/circle',
    title: '圈子',
    pullDown: true,
    button: '发布动态',
    icon: () => import('~icons/mingcute/camera-2-line'),
    screen: () => import('./posts/CirclePage.vue'),
  },
  {
    path: 'communityPage/mine/myVideo/videoDetail',
    ownBar: true,
    pullDown: true,
    screen: () => import('./person/UserHomePage.vue'),
  },
  {
    path: 'communityPage/mine/myVideo/videos',
    title: '我的视频',
    screen: () => import('./person/MyVideosPage.vue'),
  },
  {
    path: 'communityPage/mine/myVideo/attentionPage',
    title: '关注',
    screen: () => import('./person/FollowersPage.vue'),
  },
  {
    path: 'communityPage/mine/myVideo/beanPage',
    title: '粉丝',
    screen: () => import('./person/FollowersPage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/myShopping',
    ownBar: true,
    screen: () => import('./publish/GoodsPickerPage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/uploadingVideo',
    isInner: true,
    ownBar: true,
    screen: () => import('./publish/PublishVideoPage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/storePromotion',
    ownBar: true,
    screen: () => import('./publish/ShopsPage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/storePackage',
    isInner: true,
    ownBar: true,
    screen: () => import('./publish/MealsPage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/storeSearch',
    ownBar: true,
    screen: () => import('./publish/ShopSearchPage.vue'),
  },
  {
    path: 'communityPage/mine/store/myStore/packageSearch',
    ownBar: true,
    screen: () => import('./publish/MealSearchPage.vue'),
  },
]
