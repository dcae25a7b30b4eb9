import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { type Activity } from '../common/marketing/activities'
import { takeTextCode } from '../common/textCodes'
import { isClosed } from '../customers/settings/intake'
import { today } from '../kernel/days'
import type { Services } from '../kernel/endpoint'
import type { Records } from '../kernel/records'
import { activityForm } from '../marketing/activities/forms'
import { addSignUp, obstacleToSigningUp, promoterOf } from '../marketing/sign-ups/addSignUp'
import { closedText, priceOf } from './offer'
import { createPages, keyOf, ownPage, page, questionsOf, script } from './pages'

const read = (file: string) => readFileSync(join(import.meta.dirname, file), 'utf8')

const missing = () => page('活动', html`<main><p class="empty">活动不存在或已下架</p></main>`)

/**
 * The marketing activities' own site: what editors show of an activity, and the customers' pages.
 */
export function createMarketSite(records: Records, services: Services) {
  const { collection } = records
  const { customerPage, proofPage, askForProof, personalPage } = createPages(records, services)

  /** Somebody looks at an activity by a staff member's link, or by a friend's, who has passed it on. */
  function countVisit({ id: activityId }: Readonly<Activity>, clerkId: number, isByFriend: boolean) {
    const visits = collection('activityVisits')
    const day = { activityId, clerkId, date: today() }
    const before = visits.where(day)[0] ?? { visits: 0, shares: 0 }
    visits.upsert(day, { visits: before.visits + 1, shares: before.shares + Number(isByFriend) })
  }

  const found = (id: string) => {
    const activity = collection('activities').find(id)
    return activity?.deletedAt === '' && !isClosed(records, activity.storeId) ? activity : undefined
  }

  const signUpOf = ({ id: activityId }: Readonly<Activity>, phone: string) =>
    collection('signUps').where({ activityId, phone })[0]

  return new Hono()
    .get('/text.css', ({ body }) => body(read('text.css'), 200, { 'content-type': 'text/css; charset=utf-8' }))
    .get('/page.js', ({ body }) => body(read('page.js'), 200, { 'content-type': 'text/javascript; charset=utf-8' }))
    .get('/page.css', ({ body }) => body(read('page.css'), 200, { 'content-type': 'text/css; charset=utf-8' }))
    .get('/goods', ({ req, json }) => {
      const goods = (req.query('ids') ?? '').split(',').flatMap((id) => collection('rewardGoods').find(id) ?? [])
      return json(goods.map(({ id, name, url }) => ({ id, name, url })))
    })

    .get('/newMarket/:view', ({ req }) => {
      // those of an activity that is saved bring it along; the others get it from the editor
      const activity = found(req.query('activityId') ?? '')
      const record = activity ? JSON.stringify({ ...activityForm(records, activity), userPhone: '' }) : ''
      return page(
        '活动预览',
        html`<main data-view="${req.param('view')}" data-record="${record}"></main>
          ${script}`,
      )
    })

    .get('/activity/:id', ({ req }) => {
      const activity = found(req.param('id'))
      if (!activity) return missing()
      const inviter = collection('signUps').find(req.query('inviter'))
      const promoter = promoterOf(records, activity, inviter?.clerkId ?? req.query('clerk'))
      countVisit(activity, promoter?.id ?? 0, inviter !== undefined)
      return customerPage(activity)
    })
    .post('/activity/:id', async ({ req, redirect }) => {
      const activity = found(req.param('id'))
      if (!activity) return missing()
      const typed = Object.fromEntries([...(await req.formData())].map(([name, value]) => [name, String(value).trim()]))
      const { name = '', phone = '' } = typed
      if (signUpOf(activity, phone)) return askForProof(activity, phone)
      if (closedText(records, activity)) return customerPage(activity)
      const fault =
        !name || !/^1[3-9]\d{9}$/.test(phone)
          ? '请填写姓名和 11 位手机号'
          : obstacleToSigningUp(records, activity, phone)
      if (fault) return customerPage(activity, typed, fault)
      const inviter = collection('signUps').find(req.query('inviter'))
      const isOfActivity = inviter?.activityId === activity.id
      const signUp = addSignUp(records, activity, {
        name,
        phone,
        money: priceOf(activity),
        ...(isOfActivity ? { inviterId: inviter.id } : { clerkId: Number(req.query('clerk') ?? 0) }),
        entries: [
          { columnName: '姓名', columnText: name },
          { columnName: '手机号码', columnText: phone },
          ...questionsOf(activity).map(({ columnName }, place) => ({
            columnName,
            columnText: typed[`answer${place}`] ?? '',
          })),
        ],
      })
      return redirect(ownPage(signUp), 303)
    })

    .get('/activity/:id/mine', ({ req }) => {
      const activity = found(req.param('id'))
      return activity ? proofPage(activity) : missing()
    })
    .post('/activity/:id/mine', async ({ req, redirect }) => {
      const activity = found(req.param('id'))
      if (!activity) return missing()
      const typed = await req.formData()
      const [phone, code] = ['phone', 'code'].map((name) => String(typed.get(name) ?? '').trim())
      const signUp = signUpOf(activity, phone!)
      if (!signUp) return proofPage(activity, '', '该手机号还没有报名')
      if (!code) return askForProof(activity, phone!)
      if (!takeTextCode({ collection }, phone, code)) return proofPage(activity, phone, '验证码错误或已过期')
      return redirect(ownPage(signUp), 303)
    })

    .get('/mine/:id/:key', ({ req }) => {
      const signUp = collection('signUps').find(req.param('id'))
      const activity = signUp && collection('activities').find(signUp.activityId)
      if (!activity || keyOf(signUp) !== req.param('key')) return missing()
      return personalPage(activity, signUp, req.url)
    })
}
