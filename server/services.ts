import { type Context, Hono } from 'hono'
import { compress } from 'hono/compress'
import { accountControllers, accountRoutes } from './account/index.ts'
import { accountByToken } from './core/accounts.ts'
import { Call, type Controller, Refusal } from './core/call.ts'
import { fileRoutes } from './core/files.ts'
import { drawing } from './core/stills.ts'
import { ridePicture } from './core/tripPictures.ts'
import { localControllers, localRoutes } from './local/index.ts'
import { mallControllers, mallRoutes } from './mall/index.ts'
import { merchantControllers } from './merchant/index.ts'
import { shellControllers, shellRoutes } from './shell/index.ts'
import { socialControllers } from './social/index.ts'
import { rentalControllers, tripControllers, tripSite, tripVideos } from './trip/index.ts'

export const actions = new Map(
  [
    ...shellControllers,
    ...mallControllers,
    ...accountControllers,
    ...tripControllers,
    ...socialControllers,
    ...localControllers,
    ...merchantControllers,
  ]
    .flatMap((controller: Controller) => Object.entries(controller))
    .map(([path, handler]) => [path.toLowerCase(), handler]),
)
export const tripActions = new Map(
  rentalControllers.flatMap(Object.entries).map(([path, handler]) => [path.toLowerCase(), handler]),
)

/** The servers of the app in one place: what a phone would reach over the network, kept in memory. */
export const services = new Hono()
services.use(compress())

/** The browser shows a text message that a phone would get. */
const tellMessage = (context: Context, { textMessage }: Call) =>
  textMessage && context.header('x-text-message', encodeURIComponent(textMessage))

services.all('/api/*', async context => {
  const path = context.req.path.slice('/api/'.length)
  const handler = actions.get(path.toLowerCase())
  if (!handler) {
    console.warn(`no such service: ${path}`)
    return context.json({ ErrorCode: 404, Data: null, Msg: '该服务暂未开通' })
  }
  const type = context.req.header('content-type') ?? ''
  const isForm = /^(multipart\/|application\/x-www-form-urlencoded)/.test(type)
  const body =
    context.req.method === 'GET'
      ? undefined
      : isForm
        ? await context.req.parseBody({ all: true })
        : await context.req.json().catch(() => ({}))
  const token = context.req.header('token') ?? ''
  const fields = { ...context.req.query(), ...(body && !Array.isArray(body) ? body : {}) }
  const call = new Call(fields, body, token, accountByToken(token))
  call.origin = new URL(context.req.url).origin
  try {
    const Data = (await handler(call)) ?? null
    tellMessage(context, call)
    return context.json({ ErrorCode: 200, Success: true, Data, Msg: call.message })
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    // a token that nobody knows any more has expired; no token at all was never a login
    const ErrorCode = error.code === 401 && token ? 403 : error.code
    return context.json({ ErrorCode, Success: false, Data: null, Msg: error.message })
  }
})

services.route('/', tripSite)
services.route('/', tripVideos)
services.all('/trip-api/*', async context => {
  const path = context.req.path.slice('/trip-api'.length)
  const handler = tripActions.get(path.toLowerCase())
  if (!handler) {
    console.warn(`no such rental service: ${path}`)
    return context.json({ success: false, state: 'error', msg: '该服务暂未开通', data: null })
  }
  const isJson = context.req.header('content-type')?.includes('json')
  const body = context.req.method === 'GET' ? {} : await (isJson ? context.req.json() : context.req.parseBody())
  const call = new Call({ ...context.req.query(), ...body }, body)
  try {
    const data = await handler(call, context.req.header('authorization') ?? '')
    tellMessage(context, call)
    return context.json({ success: true, state: 'success', code: 1, msg: '', data: data ?? null })
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return context.json({ success: false, state: 'error', code: 0, msg: error.message, data: null })
  }
})

services.get('/img/:name', context => {
  context.header('cache-control', 'public, max-age=31536000, immutable')
  context.header('content-type', 'image/svg+xml')
  return context.body(drawing(context.req.param('name').split('.')[0]))
})

services.get('/trip-static/*', context => {
  const drawing = ridePicture(context.req.path.split('/').at(-1)!)
  if (!drawing) return context.notFound()
  context.header('cache-control', 'public, max-age=31536000, immutable')
  context.header('content-type', 'image/svg+xml')
  return context.body(drawing)
})

for (const routes of [fileRoutes, shellRoutes, mallRoutes, accountRoutes, localRoutes]) services.route('/', routes)

services.onError((error, context) => {
  console.error(error)
  return context.text('服务出错', 500)
})
