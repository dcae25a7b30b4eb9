import type { Answer, Reply } from './endpoint'
import type { Records } from './records'

/** What a save was answered, for the same save when it comes again because its answer got lost. */
export interface SavedAnswer {
  id: number
  /** The user's id and the key that the page gave the save. */
  key: string
  answer: Answer
}

const mostKept = 2000

/**
 * Runs what a request asks for. One with a known key writes nothing a second time and gets the first answer, which is
 * stored together with what was written. A refusal isn't kept, nor the answer to a mere question: they may be other ones
 * the next time.
 */
export function answerOnce(records: Records) {
  const underWay = new Map<string, Promise<Reply>>()
  const answers = records.collection('answers')

  function work(key: string | undefined, handle: () => Reply | Promise<Reply>): Reply | Promise<Reply> {
    const writesBefore = records.writes
    function keep(reply: Reply) {
      const hasWritten = records.writes !== writesBefore
      if (key && hasWritten && !(reply instanceof Response) && reply.ok) {
        answers.remove(answers.insert({ key, answer: reply }).id - mostKept)
      }
      return reply
    }
    return records.writeTogether(() => {
      const reply = handle()
      return reply instanceof Promise ? reply.then(keep) : keep(reply)
    })
  }

  return async (key: string | undefined, handle: () => Reply | Promise<Reply>): Promise<Reply> => {
    if (!key) return work(key, handle)
    for (let first = underWay.get(key); first; first = underWay.get(key)) await first.catch(() => {})
    const known = answers.where({ key })[0]
    if (known) return known.answer
    const reply = Promise.resolve().then(() => work(key, handle))
    underWay.set(key, reply)
    return reply.finally(() => underWay.get(key) === reply && underWay.delete(key))
  }
}
