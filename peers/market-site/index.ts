import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { invitesFriends, type Activity } from '../common/marketing/activities'
import { signUpStates, friendsOf, isStruckOut, participantsIn, type SignUp } from '../common/marketing/signUps'
import { sendTextCode, takeTextCode } from '../common/textCodes'
import { isClosed } from '../customers/settings/intake'
import { picture, qrCode } from '../demo-files'
import { today } from '../kernel/days'
import type { Services } from '../kernel/endpoint'
import { htmlPage } from '../kernel/htmlPage'
import { sumOf } from '../kernel/money'
import type { Records } from '../kernel/records'
import { activityForm } from '../marketing/activities/forms'
import { marketSiteAddress } from '../marketing/customerPage'
import { addSignUp, obstacleToSigningUp, promoterOf, rewardFor } from '../marketing/sign-ups/addSignUp'
import { closedText, groupPrice, groupsIn, leftOf, priceOf } from './offer'

const read = (file: string) => readFileSync(join(import.meta.dirname, file), 'utf8')
type Html = ReturnType<typeof html>

/** A page of the site. Only scripts of this server run, and it serves no upload as one. */
async function page(title: string, body: Html) {
  const own = html`<link rel="stylesheet" href="${marketSiteAddress}/page.css" />${body}`
  const response = await htmlPage(title, own, picture('camera'))
  response.headers.set('content-security-policy', "script-src 'self'")
  return response
}
const script = html`<script src="${marketSiteAddress}/page.js" defer></script>`

/** Part of the address of somebody's own page: the number alone opens nobody's. It stays when the store corrects a phone. */
const keyOf = ({ id, activityId, createTime }: Readonly<SignUp>) =>
  createHash('sha256').update(`${id} ${activityId} ${createTime}`).digest('hex').slice(0, 16)
const ownPage = (signUp: Readonly<SignUp>) => `${marketSiteAddress}/mine/${signUp.id}/${keyOf(signUp)}`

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

/** Customers see each other's family names alone. */
const calledOf = ({ name }: Readonly<SignUp>) => `${name.slice(0, 1)}**`

const faultText = (fault: string) => fault && html`<p class="fault" role="alert">${fault}</p>`

/** Who has signed up shows by a text message that the phone is theirs, and gets to their own page. */
const proofForm = ({ id }: Readonly<Activity>, phone = '', fault = '') =>
  html`<form method="post" action="${marketSiteAddress}/activity/${id}/mine">
    <h2>查看我的报名</h2>
    ${
      phone
        ? html`<p>${phone} 已经报过名了，请输入刚刚收到的短信验证码</p>
            <input type="hidden" name="phone" value="${phone}" />
            <label>验证码<input name="code" required inputmode="numeric" maxlength="6" autocomplete="off" /></label>`
        : html`<label
            >报名时的手机号<input name="phone" required pattern="1[3-9][0-9]{9}" title="11 位手机号"
          /></label>`
    }
    ${faultText(fault)}
    <button>${phone ? '查看' : '获取验证码'}</button>
  </form>`

function entryForm(activity: Readonly<Activity>, typed: Record<string, string>, fault = '', left?: number) {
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
    ${answers} ${left !== undefined && html`<p class="quiet">还剩 ${left} 份</p>`} ${faultText(fault)}
    <button>${price ? `支付 ¥${price} 并报名` : '立即报名'}</button>
  </form>`
}

/**
 * The marketing activities' own site: what editors show of an activity, and the pages on which customers sign up, pay by
 * a click, invite friends and find the codes for the store.
 */
export function createMarketSite(records: Records, services: Services) {
  const { collection } = records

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
  const missing = () => page('活动', html`<main><p class="empty">活动不存在或已下架</p></main>`)

  const signUpOf = ({ id: activityId }: Readonly<Activity>, phone: string) =>
    collection('signUps').where({ activityId, phone })[0]

  /** The activity with what happens in it: the numbers of its form are where the page begins to count. */
  function liveRecord(activity: Readonly<Activity>) {
    const form = activityForm(records, activity)
    const { activityPageNum, activityPageBrowse } = activity.form
    const people = participantsIn(records, activity)
    const visits = collection('activityVisits').where({ activityId: activity.id })
    return {
      ...form,
      userPhone: '',
      sharePrice: rewardFor(activity),
      activityPageNum: (Number(activityPageNum) || 0) + people.length,
      activityPageBrowse: (Number(activityPageBrowse) || 0) + sumOf(visits, (day) => day.visits),
      comments: people.slice(-3).map((one) => `${calledOf(one)} 报名了`),
    }
  }

  function otherGroups(activity: Readonly<Activity>) {
    const groups = Number(activity.form.isOtherTuan) === 1 ? groupsIn(records, activity).slice(0, 3) : []
    if (!groups.length) return ''
    return html`<section>
      <h2>正在拼团</h2>
      ${groups.map(
        ({ starter, members }) =>
          html`<p>
            ${calledOf(starter)} 的团，已有 ${members.length} 人
            <a href="${marketSiteAddress}/activity/${activity.id}?inviter=${starter.id}">去参团</a>
          </p>`,
      )}
    </section>`
  }

  const customerPage = (activity: Readonly<Activity>, typed: Record<string, string> = {}, fault = '') => {
    const closed = closedText(records, activity)
    const entry = entryForm(activity, typed, fault, leftOf(records, activity))
    return page(
      activity.shareTitle,
      html`<main data-view="customer" data-record="${JSON.stringify(liveRecord(activity))}"></main>
        ${closed ? html`<p class="empty">${closed}</p>` : html`${otherGroups(activity)}${entry}`}
        <p class="quiet already">
          <a href="${marketSiteAddress}/activity/${activity.id}/mine">已经报过名？查看我的报名</a>
        </p>
        ${script}`,
    )
  }
  const proofPage = (activity: Readonly<Activity>, phone?: string, fault?: string) =>
    page(activity.shareTitle, proofForm(activity, phone, fault))

  function askForProof(activity: Readonly<Activity>, phone: string) {
    sendTextCode({ collection, services }, phone)
    return proofPage(activity, phone)
  }

  /** What each of the customer's group will pay at the store. */
  function groupText(activity: Readonly<Activity>, signUp: Readonly<SignUp>) {
    const group = groupsIn(records, activity).find(({ members }) => members.some(({ id }) => id === signUp.id))
    return group && `您的团已有 ${group.members.length} 人，现在每人 ¥${groupPrice(activity, group.members.length)}`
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
      const friends = friendsOf(records, signUp)
      const counted = friends.filter(({ auditStatus }) => auditStatus === signUpStates.valid).length
      const invitation = new URL(`${marketSiteAddress}/activity/${activity.id}?inviter=${signUp.id}`, req.url).href
      const rewards = rewardsOf(signUp)
      const group = groupText(activity, signUp)
      const reward = invitesFriends(activity.activityType) ? 0 : rewardFor(activity)
      return page(
        activity.shareTitle,
        html`<main>
          <header>
            <h1>${signUp.name}，报名成功</h1>
            <p>${activity.shareTitle}</p>
            ${isStruckOut(signUp) ? html`<p class="fault">门店已将您的报名审核为无效，如有疑问请联系门店</p>` : ''}
            ${group && html`<p>${group}</p>`}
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
            ${reward > 0 && html`<p>每邀请一位好友付款，您得 ¥${reward} 红包</p>`}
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
