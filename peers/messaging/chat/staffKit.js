/* global openExchange, pastTexts */
/** Stands in for the script of the chat service for staff, with the calls that the client uses. */
class Connection {
  constructor({ autoReconnectNumMax, autoReconnectInterval, apiUrl }) {
    this.apiUrl = apiUrl
    // users are known by what they sign in with, to themselves too
    const nameOf = (account) => (account === this.account ? this.user : account)
    this.asReceived = ({ key, from, to, text, time }) => ({
      id: key,
      from: nameOf(from),
      to: nameOf(to),
      data: text,
      time,
      type: 'chat',
    })
    this.exchange = openExchange(
      { tries: autoReconnectNumMax, pause: autoReconnectInterval * 1000 },
      {
        opened: (account) => {
          this.account = account
          this.handlers.onOpened()
        },
        refused: () => this.handlers.onError({ type: 'refused' }),
        lost: () => this.handlers.onClosed(),
        heard: (text) => this.handlers.onTextMessage(this.asReceived(text)),
      },
    )
    this.past = pastTexts(this.exchange)
  }
  listen(handlers) {
    this.handlers = handlers
  }
  open({ user }) {
    this.user = user
    this.exchange.open({ staff: user })
  }
  getUniqueId() {
    return Date.now().toString(36) + Math.random().toString(36).slice(2, 12)
  }
  send({ id, kind, msg, to, success, fail }) {
    if (kind === 'txt') void this.exchange.ask({ text: { key: id, to, text: msg } }).then(success, fail)
  }
  fetchHistoryMessages({ queue, count, success, fail }) {
    void this.past(queue === this.user ? this.account : queue, count).then(
      (texts) => success(texts.map(this.asReceived)),
      fail,
    )
  }
}

window.WebIM = {
  connection: Connection,
  message: class {
    constructor(kind, id) {
      this.body = { kind, id }
    }
    set(fields) {
      Object.assign(this.body, fields, { id: this.body.id })
    }
  },
}
