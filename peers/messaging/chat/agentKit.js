/* global openExchange, pastTexts */
/** Stands in for the script of the chat service for agents, with the calls that the client uses. */
const faces = {
  微笑: '🙂',
  大笑: '😄',
  爱心: '❤️',
  赞: '👍',
  抱拳: '🙏',
  鼓掌: '👏',
  害羞: '😊',
  流泪: '😢',
  相机: '📷',
  蛋糕: '🎂',
  玫瑰: '🌹',
  握手: '🤝',
}
/** Numbers, as such kits have them: the client knows only the names. */
const states = { CONNECTED: 0, CONNECTING: 1, DISCONNECTED: 2 }
const conversations = { PRIVATE: 1 }
const errors = { TIMEOUT: -1, UNKNOWN_ERROR: -2 }

const markup = (name) => `<span class="emoji" name="[${name}]">${faces[name]}</span>`

let status = () => {}
let receive = () => {}
let connected
const exchange = openExchange(
  { tries: 5, pause: 2000 },
  {
    opened(userId) {
      connected?.onSuccess(userId)
      status(states.CONNECTED)
    },
    refused: () => connected?.onTokenIncorrect(),
    lost: () => status(states.DISCONNECTED),
    heard: (text) => receive(asMessage(text)),
  },
)
const past = pastTexts(exchange)
const asMessage = ({ key, from, to, text, time }) => ({
  messageType: 'TextMessage',
  messageUId: key,
  senderUserId: from,
  targetId: to,
  sentTime: time,
  content: { content: text },
})

const client = {
  sendMessage(kind, to, message, { onSuccess, onError }) {
    if (kind !== conversations.PRIVATE) return onError(errors.UNKNOWN_ERROR)
    message.key ??= `${Date.now()}-${Math.random().toString(36).slice(2, 12)}`
    void exchange.ask({ text: { key: message.key, to, text: message.content } }).then(
      (sent) => (sent ? onSuccess(asMessage(sent)) : onError(errors.UNKNOWN_ERROR)),
      () => onError(errors.TIMEOUT),
    )
  },
  getHistoryMessages(kind, partner, before, count, { onSuccess, onError }) {
    void past(partner, count).then(
      (texts) => onSuccess(texts.map(asMessage), texts.length > 0),
      () => onError(errors.TIMEOUT),
    )
  },
}

window.RongIMClient = {
  init() {},
  setConnectionStatusListener: ({ onChanged }) => void (status = onChanged),
  setOnReceiveMessageListener: ({ onReceived }) => void (receive = onReceived),
  connect(token, handlers) {
    connected = handlers
    exchange.open({ agent: token })
  },
  getInstance: () => client,
}
window.RongIMLib = {
  states,
  conversations,
  errors,
  RongIMEmoji: {
    init() {},
    emojis: Object.keys(faces).map((name) => ({ innerHTML: markup(name) })),
    symbolToHTML: (text) => text.replace(/\[([^\]]+)\]/g, (symbol, name) => (name in faces ? markup(name) : symbol)),
  },
  TextMessage: class {
    constructor({ content, extra }) {
      Object.assign(this, { content, extra })
    }
  },
}
