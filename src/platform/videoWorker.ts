import { toMp4 } from './video'

/** Nothing comes back when the phone can't. */
addEventListener('message', async ({ data, ports: [answer] }: MessageEvent<Parameters<typeof toMp4>>) =>
  answer.postMessage(await toMp4(...data).catch(() => undefined)),
)
