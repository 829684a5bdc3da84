import type { PageRow } from './page/navigation'

export const pages: PageRow[] = [
  { path: 'pages/register/init', ownBar: true, isQuit: true, screen: () => import('./launch/EntryPage.vue') },
  { path: 'pages/register/guidance', ownBar: true, screen: () => import('./launch/GuidancePage.vue') },
  { path: 'pages/register/loading', ownBar: true, screen: () => import('./launch/ConsentPage.vue') },
  { path: 'pages/register/error', title: '朔贝乐', screen: () => import('./launch/ErrorPage.vue') },
  {
    path: 'pages/register/maintain',
    ownBar: true,
    isAlone: true,
    screen: () => import('./launch/MaintenancePage.vue'),
  },
  { path: 'pages/login/login', ownBar: true, screen: () => import('./login/LoginPage.vue') },
  {
    path: 'communityPage/loginInit/information',
    title: '基本信息',
    screen: () => import('./profile/BirthdayPage.vue'),
  },
  { path: 'communityPage/loginInit/label', title: '个性标签', screen: () => import('./profile/TagsPage.vue') },
  {
    path: 'communityPage/loginInit/personalMsg',
    title: '基本信息',
    screen: () => import('./profile/NicknamePage.vue'),
  },
]
