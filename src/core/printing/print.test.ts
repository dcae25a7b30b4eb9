import { afterEach, expect, it, vi } from 'vitest'
import { sheetStrips } from './pdf'
import { $print } from './print'

afterEach(() => document.body.replaceChildren())

it('prints what the user entered, without the parts that stay on screen', async () => {
  document.body.innerHTML = `
    <div id="receipt">
      <input type="text" value="before" /><input type="checkbox" /><input type="radio" checked />
      <textarea></textarea>
      <select><option selected>现金</option><option>刷卡</option></select>
      <button class="no-print">关闭</button>
    </div>`
  const [text, checkbox, radio] = document.querySelectorAll('input')
  text!.value = '张"三'
  checkbox!.checked = true
  radio!.checked = false
  document.querySelector('textarea')!.value = '<b>备注</b>'
  document.querySelector('select')!.selectedIndex = 1

  $print('#receipt')
  const frame = document.querySelector<HTMLIFrameElement>('#myIframe')!
  const paper = new DOMParser().parseFromString(frame.srcdoc, 'text/html')
  const inputs = [...paper.querySelectorAll('input')]
  expect(inputs[0]!.getAttribute('value')).toBe('张"三')
  expect(inputs.slice(1).map((input) => input.hasAttribute('checked'))).toEqual([true, false])
  expect(paper.querySelector('textarea')!.textContent).toBe('<b>备注</b>')
  expect([...paper.querySelectorAll('option[selected]')].map(({ textContent }) => textContent)).toEqual(['刷卡'])
  expect(frame.srcdoc).toContain('.no-print{display:none')

  const print = vi.fn()
  Object.assign(frame.contentWindow!, { print })
  await vi.waitFor(() => expect(frame.isConnected).toBe(false))
  expect(print).toHaveBeenCalledOnce()
})

it('cuts a picture into one strip per sheet', () => {
  // 1700 px are 170 mm: a sheet takes 2570 rows
  expect(sheetStrips(1700, 2570)).toEqual([{ top: 0, height: 2570 }])
  expect(sheetStrips(1700, 2571)).toEqual([
    { top: 0, height: 2570 },
    { top: 2570, height: 1 },
  ])
  expect(sheetStrips(0, 100)).toEqual([])
})
