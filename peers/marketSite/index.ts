import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { picture, qrCode } from '../demoFiles'
import { today } from '../kernel/days'
import { htmlPage } from '../kernel/htmlPage'
import type { Records } from '../kernel/records'
import { activityForm } from '../marketing/activities/forms'
import { activityStates, activityStatusOf, type Activity } from '../common/marketing/activities'
import { addSignUp, obstacleToSigningUp } from '../marketing/signUps/addSignUp'
import { auditStates, friendsOf, type SignUp } from '../common/marketing/signUps'
import { marketSiteAddress } from '../marketing/customerPage'

const read = (file: string) => readFileSync(join(import.meta.dirname, file), 'utf8')
type Html = ReturnType<typeof html>

/** A page of the site. Only its own script runs, whatever an activity's text holds. */
async function page(title: string, body: Html) {
  const own = html`<link rel="stylesheet" href="${marketSiteAddress}/page.css" />${body}`
  const response = await htmlPage(title, own, picture('camera'))
  response.headers.set('content-security-policy', "script-src 'self'")
  return response
}
const script = html`<script src="${marketSiteAddress}/page.js" defer></script>`

/** What taking part costs at once. */
function priceOf({ activityType, form }: Readonly<Activity>) {
  const price = { 1: form.activityPrice, 3: form.payPrice, 5: form.payPrice, 21: form.payPrice }[activityType]
  return Number(price) || 0
}

/** Part of the address of somebody's own page: the number alone opens nobody's. It stays when the store corrects a phone. */
const keyOf = ({ id, activityId, createTime }: Readonly<SignUp>) =>
  createHash('sha256').update(`${id} ${activityId} ${createTime}`).digest('hex').slice(0, 16)
const ownPage = (signUp: Readonly<SignUp>) => `${marketSiteAddress}/mine/${signUp.id}/${keyOf(signUp)}`

const closedTexts = {
  [activityStates.toCome]: '活动还没有开始',
  [activityStates.over]: '活动已经结束',
  [activityStates.running]: '',
}

const flashSale = 5

interface Question {
  columnType: number
  columnName: string
  optionOne?: string
  optionTwo?: string
}
/** Beside name and phone, which everybody is asked for. */
const questionsOf = ({ form }: Readonly<Activity>) =>
  ((form.activityColumnEntities ?? []) as Question[]).filter(
    ({ columnName }) => !['姓名', '手机号码'].includes(columnName),
  )

function entryForm(activity: Readonly<Activity>, typed: Record<string, string>, fault = '') {
  const price = priceOf(activity)
  const answers = questionsOf(activity).map(({ columnType, columnName, optionOne, optionTwo }, place) =>
    Number(columnType) === 1
      ? html`<label
          >${columnName}<select name="answer${place}">
            <option>${optionOne}</option>
            <option>${optionTwo}</option>
          </select></label
        >`
      : html`<label>${columnName}<input name="answer${place}" value="${typed[`answer${place}`] ?? ''}" /></label>`,
  )
  return html`<form method="post">
    <h2>我要参加</h2>
    <label>姓名<input name="name" required maxlength="10" value="${typed.name ?? ''}" /></label>
    <label
      >手机号<input name="phone" required pattern="1[3-9][0-9]{9}" title="11 位手机号" value="${typed.phone ?? ''}"
    /></label>
    ${answers} ${fault && html`<p class="fault" role="alert">${fault}</p>`}
    <button>${price ? `支付 ¥${price} 并报名` : '立即报名'}</button>
  </form>`
}

/**
 * The marketing activities' own site: what editors show of an activity, and the pages on which customers sign up, pay by
 * a click, invite friends and find the codes for the store.
 */
export function createMarketSite(records: Records) {
  const { collection } = records

  /** Somebody looks at an activity by a staff member's link, or by a friend's, who has passed it on. */
  function countVisit({ id: activityId }: Readonly<Activity>, clerkId: number, isByFriend: boolean) {
    const visits = collection('activityVisits')
    const day = { activityId, clerkId, date: today() }
    const before = visits.where(day)[0] ?? { visits: 0, shares: 0 }
    visits.upsert(day, { visits: before.visits + 1, shares: before.shares + Number(isByFriend) })
  }

  /** Why nobody can sign up now. Of a flash sale there are only so many. */
  function closedText(activity: Readonly<Activity>) {
    const text = closedTexts[activityStatusOf(activity)]
    const stock = activity.activityType === flashSale ? Number(activity.form.astrictNum) : 0
    if (text || !stock) return text
    const sold = collection('signUps').where({ activityId: activity.id })
    return sold.filter(({ auditStatus }) => auditStatus !== auditStates.invalid).length < stock ? '' : '已经抢完了'
  }

  const found = (id: string) => {
    const activity = collection('activities').find(id)
    return activity?.deletedAt === '' ? activity : undefined
  }
  const missing = () => page('活动', html`<main><p class="empty">活动不存在或已下架</p></main>`)

  const customerPage = (activity: Readonly<Activity>, typed: Record<string, string> = {}, fault = '') => {
    const closed = closedText(activity)
    const record = JSON.stringify({ ...activityForm(records, activity), userPhone: '' })
    return page(
      activity.shareTitle,
      html`<main data-view="customer" data-record="${record}"></main>
        ${closed ? html`<p class="empty">${closed}</p>` : entryForm(activity, typed, fault)} ${script}`,
    )
  }

  const rewardsOf = (signUp: Readonly<SignUp>) =>
    collection('rewardClaims')
      .where({ signUpId: signUp.id })
      .map(({ productId, code, receiveTime }) => {
        const name = collection('rewardGoods').find(productId)?.name ?? ''
        return html`<p>${name}</p>
          <p class="code">${receiveTime ? '已领取' : code}</p>`
      })

  return new Hono()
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
      countVisit(activity, inviter?.clerkId ?? Number(req.query('clerk') ?? 0), inviter !== undefined)
      return customerPage(activity)
    })
    .post('/activity/:id', async ({ req, redirect }) => {
      const activity = found(req.param('id'))
      if (!activity) return missing()
      const typed = Object.fromEntries([...(await req.formData())].map(([name, value]) => [name, String(value).trim()]))
      const { name = '', phone = '' } = typed
      if (closedText(activity)) return customerPage(activity)
      const fault =
        !name || !/^1[3-9]\d{9}$/.test(phone)
          ? '请填写姓名和 11 位手机号'
          : obstacleToSigningUp(records, activity, phone)
      if (fault) return customerPage(activity, typed, fault)
      const inviter = collection('signUps').find(req.query('inviter'))
      const isOfActivity = inviter?.activityId === activity.id
      const signUp = addSignUp(records, activity, {
        ...{ name, phone, money: priceOf(activity) },
        ...(isOfActivity ? { inviterId: inviter.id } : { clerkId: Number(req.query('clerk') ?? 0) }),
        entries: [
          ...[
            { columnName: '姓名', columnText: name },
            { columnName: '手机号码', columnText: phone },
          ],
          ...questionsOf(activity).map(({ columnName }, place) => ({
            columnName,
            columnText: typed[`answer${place}`] ?? '',
          })),
        ],
      })
      return redirect(ownPage(signUp), 303)
    })

    .get('/mine/:id/:key', ({ req }) => {
      const signUp = collection('signUps').find(req.param('id'))
      const activity = signUp && collection('activities').find(signUp.activityId)
      if (!activity || keyOf(signUp) !== req.param('key')) return missing()
      const friends = friendsOf(records, signUp)
      const counted = friends.filter(({ auditStatus }) => auditStatus === auditStates.valid).length
      const invitation = new URL(`${marketSiteAddress}/activity/${activity.id}?inviter=${signUp.id}`, req.url).href
      const rewards = rewardsOf(signUp)
      return page(
        activity.shareTitle,
        html`<main>
          <header>
            <h1>${signUp.name}，报名成功</h1>
            <p>${activity.shareTitle}</p>
          </header>
          ${
            signUp.salesNum &&
            html`<section>
              <h2>核销码</h2>
              <p class="code">${signUp.salesNum}</p>
              <p class="quiet">到店后出示给工作人员</p>
            </section>`
          }
          <section>
            <h2>邀请好友</h2>
            <p>已邀请 ${friends.length} 人，其中 ${counted} 人已由门店确认</p>
            <img src="${qrCode(invitation)}" width="160" alt="邀请二维码" />
            <p><a href="${invitation}">打开邀请页面</a></p>
          </section>
          ${
            rewards.length > 0 &&
            html`<section>
              <h2>兑换码</h2>
              ${rewards}
            </section>`
          }
        </main>`,
      )
    })
}
