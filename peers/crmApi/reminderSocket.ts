import type { Context, MiddlewareHandler } from 'hono'
import type { UpgradeWebSocket, WSContext } from 'hono/ws'
import type { Studio } from '../records'
import { addReminder } from '../records/reminders'

const firstAfter = 20_000
const nextAfter = 4 * 60_000

interface Listener {
  clerkId: number
  /** The number of unread reminders that the page knows of. */
  unread?: number
}

/** The push channel of the reminders: now and then something happens around the listening users' customers. */
export function createReminderSocket(studio: Studio, upgrade: UpgradeWebSocket) {
  const listeners = new Map<WSContext, Listener>()
  const sessionOf = ({ req }: Context) => studio.collection('sessions').where({ token: req.param('token') ?? '' })[0]

  function tellUnread(socket: WSContext, listener: Listener) {
    const unread = studio.collection('reminders').where({ clerkId: listener.clerkId, status: 0 }).length
    if (unread === listener.unread) return
    listener.unread = unread
    socket.send(JSON.stringify({ msg: 'remindMsg', data: unread }))
  }

  /** Reminds everybody who listens of something new, or only one of them. */
  function remind(only?: WSContext) {
    for (const [socket, listener] of listeners) {
      if (only && socket !== only) continue
      socket.send(JSON.stringify({ msg: 'strongMsg', data: addReminder(studio, listener.clerkId) }))
      tellUnread(socket, listener)
    }
  }

  const accept = upgrade((context) => {
    const listener: Listener = { clerkId: sessionOf(context)!.clerkId }
    let timer: ReturnType<typeof setTimeout>
    const remindIn = (delay: number, socket: WSContext) => {
      timer = setTimeout(() => {
        remind(socket)
        remindIn(nextAfter, socket)
      }, delay)
    }
    return {
      onOpen(_, socket) {
        listeners.set(socket, listener)
        remindIn(firstAfter, socket)
      },
      onMessage({ data }, socket) {
        if (data !== 'ping') return
        socket.send('pong')
        tellUnread(socket, listener)
      },
      onClose(_, socket) {
        clearTimeout(timer)
        listeners.delete(socket)
      },
    }
  })

  const answer: MiddlewareHandler = async (context, next) =>
    sessionOf(context) ? accept(context, next) : context.text('', 401)
  return { remind, answer }
}
