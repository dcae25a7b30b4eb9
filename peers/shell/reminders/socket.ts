import type { Context, MiddlewareHandler } from 'hono'
import type { UpgradeWebSocket, WSContext } from 'hono/ws'
import type { Studio } from '../../kernel/records'
import { shown } from './records'
import { addReminder } from './seed'

interface Listener {
  token: string
  clerkId: number
  /** The number of unread reminders that the page knows of. */
  unread?: number
  /** The newest reminder that was there when the page began to listen, or was pushed to it. */
  newestId: number
  watch?: NodeJS.Timeout
}

/** The push channel of the reminders. */
export function createReminderSocket(studio: Studio, upgrade: UpgradeWebSocket) {
  const listeners = new Map<WSContext, Listener>()
  const sessionOf = (token = '') => studio.collection('sessions').where({ token })[0]
  const askedBy = ({ req }: Context) => sessionOf(req.param('token'))

  function tellUnread(socket: WSContext, listener: Listener) {
    const unread = unreadOf(listener.clerkId).length
    if (unread === listener.unread) return
    listener.unread = unread
    socket.send(JSON.stringify({ msg: 'remindMsg', data: unread }))
  }

  const unreadOf = (clerkId: number) => studio.collection('reminders').where({ clerkId, status: 0 })

  function pushNews(socket: WSContext, listener: Listener) {
    // whoever has signed out hears no more of the customers
    if (!sessionOf(listener.token)) return socket.close()
    const news = unreadOf(listener.clerkId).filter(({ id }) => id > listener.newestId)
    for (const reminder of news) {
      listener.newestId = reminder.id
      // a notice shows a customer; a reminder without one only counts
      if (reminder.customerId) socket.send(JSON.stringify({ msg: 'strongMsg', data: shown(studio, reminder) }))
    }
    if (news.length) tellUnread(socket, listener)
  }

  /** Something happens around the customers of everybody who listens. */
  function remind() {
    for (const [socket, listener] of listeners) {
      addReminder(studio, listener.clerkId)
      pushNews(socket, listener)
    }
  }

  const accept = upgrade((context) => {
    const { token, clerkId } = askedBy(context)!
    const listener: Listener = { token, clerkId, newestId: unreadOf(clerkId).at(-1)?.id ?? 0 }
    return {
      onOpen(_, socket) {
        listeners.set(socket, listener)
        listener.watch = setInterval(() => pushNews(socket, listener), 1000)
      },
      onMessage({ data }, socket) {
        if (data !== 'ping') return
        socket.send('pong')
        tellUnread(socket, listener)
      },
      onClose(_, socket) {
        listeners.delete(socket)
        clearInterval(listener.watch)
      },
    }
  })

  const answer: MiddlewareHandler = async (context, next) =>
    askedBy(context) ? accept(context, next) : context.text('', 401)
  return { remind, answer }
}
