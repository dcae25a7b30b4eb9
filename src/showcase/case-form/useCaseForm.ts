import type { FormRules } from 'element-plus'
import { useFormDialog } from '@/core/blocks'
import { required } from '@/core/helpers/texts'
import type { CallResult } from '@/core/request'
import { mediaOrders, shownStates } from '../codes'
import type { Showcase } from '../counterAndSite'
import { blankCase, loadCase, saveCase, type CaseForm } from '../showcase.api'

type CaseRow = Pick<CaseForm & { id: number }, 'id' | 'caseName'>
type DialogOptions = Parameters<typeof useFormDialog<CaseForm, CaseRow>>[0]

interface Options extends Pick<DialogOptions, 'list' | 'saved'> {
  /** Whether a new case can stand where the form says. */
  findPlace?: (form: CaseForm) => Promise<CallResult<unknown>>
}

const labels = {
  caseName: '案例标题',
  pictureUrls: '案例图片',
  videoUrls: '案例视频',
  sortType: '案例显示顺序',
  coverUrl: '接单系统封面图',
  microCoverUrl: '小程序封面图',
  status: '接单系统显示状态',
  websiteStatus: '小程序显示状态',
  orderLabelVoList: '案例标签',
  moduleVoList: '接单系统展示模块',
  websiteModuleVoList: '小程序展示模块',
}
const texts = {
  sortType: mediaOrders.text,
  status: shownStates.text,
  websiteStatus: shownStates.text,
}

/**
 * The form of a case for one showcase, whose designer edits it beside the page, or for both, as the case library does.
 * `<CaseForm>` holds its fields, a `FormDialog` or a form beside the page is their frame.
 *
 *     const form = useCaseForm([counterShowcase], { list: cases })
 *     form.add({ moduleVoList: [openModule] })
 */
export function useCaseForm(showcases: Showcase[], { findPlace, ...options }: Options = {}) {
  const [only] = showcases.length === 1 ? showcases : []
  const longest = Math.min(...showcases.map(({ longestTitle }) => longestTitle))
  /** Of the record as it was opened. */
  let titleBefore = ''
  let hadMedia = false

  /** A longer one from the other showcase passes until it is changed. */
  const isTooLong = (title: string) => title.length > longest && title !== titleBefore

  /** One that stands on no page of a showcase needs no cover there. */
  const needsCover = (form: CaseForm, showcase: Showcase) =>
    (only !== undefined || form[showcase.case.modules].length > 0) && !form[showcase.case.cover]

  const hasMedia = ({ pictureUrls, videoUrls }: CaseForm) => pictureUrls.length + videoUrls.length > 0

  const rule = (message: string, isBroken: (form: CaseForm) => boolean, trigger: 'blur' | 'change' = 'change') => ({
    trigger,
    validator: (_rule: unknown, _value: unknown, callback: (error?: Error) => void) =>
      isBroken(dialog.form) ? callback(new Error(message)) : callback(),
  })

  const rules: FormRules = only
    ? {
        caseName: required('请输入案例标题'),
        [only.case.modules]: required('请至少选择一个展示模块', 'change'),
      }
    : {
        caseName: [
          required('请输入分类标题'),
          rule(`长度不要超过 ${longest} 个字符`, ({ caseName }) => isTooLong(caseName), 'blur'),
        ],
        ...Object.fromEntries(
          showcases.map((showcase) => [
            showcase.case.cover,
            rule('请上传封面图', (form) => needsCover(form, showcase)),
          ]),
        ),
        pictureUrls: rule('请上传案例图片', (form) => hadMedia && !hasMedia(form)),
      }

  function check(form: CaseForm) {
    if (!only) return undefined
    if (needsCover(form, only)) return '请选择封面图！'
    if (!form.caseName) return '请输入案例标题！'
    return isTooLong(form.caseName) ? `案例标题限制${longest}位` : undefined
  }

  async function load({ id }: Pick<CaseRow, 'id'>): Promise<CallResult<CaseForm>> {
    const result = await loadCase(id)
    if (result.ok && result.data) {
      titleBefore = result.data.caseName
      // designers make cases without any
      hadMedia = hasMedia(result.data)
    }
    return result
  }

  async function save(form: CaseForm, row?: CaseRow): Promise<CallResult<unknown>> {
    if (row) return saveCase(form)
    const place = await findPlace?.(form)
    if (place && !place.ok) return place
    // the site puts new ones behind all others
    return saveCase(only?.name === 'site' ? Object.assign({ sort: 999 }, form) : form)
  }

  const dialog = useFormDialog<CaseForm, CaseRow>({
    ...options,
    blank: blankCase,
    load,
    check,
    rules,
    labels,
    texts,
    idOf: ({ id, moduleId }) => moduleId ?? id,
    save,
    okText: '成功',
  })

  const { add } = dialog
  return Object.assign(dialog, {
    showcases,
    add(preset: Partial<CaseForm> = {}) {
      titleBefore = ''
      return add(preset)
    },
  })
}
export type CaseEditor = ReturnType<typeof useCaseForm>
