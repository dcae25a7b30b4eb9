import { computed, reactive, ref } from 'vue'
import { runAction, sendChange, takeInChanges, useOptions, useSingleSave, withPresent } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { mapData, notSent, type CallResult } from '@/core/request'
import { settings } from '@/core/settings'
import { useUnsavedWork } from '@/core/unsavedWork'
import { readBlocks, settle, type Dropped, type SchemeBlock } from './blocks'
import {
  addTemplate,
  editTemplate,
  loadTemplates,
  offeredTypes,
  serviceTypes,
  type SchemeTemplate,
  type TemplateFields,
} from './schemes.api'

const longestName = 15

const blank: TemplateFields = { templateName: '', templateTypeId: '', serviceType: '', content: '[]', status: 1 }
const fieldsOf = ({ templateName, templateTypeId, serviceType, content, status }: TemplateFields): TemplateFields => ({
  templateName,
  templateTypeId: templateTypeId || '',
  serviceType: serviceType || '',
  content: JSON.stringify(readBlocks(content)),
  status,
})
const labels = {
  templateName: '模板名称',
  templateTypeId: '方案类型',
  serviceType: '服务类型',
  content: '模板内容',
  status: '',
}
const texts = { templateTypeId: () => undefined, serviceType: () => undefined, content: () => undefined }

/** Makes a template from its blocks, or changes one. */
export function useSchemeEditor(template: SchemeTemplate | undefined, done: () => unknown) {
  const was = template ? fieldsOf(template) : blank
  const fields = ref({ ...was })
  const blocks = ref(readBlocks(was.content))
  const startsFromCase = ref(false)

  const current = (): TemplateFields => ({ ...fields.value, content: JSON.stringify(blocks.value) })
  const isChanged = () => JSON.stringify(current()) !== JSON.stringify(was)
  useUnsavedWork(isChanged)

  function place(dropped: Dropped[]) {
    const settled = settle(dropped)
    if (settled.hadTwoCollections) toast.error('收藏内容组件只能添加1个！')
    blocks.value = settled.blocks
  }

  function startFromCase() {
    startsFromCase.value = true
    const picture = { name: '系统案例', url: settings.schemeSamplePicture }
    blocks.value = [{ name: '图片模板', type: 'pictureTemplate', value: [picture], style: {} }]
  }

  function startAfresh() {
    fields.value = { ...blank }
    blocks.value = []
    startsFromCase.value = false
  }

  async function leave() {
    if (isChanged() && !(await ask('修改尚未保存, 确定离开?'))) return
    startAfresh()
    done()
  }

  const single = useSingleSave<TemplateFields>()

  async function change({ id }: SchemeTemplate): Promise<CallResult<unknown>> {
    const read = async () =>
      mapData(await loadTemplates(), (rows) => rows?.filter((row) => row.id === id).map(fieldsOf)[0])
    const taken = await takeInChanges({ was, mine: current(), read, labels, texts })
    return taken ? sendChange(editTemplate({ id, ...taken.mine })) : notSent
  }

  function obstacle() {
    const { templateName, serviceType } = fields.value
    if (!templateName) return '请输入模板名称!'
    if (template) return undefined
    if (templateName.length > longestName) return `模板名称不能超过${longestName}个字符!`
    return serviceType === '' ? '请选择服务类型!' : undefined
  }

  async function save() {
    const refusal = obstacle()
    if (refusal) return void toast.error(refusal)
    const { templateName } = fields.value
    await runAction({
      send: () => (template ? change(template) : single.save(current(), () => addTemplate(current()))),
      okText: template ? `修改成功！模板：${templateName} 已修改成功！` : '添加成功！已成功添加拍摄模板！！！',
      after() {
        startAfresh()
        return done()
      },
    })
  }

  const types = useOptions(offeredTypes)
  /** By the ids of both levels; the template's own stays among them. */
  const typeOptions = computed(() => {
    const offered = types.items.flatMap(({ id, typeName, list }) => {
      const children = (list ?? [])
        .filter(({ status }) => status === 1)
        .map((type) => ({ value: type.id, label: type.typeName }))
      return children.length ? [{ value: id, label: typeName, children }] : []
    })
    const isOffered = offered.some(({ children }) => children.some(({ value }) => value === was.templateTypeId))
    if (!template?.templateTypeId || isOffered) return offered
    const own = { value: template.templateTypeId, label: template.templateTypeName }
    const parent = offered.find(({ value }) => value === template.templateTypeParentId)
    if (parent) parent.children.push(own)
    else
      offered.push({
        value: Number(template.templateTypeParentId),
        label: template.templateTypeParentName,
        children: [own],
      })
    return offered
  })

  const services = useOptions(serviceTypes)
  const serviceOptions = computed(() => {
    const offered = services.items.filter(({ status }) => status === 1)
    const present = services.items.find(({ serviceId }) => serviceId === was.serviceType)
    return withPresent(
      offered.map(({ serviceId, serviceName }) => ({ value: serviceId, label: serviceName })),
      was.serviceType,
      present?.serviceName,
    )
  })

  return reactive({
    fields,
    blocks: computed({ get: () => blocks.value, set: place }),
    add: (one: Dropped) => place([...blocks.value, one]),
    replace: (old: SchemeBlock, changed: SchemeBlock) => {
      blocks.value = blocks.value.map((block) => (block === old ? changed : block))
    },
    startsFromCase,
    startFromCase,
    typeOptions,
    serviceOptions,
    save,
    leave,
  })
}
