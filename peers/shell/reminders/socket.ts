import type { Context, MiddlewareHandler } from 'hono'
import type { UpgradeWebSocket, WSContext } from 'hono/ws'
import type { Studio } from '../../kernel/records'
import { addReminder } from './seed'

interface Listener {
  clerkId: number
  /** The number of unread reminders that the page knows of. */
  unread?: number
}

/** The push channel of the reminders. */
export function createReminderSocket(studio: Studio, upgrade: UpgradeWebSocket) {
  const listeners = new Map<WSContext, Listener>()
  const sessionOf = ({ req }: Context) => studio.collection('sessions').where({ token: req.param('token') ?? '' })[0]

  function tellUnread(socket: WSContext, listener: Listener) {
    const unread = studio.collection('reminders').where({ clerkId: listener.clerkId, status: 0 }).length
    if (unread === listener.unread) return
    listener.unread = unread
    socket.send(JSON.stringify({ msg: 'remindMsg', data: unread }))
  }

  /** Something happens around the customers of everybody who listens. */
  function remind() {
    for (const [socket, listener] of listeners) {
      socket.send(JSON.stringify({ msg: 'strongMsg', data: addReminder(studio, listener.clerkId) }))
      tellUnread(socket, listener)
    }
  }

  const accept = upgrade((context) => {
    const listener: Listener = { clerkId: sessionOf(context)!.clerkId }
    return {
      onOpen(_, socket) {
        listeners.set(socket, listener)
      },
      onMessage({ data }, socket) {
        if (data !== 'ping') return
        socket.send('pong')
        tellUnread(socket, listener)
      },
      onClose(_, socket) {
        listeners.delete(socket)
      },
    }
  })

  const answer: MiddlewareHandler = async (context, next) =>
    sessionOf(context) ? accept(context, next) : context.text('', 401)
  return { remind, answer }
}
