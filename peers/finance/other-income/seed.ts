import { auditStates, flowStatus } from '../../../facts/money'
import { payMethods, type Flow } from '../../common/payments/records'
import { colleague, pastMoment } from '../../customers/demoPeople'
import type { Studio } from '../../kernel/records'
import { addFlow } from '../../payments/addFlow'
import { subjectRoots } from '../categories'
import { addOtherOrder } from './payments'
import { subjectPath } from './records'

/** A subject with the first one below it, by its name. */
function pathNamed(studio: Studio, storeId: number, kind: keyof typeof subjectRoots, categoryName: string) {
  const subjects = studio.collection('flowCategories')
  const second = subjects.where({ storeId, parentId: subjectRoots[kind], categoryName })[0]!
  const third = subjects.where({ parentId: second.id })[0]
  return subjectPath(studio, { categoryId2: second.id, categoryId3: third?.id }, kind, storeId)!
}

/** In each store an income that is half paid, one of which a part was given back, and two expenses. */
export function seedOtherIncome(studio: Studio) {
  for (const { id: storeId } of studio.collection('stores').all()) {
    const { clerkId, clerkName } = colleague(studio, storeId, '前台')
    const cashier = { storeId, payeeId: clerkId, payee: clerkName }

    function book(status: number, method: keyof typeof payMethods, fields: Partial<Flow> & Pick<Flow, 'received'>) {
      const way = { payMethodId: String(method), payMethod: payMethods[method] }
      return addFlow(studio, { ...cashier, ...way, customerId: 0, status, collectionTypeId: status, ...fields })
    }

    function enter(subject: string, customerName: string, receivables: number, createTime: string) {
      return addOtherOrder(studio, {
        ...pathNamed(studio, storeId, 'income', subject),
        storeId,
        subStoreId: 0,
        subStoreName: '',
        receivables,
        mobile: `1390000${storeId}${String(receivables).padStart(3, '0')}`,
        customerId: 0,
        customerName,
        userType: 0,
        clerkId,
        clerkName,
        remark: '',
        imgUrl: '',
        createTime,
      })
    }
    const pathOf = ({ categoryId, categoryName, ...order }: ReturnType<typeof enter>) => ({
      categoryId,
      categoryName,
      categoryId2: order.categoryId2,
      categoryName2: order.categoryName2,
      categoryId3: order.categoryId3,
      categoryName3: order.categoryName3,
      otherOrderId: order.id,
    })

    const frames = enter('零售收入', '周敏', 300, pastMoment(-9, '15:20'))
    const passed = { auditStatus: auditStates.passed }
    const paid = { ...pathOf(frames), ...passed, received: 300, paymentTime: frames.createTime }
    book(flowStatus.otherIncome, 1002, paid)
    const back = { ...pathOf(frames), received: 80, paymentTime: pastMoment(-7, '10:05'), remark: '相框有划痕' }
    book(flowStatus.otherRefund, 1002, back)

    const rental = enter('租赁收入', '何佳', 600, pastMoment(-1, '11:30'))
    book(flowStatus.otherIncome, 1001, { ...pathOf(rental), received: 300, paymentTime: rental.createTime })

    const taker = { withdrawerId: clerkId, withdrawer: clerkName }
    const spent = { ...pathNamed(studio, storeId, 'expense', '办公支出'), ...taker }
    book(flowStatus.otherExpense, 1001, {
      ...spent,
      ...passed,
      received: 86.5,
      paymentTime: pastMoment(-6, '09:40'),
      remark: '打印纸、墨盒',
    })
    book(flowStatus.otherExpense, 1001, {
      ...pathNamed(studio, storeId, 'expense', '采购支出'),
      ...taker,
      received: 240,
      paymentTime: pastMoment(-1, '16:10'),
    })
  }
}
