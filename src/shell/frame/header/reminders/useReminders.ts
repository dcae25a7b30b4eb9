import { ElNotification, type NotificationHandle } from 'element-plus'
import { nextTick, onBeforeUnmount, ref } from 'vue'
import { useRouter } from 'vue-router'
import { toast } from '@/core/feedback'
import { signedInUser, userInfo } from '@/core/session'
import { customerRoute, type CustomerRemind } from './reminder'
import { countUnread, loadReminders, markRead, readStates } from './reminders.api'
import { openReminderSocket, reminderAddress } from './reminderSocket'

type Push = { msg: 'remindMsg'; data: number } | { msg: 'strongMsg'; data: CustomerRemind }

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
  const drawer = ref(false)
  const numUnread = ref(0)
  /** The push channel is down; reminders arrive late. */
  const lost = ref(false)

  let firstNotice: NotificationHandle | undefined
  let firstNoticeDue = true
  /** Urgent reminders that nobody has marked as read yet, oldest first. */
  const notifications = ref<CustomerRemind[]>([])

  async function getNumUnread() {
    const unread = { remindType: '', status: readStates.unread }
    // pages of one reminder: their number is the number of reminders
    const first = await loadReminders({ ...unread, pageNumber: 1, pageSize: 1 }, true)
    if (first.ok) numUnread.value = first.data.totalPages
    if (!firstNoticeDue || (first.ok && !first.data.content.length)) return
    firstNoticeDue = false
    const count = await countUnread()
    if (!count.ok) return
    numUnread.value = count.data.unReadNum
    if (count.data.unReadNum) openFirstNotice(first.ok ? first.data.content[0]!.remindContent : '您有未读的提醒')
  }

  function openFirstNotice(message: string) {
    firstNotice = ElNotification({
      title: '提示',
      message,
      position: 'bottom-right',
      duration: 0,
      onClick: openDrawer,
    })
  }

  function openDrawer() {
    drawer.value = true
    firstNotice?.close() // it would lie over the drawer
  }

  function openNotification(reminder: CustomerRemind) {
    closeNotification(reminder.id)
    notifications.value.push(reminder)
  }
  function closeNotification(id: number) {
    notifications.value = notifications.value.filter((reminder) => reminder.id !== id)
  }

  async function setReadOne({ id }: CustomerRemind) {
    const result = await markRead(id)
    if (!result.ok) return
    toast.success('该信息设置为已读')
    closeNotification(id)
  }

  async function skipCRM(reminder: CustomerRemind) {
    void setReadOne(reminder)
    await nextTick()
    await router.push(customerRoute(reminder))
  }

  function websocketonmessage(text: string) {
    if (!userInfo()) return // signed out meanwhile
    const push = readPush(text)
    if (push?.msg === 'remindMsg') numUnread.value = push.data
    if (push?.msg === 'strongMsg') openNotification(push.data)
  }

  const closeSocket = openReminderSocket(reminderAddress(signedInUser().erpToken), {
    message: websocketonmessage,
    lost: () => (lost.value = true),
    regained() {
      lost.value = false
      void getNumUnread()
    },
  })
  void getNumUnread()

  onBeforeUnmount(() => {
    closeSocket()
    firstNotice?.close() // a customer's name doesn't stay on the sign-in screen
  })

  function drawerChilds(isOpen: boolean) {
    drawer.value = isOpen
    void getNumUnread()
  }

  return { drawer, numUnread, lost, notifications, openDrawer, drawerChilds, setReadOne, skipCRM }
}
