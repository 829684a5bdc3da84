import 'virtual:uno.css'
import { pages as accountPages } from '@/account/pages'
import { pages as localPages } from '@/local/pages'
import { pages as mallPages } from '@/mall/pages'
import { pages as merchantPages } from '@/merchant/pages'
import { pages as socialPages } from '@/social/pages'
import { pages as tripPages } from '@/trip/pages'

/** All pages but those of the shell. The first one that is opened brings this table. */
export const pages = [mallPages, accountPages, localPages, tripPages, socialPages, merchantPages].flat()
