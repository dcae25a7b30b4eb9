import { expect, onTestFinished, test } from 'vitest'
import { ref } from 'vue'
import { field, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import type { ChatLine, ChatText } from '../line'
import ChatPage from './ChatPage.vue'
import { staffChat } from './staffChat'

test('the next message is written while the last is on its way; one that fails comes back before it', async () => {
  const sending: { text: string; answer: (sent: ChatText | { error: string }) => void }[] = []
  const line: ChatLine = {
    me: ref('me'),
    state: ref('open'),
    send: (_, text) => new Promise((answer) => sending.push({ text, answer })),
    earlier: () => Promise.resolve([]),
    close() {},
  }
  staffChat.value = { line, texts: [] }
  onTestFinished(() => void (staffChat.value = undefined))
  await openScreen(ChatPage)
  async function say(text: string) {
    await type('消息', text)
    field('消息').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', code: 'Enter', bubbles: true }))
  }
  await say('在吗')
  expect(field('消息').value).toBe('')
  await say('想问一下合同')
  sending[0]!.answer({ error: '超时' })
  await expect.poll(() => field('消息').value).toBe('在吗\n想问一下合同')
  expect([sending.length, toasts().at(-1)]).toEqual([1, '发送失败：超时'])
  await say('想问一下合同')
  sending[1]!.answer({ id: '1', from: 'me', to: '', text: '想问一下合同', time: 1 })
  await expect.poll(() => document.querySelector('[role=log]')!.textContent).toContain('想问一下合同')
  expect(field('消息').value).toBe('')
})
