import type { Locator, Page } from 'playwright-core'

type Place = Page | Locator

const escaped = (text: string) => text.replaceAll(/[$()*+./?[\\\]^{|}]/g, '\\$&')
/** 确定 is 确定, and the label 姓名： is 姓名. */
const loosely = (text: string) =>
  new RegExp(`^[\\s*]*${text.replaceAll(' ', '').split('').map(escaped).join('\\s*')}[\\s:：]*$`)
/** What is fading out is gone for whoever goes on: a question has the same buttons as the form below it. */
const newest = (found: Locator) =>
  found.and(found.page().locator(':not([class*="-leave-"] *)')).filter({ visible: true }).last()

/**
 * Somebody at work on the page, who knows its buttons and fields by their texts, with the words of `test/page.ts`. Of
 * several, the newest in sight is meant; `within` narrows the search to a row or a dialog. Who is impatient saves with a
 * double click.
 */
export async function userOf(page: Page, { isImpatient = false } = {}) {
  /** By its label or placeholder. */
  function field(label: string, within: Place = page) {
    const name = loosely(label)
    const found = within.getByLabel(name).or(within.getByPlaceholder(name))
    return newest(found.and(page.locator(':not(.el-picker-panel input)'))) // a calendar repeats what its field asks for
  }
  /** A button, tab, menu item, radio button or check box; within a row, also what stands behind its 更多. */
  async function press(text: string, within: Place = page): Promise<void> {
    const name = loosely(text)
    const clickCount = isImpatient && /^(保存|确定|确认)/.test(text) ? 2 : 1
    const others = within.locator('[role=tab], [role=menuitem], .el-radio, .el-radio-button, .el-checkbox')
    const inSight = within.getByRole('button', { name }).or(others.filter({ hasText: name }))
    if (within === page) return newest(inSight).click({ clickCount })
    const more = within.locator('.more-actions').and(within.getByTitle(new RegExp(`(^|、)${escaped(text)}(、|$)`)))
    await newest(inSight.or(more)).waitFor()
    if (!(await more.count())) return newest(inSight).click({ clickCount })
    await newest(more).click()
    await newest(page.getByRole('menuitem', { name })).click()
  }
  const rowOf = (text: string) => page.locator('tbody tr', { hasText: text }).filter({ visible: true }).first()
  const grid = (within: Place) => newest(within.locator('.data-grid, .el-table'))

  return {
    press,
    field,
    rowOf,
    type: (label: string, text: string, within?: Place) => field(label, within).fill(text),
    async choose(label: string, option: string, within?: Place) {
      const select = field(label, within)
      await select.press('Enter')
      await page.getByRole('option', { name: option }).first().click()
      // a list for several choices stays open
      if ((await select.getAttribute('aria-expanded')) === 'true') await page.keyboard.press('Escape')
    },
    /** Answers the question that is open. */
    pressInBox: (text: string) => press(text, page.locator('.el-message-box')),
    /** Waits for a message of the page. */
    sees: (text: string) => page.getByRole('alert').getByText(text).last().waitFor(),
    /** The dialog or drawer with this title, or the one on top. */
    dialog: (name?: string) => newest(page.getByRole('dialog', { name })),
    /** Through the side menu: `openFromMenu('产品套系', '套系管理')`. */
    async openFromMenu(group: string, item: string) {
      const menu = page.getByRole('navigation', { name: '菜单' })
      const entry = (name: string) => menu.getByRole('button', { name, exact: true })
      await entry(group).first().waitFor()
      if (!(await entry(item).last().isVisible())) await entry(group).first().click()
      await entry(item).last().click()
    },
    async tick(...texts: string[]) {
      for (const text of texts)
        await rowOf(text).locator('.tick, .el-checkbox, [type=checkbox]:not([role=switch])').first().click()
    },
    /** A click of the driver may have scrolled the grid sideways, and only the cells in view are drawn. */
    toFirstColumn: () =>
      grid(page)
        .locator('tbody')
        .evaluate((rows) => {
          for (let box: Element | null = rows; box; box = box.parentElement) box.scrollLeft = 0
        }),
    flip: (row: Locator) => row.locator('.el-switch').first().click(),
    /** The texts under a title, of the rows that are drawn: `expect.poll(() => column('姓名'))`. */
    column: async (title: string, within: Place = page) =>
      (await grid(within).evaluate(readRows)).map((cells) => cells[title]),
    /** The texts of the row in which this text stands, by the titles of their columns. */
    cellsOf: async (text: string, within: Place = page) =>
      (await grid(within).evaluate(readRows)).find((cells) => Object.values(cells).some((cell) => cell.includes(text))),
    async addPicture(button: Locator, picture?: Buffer) {
      const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()])
      await chooser.setFiles({ name: '客照.png', mimeType: 'image/png', buffer: picture ?? (await page.screenshot()) })
    },
  }
}

/** Runs in the page. */
function readRows(grid: Element): Record<string, string>[] {
  const headings = [...grid.querySelector('thead tr:last-child')!.children] as HTMLElement[]
  // of a wide grid's rows only the cells in view are drawn
  const titleOf = ({ dataset, cellIndex }: HTMLTableCellElement) =>
    (dataset.field ? headings.find((own) => own.dataset.field === dataset.field) : headings[cellIndex])!.textContent!
  return [...grid.querySelectorAll('tbody tr:has(td)')].map((row) =>
    Object.fromEntries(
      [...row.querySelectorAll<HTMLTableCellElement>(':scope > td:not(.gap)')].map((cell) => [
        titleOf(cell).trim(),
        cell.textContent!.trim(),
      ]),
    ),
  )
}
