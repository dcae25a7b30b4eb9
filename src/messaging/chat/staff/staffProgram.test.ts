import { expect, onTestFinished, test } from 'vitest'
import { staffProgram } from './staffProgram'

const service = { script: 'kit.js', xmppURL: '', apiURL: '', appkey: '', Host: '' }

test.each(['me', 'partner'])('past texts are found where the service keeps them: under %s', async (keeper) => {
  const past = [['second'], ['first'], []]
  const asked: string[] = []
  class Connection {
    listen() {}
    open() {}
    fetchHistoryMessages({ queue, success }: { queue: string; success: (texts: object[]) => void }) {
      asked.push(queue)
      success((queue === keeper ? past.shift()! : []).map((data) => ({ id: data, from: '', to: '', data, time: 1 })))
    }
  }
  const frame = window as { WebIM?: object }
  onTestFinished(() => void delete frame.WebIM)
  const loadScript = () => Promise.resolve(Object.assign(frame, { WebIM: { connection: Connection } }))
  const { open, earlier } = staffProgram({ loadScript, tell() {} })
  await open(service, 'me')
  const found = [await earlier('partner'), await earlier('partner'), await earlier('partner')]
  expect(found.map((texts) => texts.map(({ text }) => text))).toEqual([['second'], ['first'], []])
  expect(asked.slice(-2)).toEqual([keeper, keeper])
})
