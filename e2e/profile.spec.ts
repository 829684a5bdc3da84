import { readFile } from 'node:fs/promises'
import { expect, test } from '@playwright/test'
import { agree, ask, expectPage, logIn, loseAnswer, newPhone, open, pixel, signIn, tap, top } from './person'

test('a profile changes as its owner says, and its code leads to him', async ({ page }) => {
  const phone = await signIn(page, newPhone(), '小满')
  await open(page, 'pages/pageTab/min')
  const press = (name: string) => top(page).getByRole('button', { name, exact: true }).click()
  await press('编辑资料')

  // the answer for an industry that was only passed by comes last
  let release = () => {}
  const held = new Promise<void>(resolve => (release = resolve))
  await page.route('**/GetSubOccupationDicList', async route => {
    if (String(route.request().postDataJSON().dicPID) === '2') await held
    await route.continue()
  })
  await top(page).getByRole('textbox', { name: '职业' }).click()
  const wheels = page.getByRole('dialog', { name: '选择职业' })
  await wheels.getByText('教育').click()
  await wheels.getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('职业信息还在加载，请稍候')).toBeVisible()
  await wheels.getByText('医疗').click()
  await wheels.getByText('护士').click()
  const late = page.waitForResponse('**/GetSubOccupationDicList')
  release()
  await late
  await expect(wheels.getByText('教师')).toHaveCount(0)
  await wheels.getByRole('button', { name: '完成' }).click()
  await expect(top(page).getByRole('textbox', { name: '职业' })).toHaveValue('医疗  护士  3000元以下')

  // what is chosen counts once it is saved
  const shown = await top(page).getByRole('listitem').allTextContents()
  await press('更多标签')
  await press('运动')
  await page.goBack()
  await expect(top(page).getByRole('listitem')).toHaveText(shown)

  // a tag is made although its answer got lost, and one is taken off for good
  await press('更多标签')
  for (const tag of ['美食', '旅行', '数码']) await press(tag)
  await press('添加个性标签')
  await page.getByPlaceholder('标签名称').fill('夜骑')
  await loseAnswer(page, '**/AddTag')
  await page.getByRole('dialog').getByRole('button', { name: '完成' }).click()
  await expect(top(page).getByRole('button', { name: '夜骑', exact: true })).toHaveAttribute('aria-pressed', 'true')
  await press('删除标签美食')
  await expect(top(page).getByRole('button', { name: '美食', exact: true })).toHaveAttribute('aria-pressed', 'false')
  await page.goBack()

  await top(page).getByText('朔贝号').click()
  const number = top(page).getByPlaceholder('请输入朔贝号')
  await expect(number).not.toBeEmpty()
  await number.fill('朔贝2027')
  await press('保存')
  await expect(page.getByText('朔贝号格式不合格')).toBeVisible()
  const ShuoBeiNum = `Man${phone}`
  await number.fill(ShuoBeiNum)
  await press('保存')
  await expect(top(page).getByText(ShuoBeiNum)).toBeVisible()

  const name = top(page).getByRole('textbox', { name: '昵称' })
  await name.fill('   ')
  await press('完成')
  await expect(page.getByText('请输入用户昵称')).toBeVisible()
  await name.fill('小满满')
  await top(page).getByRole('textbox', { name: '性别' }).click()
  await page.getByRole('dialog', { name: '选择性别' }).getByText('女').click()
  await page.getByRole('dialog', { name: '选择性别' }).getByRole('button', { name: '完成' }).click()
  await top(page).getByRole('textbox', { name: '生日' }).click()
  await page.getByRole('dialog', { name: '选择生日' }).getByText('2002').click()
  await page.getByRole('dialog', { name: '选择生日' }).getByRole('button', { name: '完成' }).click()
  // meanwhile he writes something about himself on another phone
  await ask(page, 'User/UpdateUserInformation', { userName: '小满', personalProfile: '周末骑车' })
  const photo = page.waitForEvent('filechooser')
  await press('更换头像')
  await (await photo).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: pixel })
  const isUploaded = page.waitForResponse('**/UploadImage?*')
  await page.getByRole('button', { name: '确定' }).click()
  const [{ ImagePath }] = (await (await isUploaded).json()).Data
  await expect(page.getByText('上传中...')).toBeHidden()
  await press('完成')
  await expectPage(page, 'pages/pageTab/min')
  await expect(top(page).getByText('小满满')).toBeVisible()
  expect(await ask(page, 'User/GetUserInfo')).toMatchObject({
    UserName: '小满满',
    UserPicture: ImagePath,
    UserSex: 1,
    UserBirthday: expect.stringMatching(/^2002-01-01/),
    PersonalProfile: '周末骑车',
    ShuoBeiNum,
  })

  await press('编辑资料')
  await expect(top(page).getByRole('textbox', { name: '职业' })).toHaveValue('医疗  护士  3000元以下')
  await expect(top(page).getByRole('listitem')).toHaveText(['旅行', '数码', '夜骑'])

  await top(page).getByText('我的二维码').click()
  const saved = page.waitForEvent('download')
  await press('保存到相册')
  const card = await (await saved).path()
  await press('扫一扫')
  // the decoder gets lost on its first way
  await page.route('**/*.wasm', route => route.abort())
  for (const outcome of [page.getByText('网络错误，请重试'), top(page).getByText('个人资料')]) {
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '相册', exact: true }).click()
    await (await chooser).setFiles({ name: 'card.png', mimeType: 'image/png', buffer: await readFile(card) })
    await expect(outcome).toBeVisible()
    await page.unroute('**/*.wasm')
  }
  await expectPage(page, 'shopPage/message/addfriendCode')
  const userId = await page.evaluate(() => localStorage.getItem('userId'))
  expect(page.url()).toContain(`userId=${userId}&`)
})

test('a newcomer whose profile was saved without an answer gets in by another login', async ({ page }) => {
  const phone = newPhone()
  await open(page, 'pages/login/login')
  await logIn(page, phone)
  await top(page).getByText('1999').click()
  await tap(page, '下一步')
  await expect(top(page).getByText('工程师')).toBeVisible()
  await tap(page, '下一步')
  await top(page).getByPlaceholder('请输入昵称').fill('小满')
  await loseAnswer(page, '**/SetUserInformation')
  await tap(page, '进入朔贝生活')
  await agree(page, '网络错误')
  await tap(page, '进入朔贝生活')
  await agree(page, '上次提交的资料可能已经保存')
  await logIn(page, phone)
  await expectPage(page, 'pages/pageTab/home')
  expect(await ask(page, 'User/GetUserInfo')).toMatchObject({
    UserName: '小满',
    UserSex: 0,
    UserBirthday: expect.stringMatching(/^1999-01-01/),
    UserOccupation: expect.stringMatching(/^\d+,\d+,\d+$/),
    TagId: '1,2,3,4',
  })
  await open(page, 'pages/pageTab/min')
  await tap(page, '编辑资料')
  const saved = page.waitForRequest('**/UpdateUserInformation')
  await tap(page, '完成')
  expect((await saved).postDataJSON()).toMatchObject({ userSex: 0 })
})
