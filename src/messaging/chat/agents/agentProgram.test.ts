import { expect, onTestFinished, test } from 'vitest'
import { openStudio } from '@test/screen'
import { asText } from '../line'
import { agentProgram } from './agentProgram'
import { loadPerson } from './people.api'

test('messages are known by what the service tells of each: sender, time and text', async () => {
  const message = (senderUserId: string | undefined, content: string, sentTime: number) => ({
    messageType: 'TextMessage',
    senderUserId,
    sentTime,
    content: { content },
  })
  let receive!: (message: object) => void
  const client = {
    sendMessage: (_kind: unknown, _to: string, { content }: { content: string }, { onSuccess }: Handlers) =>
      onSuccess(message(undefined, content, 2)),
    getHistoryMessages: (...[, , , , { onSuccess }]: [unknown, string, null, number, Handlers]) =>
      onSuccess([message('staff', '在吗', 1), message('agent', '在的', 2)], true),
  }
  type Handlers = { onSuccess: (...result: unknown[]) => void }
  const emojis: { innerHTML: string }[] = []
  const kit = {
    RongIMClient: {
      init() {},
      setConnectionStatusListener() {},
      setOnReceiveMessageListener: ({ onReceived }: { onReceived: typeof receive }) => (receive = onReceived),
      connect: (_token: string, { onSuccess }: Handlers) => onSuccess('agent'),
      getInstance: () => client,
    },
    RongIMLib: {
      RongIMEmoji: { init() {}, emojis, symbolToHTML: (text: string) => text },
      TextMessage: class {
        constructor(fields: object) {
          Object.assign(this, fields)
        }
      },
    },
  }
  onTestFinished(() => Object.keys(kit).forEach((name) => Reflect.deleteProperty(window, name)))

  const told: { text?: unknown }[] = []
  const program = agentProgram({
    loadScript: async () => void Object.assign(window, kit),
    tell: (news) => void told.push(news as { text?: unknown }),
  })
  await program.open('', '', '', '')
  receive(message('staff', '在吗', 1))
  const sent = await program.send('staff', '在的', '1')
  const live = [told.at(-1)!.text, sent]
  expect(live.map(asText)).toEqual(live)
  expect(live).toMatchObject([
    { from: 'staff', to: 'agent', text: '在吗' },
    { from: 'agent', to: 'staff', text: '在的' },
  ])
  expect(await program.earlier('staff')).toEqual(live) // each stands once, wherever it came from

  const answer = '好的\n<img src=x onerror=alert(1)>'
  expect(await program.send('staff', answer, '2')).toMatchObject({
    text: '好的<br><img src=x onerror=alert(1)>',
    html: '好的<br>&#60;img src=x onerror=alert(1)&#62;',
  })
  const picture = '<img name="[微笑]" src="smile.png">'
  emojis.push({ innerHTML: picture })
  expect(program.emojis()).toEqual([{ symbol: '[微笑]', html: picture }])
})

test('whoever writes has a name under any code', async () => {
  openStudio().answer('storeClerk/userInfo', { code: 0, data: { name: '周慧敏' } })
  expect(await loadPerson('7', AbortSignal.timeout(5000))).toMatchObject({ ok: true, data: { name: '周慧敏' } })
})
