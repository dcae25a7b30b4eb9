import { operatorDepartments } from '../../../facts/codes'
import { scheduleStates } from '../../../facts/university'
import { worksIn } from '../../common/organisation/departments'
import { staffAtWork } from '../../common/organisation/presence'
import { operatorStoreId } from '../../common/organisation/records'
import { inTurn, pastMoment } from '../../customers/demoPeople'
import { demoFilm, picture, type Motif } from '../../demo-files'
import { dayAfter } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { cities, headTeachers, lecturers, partsOf } from './choices'
import { blankOfflineCourse, blankSchedule, courseOrderStates, mediaStates, type OfflineCourse } from './records'

type CourseLine = [name: string, motif: Motif, type: number, properties: number, price: number, videos: string[]]
const courses: CourseLine[] = [
  ['儿童引导大课', 'child', 1, 1, 2980, ['课前准备', '三种开场方式', '哭闹的时候']],
  ['影棚布光工作坊', 'camera', 1, 2, 1680, ['一盏灯的十种位置', '柔光与硬光']],
  ['朋友圈获客七讲', 'print', 3, 3, 299, ['写给老顾客的第一条', '九宫格怎么排', '评论区的三句话', '一周内容表']],
  ['店长训练营', 'album', 2, 4, 4980, ['排班与复盘', '用数字开早会']],
  ['年度店长沙龙', 'gift', 2, 5, 0, []],
]

const { running, closed, refunding, refunded, full } = scheduleStates
/** By course: how many days from now its runs begin, and their states. */
const runs: [beginsIn: number, status: number, places: number][][] = [
  [
    [-40, closed, 40],
    [18, running, 40],
  ],
  [
    [-12, refunded, 12],
    [9, full, 12],
    [37, running, 12],
  ],
  [[-20, running, 500]],
  [
    [-75, closed, 30],
    [26, refunding, 30],
  ],
  [[45, running, 80]],
]

const hotels = ['湖滨会议中心', '锦城花园酒店', '嵩岳会议中心', '珠江云山酒店']

const members = ['小禾妈妈', '阿木影像', '拾光老张', '一米阳光', '糖果屋', '林间小鹿', '良辰', '安吉的海', '橘子汽水']
const payments = ['微信支付', '支付宝', '微信支付', '银行转账']
const states: (keyof typeof courseOrderStates)[] = [
  'signedUp',
  'done',
  'toComment',
  'unpaid',
  'booked',
  'signedUp',
  'done',
  'restDue',
  'refunded',
  'cancelled',
  'done',
  'signedUp',
  'refunding',
  'toComment',
  'refundFailed',
]
const unpaid = ['cancelled', 'unpaid']
/** Only the prepayment has come. */
const prepaid = ['booked', 'restDue']

function seedOrders(studio: Studio, course: OfflineCourse, scheduleId: number, firstTurn: number, count: number) {
  const { collection } = studio
  const sellers = staffAtWork({ collection }, { storeId: operatorStoreId }).filter((clerk) =>
    worksIn(studio, clerk, operatorDepartments.sales),
  )
  for (let turn = firstTurn; turn < firstTurn + count; turn++) {
    const state = inTurn(states, turn)
    const sign_num = turn % 7 === 3 ? 2 : 1
    const order_money = course.referencePrice * sign_num
    const deposit_discount = turn % 5 === 1 ? order_money / 10 : 0
    const discount_money = turn % 4 === 2 ? Math.min(50, order_money) : 0
    const isPaid = !unpaid.includes(state)
    const due = order_money - deposit_discount - discount_money
    const prepayment = order_money / 5
    const paid = prepaid.includes(state) ? prepayment : due
    const pay_money = isPaid ? paid : 0
    const moment = pastMoment(turn - 48, inTurn(['09:24', '14:07', '20:36'], turn))
    collection('courseOrders').insert({
      deposit_no: `KC${moment.slice(0, 10).replaceAll('-', '')}${String(1000 + turn * 17)}`,
      courseId: course.id,
      scheduleId,
      sysUserId: inTurn(sellers, turn).id,
      nick_name: inTurn(members, turn * 4),
      deposit_payment: isPaid ? inTurn(payments, turn) : '',
      deposit_paytime: isPaid ? moment : null,
      sign_num,
      order_money,
      pay_money,
      deposit_discount,
      discount_money,
      refund_money: state === 'refunded' ? pay_money : 0,
      order_status: courseOrderStates[state],
      watched: isPaid
        ? Object.fromEntries(course.videos.map(({ id }, place) => [id, Math.max(0, 100 - ((turn * 13) % 50) * place)]))
        : {},
    })
  }
}

const comments: [course: number, text: string, daysAgo: number, isShown: boolean, pictures: Motif[], film?: true][] = [
  [0, '老师带着我们现场拍了一个下午，回店第二天就用上了。', 2, false, ['child', 'family', 'camera'], true],
  [1, '第一次把蝴蝶光打明白，谢谢助教。', 5, true, ['camera']],
  [3, '早会表格很好用，已经开了两周。', 9, true, [], true],
  [2, '内容不错，希望有回放。', 13, false, []],
  [0, '餐食可以再热一点，课很好。', 21, true, ['gift', 'scene']],
]

const batchNo = 'YQ1000'

function seedInviteCodes({ collection }: Studio) {
  for (let turn = 0; turn < 18; turn++) {
    const code = `WX${(turn * 7919 + 104_729).toString(36).toUpperCase()}`
    collection('inviteCodes').insert({
      batch_no: batchNo,
      batch_name: '朋友圈获客七讲',
      code,
      code_url: `https://course.example.com/${code}`,
      start_time: `${dayAfter(-60)} 00:00:00`,
      end_time: `${dayAfter(120)} 23:59:59`,
      tips: '每个邀请码限一人使用',
      is_use: turn % 3 ? '0' : '1',
    })
  }
}

function seedComments({ collection }: Studio) {
  const known = collection('offlineCourses').all()
  const { shown, hidden, waiting } = mediaStates
  let mediaId = 0
  for (const [course, comment_info, daysAgo, isShown, motifs, hasFilm] of comments.toReversed()) {
    collection('studioComments').insert({
      courseId: known[course]!.id,
      comment_info,
      comment_time: pastMoment(-daysAgo, '19:42'),
      nick_name: inTurn(members, daysAgo),
      status: Number(isShown),
      safflowerNum: isShown ? 5 : 0,
      pictures: motifs.map((motif, place) => ({
        id: ++mediaId,
        url: picture(motif, '课堂'),
        status: isShown ? inTurn([shown, hidden], place) : waiting,
      })),
      video: hasFilm ? { id: ++mediaId, videoUrl: demoFilm, status: isShown ? shown : hidden } : null,
    })
  }
}

/** Offline courses with their runs, who booked them and what they said. */
export function seedOffline(studio: Studio) {
  const { collection } = studio
  const [photography, management] = partsOf(studio)
  seedInviteCodes(studio)
  let videoId = 0
  let turn = 0
  for (const [place, [courseName, motif, courseType, courseProperties, referencePrice, videos]] of courses.entries()) {
    const course = collection('offlineCourses').insert({
      ...blankOfflineCourse,
      courseName,
      referencePrice,
      courseProperties,
      categoryTypes: place % 2,
      courseType,
      courseClassify: (place < 2 ? photography : management)!.id,
      lecturerArr: [inTurn(lecturers, place).id, inTurn(lecturers, place + 1).id],
      headmaster: inTurn(headTeachers, place).id,
      picUrl: picture(motif, courseName),
      shareUrl: picture(motif, courseName),
      virtualNum: 120 - place * 15,
      courseDetail: `<p>${courseName}，小班教学，课后有作业点评。</p>`,
      videos: videos.map((title) => ({ id: ++videoId, title })),
      browseRecord: 860 - place * 97,
    })
    for (const [run, [beginsIn, status, totalNum]] of runs[place]!.entries()) {
      const { id } = collection('courseSchedules').insert({
        ...blankSchedule,
        courseId: course.id,
        courseCost: referencePrice * totalNum,
        applyMoney: referencePrice / 5,
        totalNum,
        openCondition: 0.5,
        city: inTurn(cities, place + run).id,
        hotelName: inTurn(hotels, place + run),
        batchNo: courseProperties === 3 ? batchNo : '',
        applyStartTime: `${dayAfter(beginsIn - 40)} 09:00:00`,
        applyEndTime: `${dayAfter(beginsIn - 3)} 18:00:00`,
        classStartTime: `${dayAfter(beginsIn)} 09:00:00`,
        classEndTime: `${dayAfter(beginsIn + 1)} 17:00:00`,
        groupNum: `${courseName}第${run + 1}期`,
        status,
        isGrounding: status === running || status === full ? 1 : 0,
        sort: run + 1,
        browseRecord: 340 - run * 60,
      })
      const count = courseProperties === 5 ? 2 : 5
      seedOrders(studio, course, id, turn, count)
      turn += count
    }
  }
  seedComments(studio)
}
