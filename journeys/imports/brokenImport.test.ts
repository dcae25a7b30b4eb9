import { expect, test } from 'vitest'
import { chooseFiles, openRecord } from '../importSteps'
import { userOf } from '../user'
import { openRig } from './rig'
import { findRow, standingOf } from './shootings'

test(
  'a direct import dies half-way: staff are told, find their record, and import again without doubles',
  { timeout: 120_000 },
  async () => {
    const rig = await openRig('direct', 1, 30)
    const { desktop, servers, wire, photos } = rig
    const shooting = rig.shootings[0]!
    const remark = '宝宝中途睡着了，补了一组'

    await findRow(desktop.page, shooting.name)
    const before = await userOf(desktop.page)
    const record = await openRecord(desktop.page, shooting.name)
    await before.type('备注', remark, record)
    await before.press('确定', record)
    const killed = new Promise((isKilled) =>
      wire.at({ path: 'img/import', at: 0.5 }, () => desktop.killBrowser().then(isKilled)),
    )
    await Promise.race([chooseFiles(desktop.page, photos).then(() => killed), killed])

    await desktop.start()
    const { page } = desktop
    const { press, field, rowOf } = await userOf(page)
    const notice = page.locator('.el-notification', { hasText: `${shooting.name} 的导入没有完成` })
    await notice.getByText('共30个文件').waitFor({ timeout: 30_000 })
    await findRow(desktop.page, shooting.name)
    // how the shooting went is recorded, and its photos are missing
    await rowOf(shooting.name).getByText('已拍摄', { exact: true }).waitFor()
    expect(standingOf(servers, shooting)).toMatchObject({ isShot: true, log: [] })

    const again = await openRecord(page, shooting.name)
    expect(await field('备注', again).inputValue()).toBe(remark)
    await press('确定', again)
    await chooseFiles(page, photos)
    await notice.waitFor({ state: 'hidden' })
    await expect.poll(() => standingOf(servers, shooting).log, { timeout: 30_000 }).toHaveLength(1)
    await rig.expectWhole(shooting)
    expect(servers.read('stageRemarks').stageRemarks.filter(({ content }) => content === remark)).toHaveLength(1)
  },
)
