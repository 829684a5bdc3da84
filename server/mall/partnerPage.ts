import { html } from 'hono/html'

type Content = ReturnType<typeof html>

/**
 * A web page of another company that the app shows in a frame. Its links replace the history entry, so that one step
 * back leaves it.
 */
export const partnerPage = (title: string, color: string, content: Content) =>
  html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>${title}</title>
      <style>
        body {
          margin: 0;
          color: #1f2329;
          background: #f5f6f8;
          font: 14px/1.7 sans-serif;
        }
        header {
          padding: 14px 16px;
          color: #fff;
          background: ${color};
          font-size: 16px;
          font-weight: 600;
        }
        section {
          margin: 12px;
          padding: 16px;
          border-radius: 12px;
          background: #fff;
        }
        h2,
        p {
          margin: 0;
        }
        h2 {
          font-size: 16px;
        }
        p {
          color: #8a9099;
        }
        b {
          color: #1f2329;
          font-size: 30px;
        }
        button {
          width: 100%;
          margin-top: 14px;
          padding: 11px;
          border: 0;
          border-radius: 99px;
          color: #fff;
          background: ${color};
          font-size: 15px;
        }
      </style>
      <header>${title}</header>
      ${content}
      <script>
        addEventListener('click', async ({ target }) => {
          if (!target.dataset.post) return
          target.disabled = true
          const answer = await fetch(target.dataset.post, { method: 'POST' })
          location.replace(await answer.text())
        })
      </script>
    </html>`
