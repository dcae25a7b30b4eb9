import { halves, scheduleTypes } from '../../facts/schedule'
import { holdersOf } from '../common/organisation/access'
import { posts } from '../common/organisation/posts'
import { settingsOf } from '../common/organisation/storeSettings'
import { blankSlot } from '../common/schedule/records'
import { momentAt } from '../customers/demoPeople'
import { dayAfter, today } from '../kernel/days'
import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'

const { photo, select, aiYing, lookDesign, lookRefiner } = scheduleTypes

/** Length in minutes, and the slots with their places. */
const days: Record<number, [minutes: number, slots: Record<string, number>]> = {
  [photo]: [90, { '09:00-10:30': 2, '10:30-12:00': 3, '13:30-15:00': 3, '15:00-16:30': 3, '16:30-18:00': 2 }],
  [select]: [90, { '09:30-11:00': 2, '11:00-12:30': 2, '14:00-15:30': 2, '16:00-17:30': 2 }],
  [aiYing]: [120, { '09:00-11:00': 2, '14:00-16:00': 2 }],
  [lookRefiner]: [60, { '10:00-11:00': 2, '15:00-16:00': 2 }],
  [lookDesign]: [60, { '11:00-12:00': 2, '16:00-17:00': 2 }],
}

/** The children's store books everything on slots; the others book free times. */
export function seedSlots(studio: Studio) {
  const { collection } = studio
  const storeId = 1
  const teams = collection('doorTeams').where({ storeId })
  const slotOf = (type: number, time: string, maximumCapacity: number) => ({
    ...blankSlot,
    storeId,
    type,
    serviceStartTime: time.slice(0, 5),
    serviceEndTime: time.slice(6),
    maximumCapacity,
    onlineCapacity: type === photo ? 1 : 0,
    teamSchedules: type === aiYing ? teams.map(({ id }) => ({ teamId: id, maximumCapacity: 1 })) : [],
  })

  for (const [code, [scheduleMinute, slots]] of Object.entries(days)) {
    const type = Number(code)
    for (const week of '1234567') {
      collection('scheduleSettings').insert({ storeId, type, week, scheduleMinute, endSchedule: '' })
      for (const [time, places] of Object.entries(slots))
        collection('slots').insert({ ...slotOf(type, time, places), week })
    }
    collection('scheduleSettings').insert({
      storeId,
      type,
      week: '-1',
      scheduleMinute: '',
      endSchedule: momentAt(90, '00:00'),
    })
  }
  for (const time of ['09:00-10:30', '13:30-15:00', '18:30-20:00']) {
    const scheduleLabel = time > '18' ? '夜景场' : ''
    collection('dayControls').insert({ ...slotOf(photo, time, 3), scheduleLabel, date: dayAfter(1) })
  }
  collection('slotBlocks').insert({
    storeId,
    type: photo,
    startTime: `${today()} 15:00:00`,
    endTime: `${today()} 16:30:00`,
    forbiddenReason: '二号棚换布景',
    forbiddenClerk: collection('clerks').find(1)!.name,
    forbiddenTime: minutesAgo(24 * 60),
  })

  for (const other of [2, 3]) {
    const free = {
      photoScheduleStatus: 0,
      selectScheduleStatus: 0,
      lookRefinerScheduleStatus: 0,
      lookDesignerScheduleStatus: 0,
    }
    collection('storeSettings').patch(settingsOf(studio, other).id, free)
  }
}

/** The first photographer of the children's store is away this afternoon. */
export function seedLeaves(studio: Studio) {
  const { collection } = studio
  const [personal] = ['事假', '病假', '年假', '调休'].map((leaveType) =>
    collection('leaveTypes').insert({ storeId: 0, leaveType }),
  )
  collection('leaves').insert({
    storeId: 1,
    clerkId: holdersOf(studio, 1, posts.photographer)[0]!.id,
    leaveStartDate: today(),
    startType: halves.afternoon,
    leaveEndDate: today(),
    endType: halves.afternoon,
    leaveTypeId: personal!.id,
    leaveType: personal!.leaveType,
    leaveReason: '参加家长会',
  })
}
