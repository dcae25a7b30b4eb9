import { evaluationStages, evaluationTypes } from '../../../facts/salary'
import { keyOf, liveRoundsOf, type Round, type Staff } from '../../common/orders/records'
import { receptionIndicators, type Evaluation, type Indicators, type PostScore } from '../../common/salary/evaluations'
import type { Arrangement } from '../../common/schedule/records'
import { colleague, inTurn, pastMoment } from '../../customers/demoPeople'
import { demoPhoto } from '../../demo-files'
import { dayOf } from '../../kernel/days'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

const { before, shooting, selection, look, pickup } = evaluationStages
const { good, medium, bad } = evaluationTypes

/** The first tags of each kind are offered. */
const tags: Record<number, Record<number, string[]>> = {
  [before]: {
    [good]: ['热情周到', '讲解清楚', '环境温馨', '不催单'],
    [medium]: ['等待较久', '讲解一般'],
    [bad]: ['态度冷淡', '强行推销'],
  },
  [shooting]: {
    [good]: ['拍摄专业', '耐心细致', '宝宝喜欢', '妆造好看', '准时开拍', '道具干净', '服装丰富'],
    [medium]: ['服装一般', '等待较久'],
    [bad]: ['态度冷淡', '超时太久'],
  },
  [selection]: { [good]: ['照片好看', '不强推', '耐心讲解'], [medium]: ['重复较多'], [bad]: ['推销过多'] },
  [look]: { [good]: ['修图自然', '排版好看'], [medium]: ['需要再改'], [bad]: ['修图过度'] },
  [pickup]: { [good]: ['产品精美', '取件方便'], [medium]: ['等待较久'], [bad]: ['产品瑕疵'] },
}
const offered = 6

/** The posts that customers score at a stage, and who held them in a round. */
const posts: [stage: number, clerkType: number, names: [string, string, string], of: (work: Work) => Staff[]][] = [
  [shooting, 1, ['专业', '耐心', '沟通'], ({ crew }) => crew.photographerClerks],
  [shooting, 2, ['亲和', '活力', '耐心'], ({ crew }) => crew.guidanceClerks],
  [shooting, 3, ['妆容', '造型', '态度'], ({ crew }) => crew.dresserClerks],
  [selection, 1, ['构图', '光影', '抓拍'], ({ crew }) => crew.photographerClerks],
  [selection, 4, ['讲解', '耐心', '态度'], ({ round }) => round.stages.select.clerks],
  [look, 7, ['自然', '细致', '速度'], ({ round }) => round.stages.refiner.clerks],
  [pickup, 6, ['排版', '创意', '细致'], ({ round }) => round.stages.designer.clerks],
  [pickup, 8, ['态度', '效率', '仔细'], ({ round }) => round.stages.taked.clerks],
]
interface Work {
  round: Readonly<Round>
  crew: Readonly<Arrangement>
}

/** Most customers are content. */
const opinions = [
  {
    type: good,
    stars: [5, 5, 5],
    content: '从进店到拍摄都很顺利，宝宝全程都在笑，老师特别有耐心，照片出来比想象的还好看！',
  },
  { type: good, stars: [5, 4, 5], content: '很满意，会推荐给朋友。' },
  { type: good, stars: [5, 5, 4], content: '' },
  { type: medium, stars: [4, 3, 4], content: '整体不错，就是等的时间有点长。' },
  { type: good, stars: [4, 5, 5], content: '老师们都很专业，下次周岁还来。' },
  { type: good, stars: [5, 5, 5], content: '服务很贴心' },
  { type: bad, stars: [2, 3, 1], content: '约好的时间晚了一个多小时才开始，孩子都困了。' },
]

/** Whoever served a customer, and by what they are scored. */
type Scored = { clerk: Staff } & Indicators & { id: number }
const scoresOf = ({ clerk, id, clerkType, tagName1, tagName2, tagName3 }: Scored, stars: number[]): PostScore => ({
  clerkId: clerk.clerkId,
  clerkName: clerk.clerkName,
  tagClerkId: id,
  clerkType,
  name1: tagName1,
  score1: stars[0]!,
  name2: tagName2,
  score2: stars[1]!,
  name3: tagName3,
  score3: stars[2]!,
})

/** In the evening of the day on which a stage ended. */
const evening = (finished: string) => [`${dayOf(finished)} 20:16:00`, minutesAgo(5)].toSorted()[0]!

/** What a store asks its customers. Gives the posts that they score. */
function seedSettings({ collection }: Studio, storeId: number) {
  for (const [stage, byType] of Object.entries(tags)) {
    const at = { storeId, stage: Number(stage) }
    collection('evaluationStages').insert({ ...at, status: at.stage < look ? 1 : 0 })
    for (const [type, names] of Object.entries(byType)) {
      names.forEach((tagName, place) =>
        collection('evaluationTags').insert({ ...at, type: Number(type), tagName, status: place < offered ? 1 : 0 }),
      )
    }
  }
  return posts.map(([stage, clerkType, [tagName1, tagName2, tagName3], staffIn]) => ({
    ...collection('tagClerks').insert({ storeId, stage, clerkType, tagName1, tagName2, tagName3, status: 1 }),
    staffIn,
  }))
}

/** What customers of finished stages said, and some who only came to look. */
export function seedEvaluations(studio: Studio) {
  const { collection } = studio
  let turn = 0
  type Occasion = Pick<Evaluation, 'storeId' | 'stage' | 'customerName' | 'createTime'>
  function say(occasion: Occasion, order: Pick<Evaluation, 'orderNum' | 'seryId' | 'seryName'>, scored: Scored[]) {
    const { type, content, stars } = inTurn(opinions, turn++)
    const { orderNum, seryId, seryName } = order
    const fitting = tags[occasion.stage]![type]!
    collection('evaluations').insert({
      ...occasion,
      orderNum,
      seryId,
      seryName,
      type,
      content,
      tags: [...new Set([fitting[0]!, inTurn(fitting, turn)])].join(','),
      imgUrls: turn % 4 === 1 ? [turn, turn + 1, turn + 2].map(demoPhoto).join(',') : '',
      status: type === bad ? 0 : 1,
      scores: scored.map((one) => scoresOf(one, stars)),
    })
  }

  for (const { id: storeId } of collection('stores').all()) {
    const scoredPosts = seedSettings(studio, storeId)

    ;['王女士', '李先生', '刘女士'].forEach((customerName, visitor) =>
      say(
        { storeId, stage: before, customerName, createTime: pastMoment(-2 - visitor * 5, '15:40') },
        { orderNum: '', seryId: '', seryName: '' },
        [{ clerk: colleague(studio, storeId, '门市', visitor), ...receptionIndicators }],
      ),
    )

    for (const order of collection('orders').where({ storeId })) {
      const customerName = collection('customers').find(order.customerId)?.name ?? ''
      for (const round of liveRoundsOf(studio, order.id)) {
        const [crew] = collection('arrangements').where(keyOf(round))
        if (!crew) continue
        const ends: [stage: number, finished: string][] = [
          [shooting, crew.finished],
          [selection, round.stages.select.finished],
          [look, round.stages.lookRefiner.finished],
          [pickup, round.stages.taked.finished],
        ]
        for (const [stage, finished] of ends) {
          if (!finished) continue
          const scored = scoredPosts.flatMap(({ staffIn, ...post }) => {
            const [clerk] = post.stage === stage ? staffIn({ round, crew }) : []
            return clerk ? { clerk, ...post } : []
          })
          say({ storeId, stage, customerName, createTime: evening(finished) }, order, scored)
        }
      }
    }
  }
}
