import { reactive, ref } from 'vue'
import { isShot, loadOpenRound, type ArrangedSpot, type CrewedSpot } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { bookingKinds, booksOnSlots, booksOnSlotsIn, noBooking, shootingKindOf, textOfBooking } from '@/common/slots'
import { useStudios } from '@/common/studios'
import { runAction } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { whileBusy } from '@/core/presses'
import { notSent } from '@/core/request'
import { firstUseOfSchedule, giveWay, merged, type ControlledOrder } from '../entries'
import { checkSpot, deleteSpot, saveSpot } from '../photoControl.api'
import { useEntrySaves, type RoundInWork } from '../useEntrySaves'
import { proposedBooking } from './proposal'
import { sentSpot, spotBookingOf, spotWords, type SpotBooking } from './spotBooking'

/** The spots of a round with their bookings. Until one is saved, a spot without a time is offered `photoTime`. */
export function useSpotBookings(order: ControlledOrder, round: RoundInWork, photoTime: readonly string[]) {
  const kind = ref(shootingKindOf(order))
  const rows = ref<SpotBooking[]>([])
  const studios = useStudios({ stores: () => rows.value.map(({ form }) => form.storeId) })

  const proposalIn = (storeId: number) => proposedBooking(photoTime, { kind: kind.value, storeId, round: round.key })

  async function prepare(info: CrewedSpot) {
    const { photographerStartDate, photoStoreId } = info.photoArrange
    if (photographerStartDate)
      return spotBookingOf(info, booksOnSlotsIn(kind.value, photoStoreId) ? {} : { isUseSchedule: 1 })
    const booking = isShot(info.photoArrange) ? noBooking() : await proposalIn(photoStoreId)
    return spotBookingOf(info, { booking, isUseSchedule: 1 })
  }

  function obstacleToAdding() {
    if (rows.value.some(({ id }) => !id)) return '请先保存摄控'
    if (!booksOnSlots(kind.value) && rows.value.some(({ form }) => !form.booking.day))
      return `${bookingKinds[kind.value].word}预约时间不能为空`
  }

  async function add() {
    const storeId = Number(rows.value.at(-1)?.form.storeId) || signedInUser().storeId
    const booking = await whileBusy(() => proposalIn(storeId))
    const obstacle = obstacleToAdding()
    if (obstacle) return void toast.warning(obstacle)
    const { address = '', serviceType = 0, serviceTypeId = 0, serviceTypeName = '' } = rows.value[0]?.stored ?? {}
    const photoArrange: ArrangedSpot = {
      ...round.key,
      address,
      serviceType,
      serviceTypeId,
      serviceTypeName,
      id: '',
      storeId,
      photoStoreId: storeId,
      scenicId: '',
      scenicName: '',
      scenicType: '',
      photographerStartDate: '',
      photographerEndDate: '',
      photographerStatus: '',
      isUseSchedule: firstUseOfSchedule(kind.value),
      dayId: '',
      teamId: '',
      teamName: '',
      studioId: '',
      studioName: '',
      clothNum: '',
      remark: '',
      isAdd: true,
    }
    rows.value = [...rows.value, spotBookingOf({ photoArrange }, { booking })]
  }

  const saveEntry = useEntrySaves(round, {
    kind,
    entriesIn: ({ scenicPhotoArrangeInfos }) => scenicPhotoArrangeInfos.map((info) => spotBookingOf(info)),
    areShootings: true,
    okText: '摄控保存成功',
    ...spotWords,
  })

  function save(row: SpotBooking) {
    const sent = () => sentSpot(row, studios.nameFor(row.form.storeId, row.form.studioId, row.stored))
    function send() {
      photoTime = [] // beside a booked time, a proposed one would read as booked, too
      return saveSpot(sent())
    }
    return saveEntry([row], { check: () => checkSpot(sent()), send })
  }

  /** Takes the staff of the row above; spot, time and store stay the row's own. */
  function copyStaff(row: SpotBooking) {
    if (isShot(row.stored)) return void toast.warning('订单已拍摄')
    const above = rows.value[rows.value.indexOf(row) - 1]!
    const { storeId, crew, address, isUseSchedule, ...form } = copyOf(above.form)
    const team = storeId === row.form.storeId ? form.team : { teamId: '', teamName: '' }
    Object.assign(row.form, { crew, team, address, isUseSchedule, remark: '', studioId: '' })
  }

  const mayRemove = (row: SpotBooking) =>
    row.state === 'open' && !isShot(row.stored) && (!row.id || rows.value.filter(({ id }) => id).length > 1)

  function remove(row: SpotBooking) {
    const { id, key, stored, was } = row
    const drop = () => (rows.value = rows.value.filter((other) => other.key !== key))
    if (!id) return drop()
    async function send() {
      const isOpen = await loadOpenRound({ key: round.key, photoIds: [id], giveWay: () => giveWay(row, round) })
      return isOpen ? deleteSpot(id as number, stored.scenicId) : notSent
    }
    return runAction({
      ask: was.booking.day ? `${textOfBooking(was.booking)}已预约拍摄，确定要删除吗？` : undefined,
      send,
      okText: true,
      after: drop,
    })
  }

  return reactive({
    kind,
    round: round.key,
    rows,
    studios,
    prepare(infos: CrewedSpot[]) {
      kind.value = shootingKindOf(order, ...infos.map(({ photoArrange }) => photoArrange))
      return Promise.all(infos.map(prepare))
    },
    show: (loaded: SpotBooking[]) => (rows.value = merged(rows.value, loaded)),
    add,
    save,
    copyStaff,
    mayRemove,
    remove,
  })
}

export type SpotBookingList = ReturnType<typeof useSpotBookings>
