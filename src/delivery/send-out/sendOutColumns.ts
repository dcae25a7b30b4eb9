import { stageStates } from '@/common/order-lists'
import { codeTable } from '@/core/blocks'
import { amountColumn, codeColumn, tagColumn, tickColumn, type GridColumn } from '@/core/grid'
import type { SendOutRow } from './sendOut.api'

const statesOf = (step: string) =>
  codeTable([
    { code: '0', text: `未${step}`, color: 'danger' },
    { code: '1', text: `已${step}`, color: 'success' },
  ])

function status(
  field: keyof SendOutRow,
  title: string,
  codes: Omit<typeof stageStates.selectStatus, 'is'>,
  asTag = false,
) {
  return { field, title, width: 110, ...(asTag ? tagColumn(codes) : codeColumn(codes)) }
}

export const sendOutColumns: GridColumn<SendOutRow>[] = [
  { ...tickColumn, fixed: 'left' },
  { field: 'orderNum', title: '订单号', width: 140, fixed: 'left' },
  { field: 'createTime', title: '订单时间', width: 160 },
  { field: 'customerName', title: '客户姓名', width: 90 },
  { field: 'motherMobile', title: '客户电话', width: 120 },
  { field: 'seryName', title: '套系名称', width: 140 },
  { field: 'seryPrice', title: '套系价格', ...amountColumn },
  { field: 'arrears', title: '欠款', ...amountColumn },
  { field: 'deliveryWay', title: '取件方式', width: 90 },
  { field: 'productName', title: '产品名称', width: 160 },
  { field: 'productType', title: '产品类型', width: 110 },
  { field: 'appointmentTakedTime', title: '预约取件时间', width: 160 },
  status('photographerStatus', '拍摄状态', stageStates.photographerStatus),
  status('beginnerStatus', '初修状态', statesOf('初修')),
  status('selectStatus', '选片状态', stageStates.selectStatus, true),
  status('refinerStatus', '精修状态', statesOf('精修')),
  status('designerStatus', '设计状态', statesOf('设计')),
  status('isSended', '是否发出', statesOf('发出')),
  status('isReturned', '是否返工', statesOf('返工')),
  status('isdone', '是否到店', statesOf('到店'), true),
  status('istaked', '是否取走', statesOf('取走')),
]
