/** What a program finds in its frame. */
export interface OutsideTools {
  /** Takes a full address. Rejects when the script can't be fetched. */
  loadScript: (address: string) => Promise<unknown>
  /** Tells the page something that it hasn't asked for. */
  tell: (news: unknown) => void
}

interface Options {
  /** The frame fills this element; without one it is out of sight. */
  shownIn?: HTMLElement
  title: string
  hear?: (news: unknown) => void
  /** How long an answer may take, in ms. */
  patience: number
}

/**
 * Runs a program that works with the script of an outside service. In the page such a script would have the host's file
 * rights and the user's session; here it gets a sandboxed frame without origin, bridge or storage.
 *
 * The program travels as text: it can use nothing from outside itself. It returns its calls, which take and give plain
 * data. What comes back is a stranger's word, to be checked by whoever asked.
 */
export function runOutside<Calls extends Record<keyof Calls, (...args: never[]) => unknown>>(
  program: (tools: OutsideTools) => Calls,
  { shownIn, title, hear, patience }: Options,
) {
  const { port1: port, port2: theirs } = new MessageChannel()
  port.onmessage = ({ data }) => hear?.(data)

  const frame = document.createElement('iframe')
  frame.setAttribute('sandbox', 'allow-scripts')
  Object.assign(frame, { src: 'outside.html', title })
  frame.style.cssText = shownIn ? 'display:block;width:100%;height:100%;border:0' : 'display:none'
  frame.addEventListener('load', () => frame.contentWindow?.postMessage(String(program), '*', [theirs]), { once: true })
  ;(shownIn ?? document.body).append(frame)

  return {
    /** Undefined when the call failed or didn't answer in time. */
    ask: <Name extends keyof Calls>(name: Name, ...args: Parameters<Calls[Name]>) =>
      new Promise<unknown>((resolve) => {
        const { port1: reply, port2 } = new MessageChannel()
        const end = (answer?: unknown) => {
          clearTimeout(timer)
          reply.close()
          resolve(answer)
        }
        const timer = setTimeout(end, patience)
        reply.onmessage = ({ data }) => end(data)
        port.postMessage({ name, args }, [port2])
      }),
    close() {
      port.close()
      frame.remove()
    },
  }
}
