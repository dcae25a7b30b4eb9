import type { Home } from './useHome'

interface OpenForm {
  visible: boolean
  close: () => unknown
}

/**
 * Does what leads elsewhere, if the user may and wants to leave: nothing that was typed or chosen, or is still being uploaded,
 * goes without a question.
 */
export function useLeaving(forms: readonly OpenForm[], home: Pick<Home, 'mayLeave'>) {
  async function mayLeave() {
    for (const form of forms.filter(({ visible }) => visible)) {
      await form.close()
      if (form.visible) return false
    }
    return home.mayLeave()
  }

  return <Given extends unknown[]>(next: (...given: Given) => unknown) =>
    async (...given: Given) => {
      if (await mayLeave()) await next(...given)
    }
}
