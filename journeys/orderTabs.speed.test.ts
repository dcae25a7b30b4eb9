import { expect, test } from 'vitest'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { openClient } from './harness'
import { medianOf } from './measure'
import { userOf } from './user'

test(
  'ten orders are open at once, each with its unsaved changes, and a change of tab is quick',
  { timeout: 240_000 },
  async () => {
    const numbers: string[] = []
    const { page } = await openClient({
      as: '店长',
      in: 'browser',
      route: '#/orderManage',
      prepare(records) {
        const lines = records.collection('orderProducts')
        for (const sery of [
          '五年成长陪伴',
          ...Array<string>(3).fill('三次成长记录'),
          ...Array<string>(6).fill('百天小月亮'),
        ]) {
          const { id: orderId, orderNum } = addDemoOrder(records, { storeId: 1, sery, rounds: [] })
          numbers.push(orderNum)
          const own = lines.where({ orderId })
          // the first is as large as orders get: five shootings with 60 products
          for (let count = own.length; numbers.length === 1 && count < 60; count++) {
            lines.insert({ ...own[0]!, id: undefined, growNum: 1 + (count % 5) })
          }
        }
      },
    })
    const { press, rowOf, field, type } = await userOf(page)
    for (const number of numbers) {
      await page.evaluate(() => (location.hash = '#/orderManage'))
      await type('订单号、客户姓名/电话', number)
      await press('查询')
      // the last press has scrolled the numbers out of sight
      const scrollBack = () =>
        page.evaluate(() =>
          document.querySelectorAll('.data-grid, .data-grid *').forEach((part) => part.scrollTo({ left: 0 })),
        )
      await expect.poll(() => scrollBack().then(() => rowOf(number).count())).toBe(1)
      await press('详细', rowOf(number))
      await page.getByRole('heading', { name: `订单 ${number}` }).waitFor()
      await type('订单备注', `写给 ${number}`)
    }

    /** From the click until the frame that shows the order has been painted. */
    const timeChangeTo = (number: string) =>
      page
        .getByText(`${number}-1详细`)
        .first()
        .evaluate(async (tab: HTMLElement, wanted) => {
          const start = performance.now()
          tab.click()
          do await new Promise(requestAnimationFrame)
          while (!document.querySelector('.form-page h2')?.textContent?.includes(wanted))
          await new Promise((resolve) => setTimeout(resolve))
          return performance.now() - start
        }, number)

    const times = new Map(numbers.map((number) => [number, [] as number[]]))
    for (const number of [...numbers, ...numbers, ...numbers]) {
      times.get(number)!.push(await timeChangeTo(number))
      expect(await field('订单备注').inputValue()).toBe(`写给 ${number}`)
    }
    const [usual, largest] = [medianOf([...times.values()].flat()), medianOf(times.get(numbers[0]!)!)]
    console.log(
      `A change of tab with ten orders open: ${Math.round(usual)} ms; ` +
        `to the order of 60 products: ${Math.round(largest)} ms`,
    )
    expect(usual).toBeLessThan(400)
    expect(largest).toBeLessThan(1200)
  },
)
