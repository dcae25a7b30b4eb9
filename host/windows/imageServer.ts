import type { DevTools } from './cdp'

/** An address that no computer has. */
const nowhere = 'unset.invalid'

/**
 * The studio's image server knows nothing of the headers without which browsers keep its answers from a page of another
 * origin. They are added here, for this server and the application's pages alone.
 */
export class ImageServer {
  constructor(
    private readonly devTools: DevTools,
    origin: string,
  ) {
    const rights = Object.entries({
      'Access-Control-Allow-Origin': origin,
      'Access-Control-Allow-Headers': '*',
      'Access-Control-Allow-Methods': '*',
      'Access-Control-Max-Age': '7200',
    }).map(([name, value]) => ({ name, value }))

    devTools.on('Fetch.requestPaused', (reply, session) => {
      if (session) return // a page's own: see EmbeddedPages
      const { requestId, request, responseStatusCode, responseHeaders = [] } = reply
      const isQuestion = request.method === 'OPTIONS' // the browser's own, ahead of the page's request
      const answer =
        responseStatusCode === undefined
          ? devTools.send('Fetch.continueRequest', { requestId }) // the server wasn't reached, and the page learns so
          : devTools.send('Fetch.continueResponse', {
              requestId,
              responseCode: isQuestion ? 204 : responseStatusCode,
              responseHeaders: [...responseHeaders.filter(({ name }) => !/^access-control-/i.test(name)), ...rights],
            })
      answer.catch(() => {}) // the page has gone in the meantime
    })
  }

  /** Only pages that load after this can be helped. */
  start() {
    return this.reach(nowhere)
  }

  /** Host and port; the one named last counts. */
  async reach(address: string) {
    const patterns = (['XHR', 'Fetch'] as const).map((resourceType) => ({
      resourceType,
      urlPattern: `http://${address}/*`,
      requestStage: 'Response' as const,
    }))
    await this.devTools.send('Fetch.enable', { patterns })
  }
}
