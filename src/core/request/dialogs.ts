import { ask, toast } from '../feedback'

const defaultTitle = '友情提示'

/** The question before a delete, unless told otherwise; true when the user confirms. */
export const confirmDialog = ({ title = defaultTitle, content = '您确认删除吗？' } = {}) => ask(content, { title })

export const warnToast = (text = defaultTitle) => toast.warning(text)
