import { expect, onTestFinished, test } from 'vitest'
import { ref } from 'vue'
import { field, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { asText, type ChatLine, type ChatText } from '../line'
import { openTalk } from '../openTalk'
import ChatPage from './ChatPage.vue'
import { staffChat } from './staffChat'

/** A line that is open, and knows texts by their number. */
function openLine(send: ChatLine['send']): ChatLine {
  let ids = 0
  const newId = () => Promise.resolve(`id ${++ids}`)
  return { me: ref('7'), state: ref('open'), newId, send, earlier: () => Promise.resolve([]), close() {} }
}

test('what may not have arrived is sent to another customer service as a text of its own', async () => {
  const sent: string[][] = []
  const line = openLine((to, _, id) => {
    sent.push([to, id])
    return Promise.resolve({ error: '超时' })
  })
  let partner = 'first'
  const talk = openTalk(line, 'me', 'service', () => partner)
  talk.write('在吗')
  await talk.send()
  await talk.send()
  partner = 'second'
  await talk.send()
  talk.write('')
  expect(sent).toEqual([
    ['first', 'id 1'],
    ['first', 'id 1'],
    ['second', 'id 2'],
  ])
})

test('a text on its way stands in the conversation; one that fails, or is reloaded away, is back in the box', async () => {
  const sending: { text: string; id: string; answer: (sent: ChatText | { error: string }) => void }[] = []
  const line = openLine((_, text, id) => new Promise((answer) => sending.push({ text, id, answer })))
  const open = () => (staffChat.value = { line, talk: openTalk(line, 'me', 'service') })
  open()
  onTestFinished(() => void (staffChat.value = undefined))
  await openScreen(ChatPage)
  const box = () => field('消息').value
  const shown = () => document.querySelector('[role=log]')!.textContent
  const press = () =>
    field('消息').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', code: 'Enter', bubbles: true }))
  async function say(text: string) {
    await type('消息', text)
    press()
    await expect.poll(shown).toContain(`${text}发送中`)
  }

  await say('在吗')
  expect(box()).toBe('')
  await type('消息', '想问一下合同')
  press()
  sending[0]!.answer({ error: '超时' })
  await expect.poll(box).toBe('在吗\n想问一下合同')
  expect([sending.length, toasts().at(-1), shown()]).toEqual([1, '发送失败：超时', expect.not.stringContaining('在吗')])

  await say('想问一下合同')
  open() // as after a reload
  await expect.poll(box).toBe('想问一下合同')
  press()
  await expect.poll(() => sending.length).toBe(3)
  expect(sending[2]!.id).toBe(sending[1]!.id)
  // a service may know accounts by numbers
  sending[2]!.answer(asText({ id: 1, from: 7, to: 8, text: '想问一下合同', time: 1 })!)
  await expect.poll(shown).not.toContain('发送中')
  expect([shown(), box()]).toEqual([expect.stringContaining('想问一下合同'), ''])
  open()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(box()).toBe('')
})
