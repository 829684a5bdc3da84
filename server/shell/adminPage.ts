import { Hono } from 'hono'
import { html } from 'hono/html'
import { act, adminGroups } from '../core/admin.ts'
import { announce, maintenance } from './notices.ts'
import { sendCounts, switchMaintenance } from './sockets.ts'

/** A page for the person who runs the local services: it does what the company's back office would do. */
export const adminPage = new Hono()

const page = () =>
  html`<!doctype html> <meta charset="utf-8" /><meta name="viewport" content="width=device-width" /><title>
      本地服务
    </title>
    <style>
      body {
        max-width: 560px;
        margin: 40px auto;
        padding: 0 16px;
        font: 15px/1.7 sans-serif;
      }
      form {
        margin: 16px 0;
        padding: 16px;
        border: 1px solid #ddd;
        border-radius: 12px;
      }
      button {
        padding: 6px 16px;
      }
      input {
        padding: 6px;
        width: 60%;
      }
    </style>
    <h1>本地服务</h1>
    <p>短信验证码会直接显示在请求它的浏览器页面顶部，也会打印在终端里。</p>
    <p><a href="/services/codes">可以扫描的二维码</a></p>
    <form method="post" action="/services/maintenance">
      系统维护：<b>${maintenance.isOn ? '进行中' : '未开始'}</b>
      <button>${maintenance.isOn ? '结束维护' : '开始维护'}</button>
    </form>
    <form method="post" action="/services/notice">
      <input name="text" aria-label="公告内容" placeholder="发给所有用户的公告" required /> <button>发送公告</button>
    </form>
    ${adminGroups().map(
      ({ group, rows }) =>
        html`<h2>${group}</h2>
          ${rows.length ? '' : '暂无'}
          ${rows.map(
            ({ id, text, acts }) =>
              html`<form method="post" action="/services/act">
                <input type="hidden" name="group" value="${group}" /><input type="hidden" name="id" value="${id}" />
                <p>${text}</p>
                ${Object.keys(acts).map(name => html`<button name="act" value="${name}">${name}</button> `)}
              </form>`,
          )}`,
    )}`

adminPage.get('/services', context => context.html(page()))
adminPage.get('/download', context =>
  context.html(
    html`<meta charset="utf-8" />
      <h1>下载朔贝乐</h1>
      <p>这里是应用市场的下载页面。</p>`,
  ),
)

adminPage.post('/services/maintenance', context => {
  switchMaintenance(!maintenance.isOn)
  return context.redirect('/services', 303)
})
adminPage.post('/services/notice', async context => {
  announce('平台公告', String((await context.req.parseBody()).text))
  sendCounts()
  return context.redirect('/services', 303)
})
adminPage.post('/services/act', async context => {
  const { group, id, act: name } = await context.req.parseBody()
  act(String(group), String(id), String(name))
  return context.redirect('/services', 303)
})

adminPage.post('/cityjson', context => context.text('var returnCitySN = {"cip": "127.0.0.1", "cname": "本机"};'))
