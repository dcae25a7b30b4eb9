import { nextTick, onBeforeUnmount, ref } from 'vue'
import { useRouter } from 'vue-router'
import { links } from '@/common/links'
import { isInMenu } from '@/common/menu'
import { userInfo } from '@/common/session'
import { toast } from '@/core/feedback'
import { sessionToken } from '@/core/session'
import { customerRoute, isAmong, type Reminder, type ReminderChoice } from './reminder'
import { countUnread, loadReminders, markRead, readStates } from './reminders.api'
import { openReminderSocket, reminderAddress } from './reminderSocket'

type Push = { msg: 'remindMsg'; data: number } | { msg: 'strongMsg'; data: Reminder }

function readPush(text: string): Push | undefined {
  try {
    return JSON.parse(text) as Push
  } catch {
    return undefined // "pong", or nothing that concerns us
  }
}

/** The bell's number, the notices on the screen and the socket that feeds both. */
export function useReminders() {
  const router = useRouter()
  const isDrawerOpen = ref(false)
  const unreadCount = ref(0)
  /** The push channel is down; reminders arrive late. */
  const lost = ref(false)

  /** The text of the notice that tells of unread reminders, once after the start. */
  const firstNotice = ref<string>()
  let firstNoticeDue = true
  /** Urgent reminders that nobody has marked as read yet, oldest first. */
  const urgent = ref<Reminder[]>([])

  async function recount() {
    const unread = { remindType: '', status: readStates.unread }
    // pages of one reminder: their number is the number of reminders
    const first = await loadReminders({ ...unread, pageNumber: 1, pageSize: 1 }, true)
    if (first.ok) unreadCount.value = first.data?.totalPages ?? 0
    if (!firstNoticeDue || (first.ok && !first.data?.content.length)) return
    firstNoticeDue = false
    const count = await countUnread()
    if (!count.ok) return
    unreadCount.value = count.data.unReadNum
    if (count.data.unReadNum) firstNotice.value = first.ok ? first.data.content[0]!.remindContent : '您有未读的提醒'
  }

  function openDrawer() {
    isDrawerOpen.value = true
    firstNotice.value = undefined
  }

  function showUrgent(reminder: Reminder) {
    dropUrgent({ id: reminder.id })
    urgent.value.push(reminder)
  }
  function dropUrgent(which: ReminderChoice) {
    urgent.value = urgent.value.filter((reminder) => !isAmong(reminder, which))
  }
  /** After some were read or deleted. */
  function settle(which: ReminderChoice) {
    dropUrgent(which)
    void recount()
  }

  async function read({ id }: Reminder) {
    const result = await markRead(id)
    if (!result.ok) return
    toast.success('该信息设置为已读')
    settle({ id })
  }

  async function showCustomer(reminder: Reminder) {
    void read(reminder)
    await nextTick()
    if (isInMenu(links.customers)) await router.push(customerRoute(reminder))
  }

  function receive(text: string) {
    if (!userInfo()) return // signed out meanwhile
    const push = readPush(text)
    if (push?.msg === 'remindMsg') unreadCount.value = push.data
    if (push?.msg === 'strongMsg') showUrgent(push.data)
  }

  const closeSocket = openReminderSocket(reminderAddress(sessionToken.get() ?? ''), {
    message: receive,
    lost: () => (lost.value = true),
    regained() {
      lost.value = false
      void recount()
    },
  })
  void recount()

  onBeforeUnmount(closeSocket)

  function closeDrawer() {
    isDrawerOpen.value = false
    void recount()
  }

  return {
    isDrawerOpen,
    unreadCount,
    lost,
    firstNotice,
    urgent,
    settle,
    openDrawer,
    closeDrawer,
    read,
    showCustomer,
  }
}
