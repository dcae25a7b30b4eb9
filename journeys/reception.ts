import { openClient, type JourneyOptions } from './harness'
import { userOf } from './user'

/** The client as the reception has it, with what orders' forms need. */
export async function atReception(
  route: string,
  options: Pick<JourneyOptions, 'in' | 'prepare' | 'plain' | 'keepsKeys' | 'expectedErrors'> = {},
) {
  const client = await openClient({ as: '前台', in: 'browser', route, ...options })
  const { page } = client
  const user = await userOf(page)
  const formIsReady = async () => {
    await page.locator('.form-page form').waitFor()
    await page.locator('.form-page > .el-loading-mask').waitFor({ state: 'hidden' })
  }
  const pressInMenu = (text: string) => page.locator('.row-menu').getByText(text, { exact: true }).click()

  /** In the calendar that this field opens, some weeks ahead. */
  async function pickDay(place: number) {
    await page.locator('.day-load-field input').filter({ visible: true }).nth(place).press('Enter')
    await page.locator('[data-day]:focus').waitFor()
    for (let week = 0; week < 4 + place; week++) await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Enter')
  }
  async function bookShooting(place: number) {
    await pickDay(place)
    await page.locator('.slot-field').nth(place).locator('input:enabled').press('Enter')
    // another list may still be closing
    const isShown = page.locator(':not([class*="-leave-"] *)')
    const slot = page.getByRole('option', { disabled: false }).and(isShown).first()
    await slot.click()
    await slot.waitFor({ state: 'hidden' }) // the next click would wait for a slot of the list that is closing
  }
  return { ...client, ...user, formIsReady, pressInMenu, pickDay, bookShooting }
}
