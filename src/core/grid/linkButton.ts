import { h, type VNodeChild } from 'vue'

interface LinkButton {
  id?: string
  class?: string
  isDanger?: boolean
  disabled?: boolean
  title?: string
  'aria-haspopup'?: 'menu' | 'dialog'
  onClick?: (event: MouseEvent) => unknown
}

/** The kit's link button as a plain element: a grid draws hundreds at once, and a component for each would be felt. */
export const linkButton = (
  { class: ownClass, isDanger, disabled, ...attributes }: LinkButton,
  content: VNodeChild & (string | unknown[]),
) =>
  h(
    'button',
    {
      type: 'button',
      class: [`el-button el-button--${isDanger ? 'danger' : 'primary'} is-link`, { 'is-disabled': disabled }, ownClass],
      disabled,
      ...attributes,
    },
    content as string,
  )
