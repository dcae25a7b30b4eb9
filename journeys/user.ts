import type { Locator, Page } from 'playwright-core'

/** Somebody at work on the page, who knows its buttons and fields by their texts. Of several, the newest is meant. */
export async function userOf(page: Page) {
  const notice = page.locator('.el-notification__closeBtn').first()
  await page.addLocatorHandler(notice, () => notice.click()) // a reminder may lie over a button

  const field = (label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true }).last()
  return {
    press: (name: string) => page.getByRole('button', { name, exact: true }).last().click(),
    /** Waits for a message of the page. */
    sees: (text: string) => page.getByRole('alert').getByText(text).waitFor(),
    field,
    async choose(label: string, option: string) {
      await field(label).press('Enter')
      await page.getByRole('option', { name: option }).first().click()
      await page.keyboard.press('Escape') // a list for several choices stays open
    },
    async addPicture(button: Locator) {
      const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()])
      await chooser.setFiles({ name: '客照.png', mimeType: 'image/png', buffer: await page.screenshot() })
    },
  }
}
