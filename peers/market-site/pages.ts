import { createHash } from 'node:crypto'
import { html } from 'hono/html'
import { signUpStates } from '../../facts/marketing'
import { invitesFriends, type Activity } from '../common/marketing/activities'
import { friendsOf, isStruckOut, participantsIn, type SignUp } from '../common/marketing/signUps'
import { sendTextCode } from '../common/textCodes'
import { picture, qrCode } from '../demo-files'
import type { Services } from '../kernel/endpoint'
import { htmlPage } from '../kernel/htmlPage'
import { sumOf } from '../kernel/money'
import type { Records } from '../kernel/records'
import { activityForm } from '../marketing/activities/forms'
import { marketSiteAddress } from '../marketing/customerPage'
import { rewardFor } from '../marketing/sign-ups/addSignUp'
import { closedText, groupPrice, groupsIn, leftOf, priceOf } from './offer'

type Html = ReturnType<typeof html>

/** A page of the site. Only scripts of this server run, and it serves no upload as one. */
export async function page(title: string, body: Html) {
  const own = html`<link rel="stylesheet" href="${marketSiteAddress}/page.css" />${body}`
  const response = await htmlPage(title, own, picture('camera'))
  response.headers.set('content-security-policy', "script-src 'self'")
  return response
}
export const script = html`<script src="${marketSiteAddress}/page.js" defer></script>`

/** Part of the address of somebody's own page: the number alone opens nobody's. It stays when the store corrects a phone. */
export const keyOf = ({ id, activityId, createTime }: Readonly<SignUp>) =>
  createHash('sha256').update(`${id} ${activityId} ${createTime}`).digest('hex').slice(0, 16)
export const ownPage = (signUp: Readonly<SignUp>) => `${marketSiteAddress}/mine/${signUp.id}/${keyOf(signUp)}`

interface Question {
  columnType: number
  columnName: string
  optionOne?: string
  optionTwo?: string
}
/** Beside name and phone, which everybody is asked for. */
export const questionsOf = ({ form }: Readonly<Activity>) =>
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

/** The pages on which customers sign up, pay by a click, invite friends and find the codes for the store. */
export function createPages(records: Records, services: Services) {
  const { collection } = records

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

  /** Of somebody who has signed up. `address` is any of the site's, as the customer reaches it. */
  function personalPage(activity: Readonly<Activity>, signUp: Readonly<SignUp>, address: string) {
    const friends = friendsOf(records, signUp)
    const counted = friends.filter(({ auditStatus }) => auditStatus === signUpStates.valid).length
    const invitation = new URL(`${marketSiteAddress}/activity/${activity.id}?inviter=${signUp.id}`, address).href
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
  }

  return { customerPage, proofPage, askForProof, personalPage }
}
