import type { PrintedService, PrintedSpot } from './orderForms.api'

const dayOf = (moment: string) => moment.slice(2, 10)
const clockOf = (moment: string) => moment.slice(11, 16)

/** "26-05-01 10:00-11:30", "26-05-01 --26-05-02 10:00-10:00"; `isBrief` names one time of two days only once. */
function spanText(start: string, end: string | null | undefined, dash: string, isBrief = false) {
  end ||= start
  const isOneDay = dayOf(start) === dayOf(end)
  const days = isOneDay ? dayOf(start) : `${dayOf(start)} --${dayOf(end)}`
  const isOneTime = clockOf(start) === clockOf(end) && (isOneDay || isBrief)
  return `${days} ${isOneTime ? clockOf(start) : clockOf(start) + dash + clockOf(end)}`
}

const piece = (label: string, value: unknown) => (value ? `${label}：${value}；` : '')
const aside = (text: unknown) => (text ? `（${text}）` : '')

function spotText(spot: PrintedSpot, place: number) {
  const start = spot.photographerStartDate
  return [
    `景点${place + 1}：`,
    piece('预拍时间', start && spanText(start, spot.photographerEndDate, ' - ')),
    piece(' 景点', spot.scenicName),
    piece('级别', spot.level),
    piece('影棚', spot.studioId && spot.studioName),
    aside(spot.remark),
    piece('服装套数', spot.clothNum),
    piece(' 服装组数', spot.clothGroups),
    piece('造型组数', spot.styleGroups),
    aside(spot.clothRemark),
  ].join('')
}

/** A line for each spot. */
export const spotsText = (spots: PrintedSpot[]) => spots.map(spotText).join('\n')

const staffOf = ({ orderServiceClerks }: PrintedService) =>
  orderServiceClerks?.map(({ clerkName }) => clerkName).join(' ')
const timeOf = ({ serviceBeginTime, serviceEndTime }: PrintedService, isBrief?: boolean) =>
  piece('服务时间', serviceBeginTime && spanText(serviceBeginTime, serviceEndTime, '-', isBrief))

/** The services that come with a round, a line for each. */
export const servicesText = (services: PrintedService[], isBrief: boolean) =>
  services
    .map((service) =>
      [
        service.productName ? `${service.productName}${aside(service.remark)}；` : '',
        timeOf(service, isBrief),
        staffOf(service) ? `服务人员：${staffOf(service)}` : '',
      ].join(''),
    )
    .filter(Boolean)
    .join('\n')

/** One of a service order. */
export const orderedServiceText = (service: PrintedService, place: number) =>
  [
    `服务${place + 1}：`,
    `服务类别：${service.productTypeName ?? ''}；`,
    `服务名称：${service.productName ?? ''}；`,
    piece('服务人员', staffOf(service)),
    timeOf(service),
    `服务备注：${service.remark ?? ''}`,
  ].join('')
