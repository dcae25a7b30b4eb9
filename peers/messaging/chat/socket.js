/* global facts */
/* oxlint-disable no-unused-vars -- a kit's script stands below it */
/** A line to the demo studio's exchange. What is asked while it is down fails at once. */
function openExchange({ tries, pause }, { opened, refused, lost, heard }) {
  let socket
  let account
  let left = tries
  let lastRef = 0
  const waiting = new Map()

  function fail() {
    for (const { reject } of waiting.values()) reject(new Error('lost'))
    waiting.clear()
  }

  function connect() {
    const own = new WebSocket(facts.exchange)
    socket = own
    own.onopen = () => own.send(JSON.stringify({ hello: account }))
    own.onmessage = ({ data }) => {
      const { ref, answer, welcome, refusal, text } = JSON.parse(data)
      if (welcome) {
        left = tries
        opened(welcome)
      }
      if (refusal) {
        left = 0
        refused()
      }
      if (text) {
        own.send(JSON.stringify({ read: text.key }))
        heard(text)
      }
      waiting.get(ref)?.resolve(answer)
      waiting.delete(ref)
    }
    own.onclose = () => {
      if (socket !== own) return
      fail()
      lost()
      if (left-- > 0) setTimeout(() => socket === own && connect(), pause)
    }
  }

  return {
    open(as) {
      account = as
      left = tries
      if (!socket || socket.readyState > 1) connect()
    },
    ask: (request) =>
      new Promise((resolve, reject) => {
        if (socket?.readyState !== 1) return reject(new Error('lost'))
        const ref = ++lastRef
        waiting.set(ref, { resolve, reject })
        socket.send(JSON.stringify({ ...request, ref }))
      }),
  }
}

/** Older and older texts with a partner, from the last that was fetched. */
function pastTexts(exchange) {
  const oldest = new Map()
  return async (partner, count) => {
    const texts = await exchange.ask({ history: partner, before: oldest.get(partner), count })
    if (texts.length) oldest.set(partner, texts[0].id)
    return texts
  }
}
