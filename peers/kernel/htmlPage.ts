import { html } from 'hono/html'

type Html = ReturnType<typeof html>

/** A page of its own, in place of one that an outside service would show. */
export const htmlPage = async (title: string, body: Html, icon = '/logo.svg') => {
  const text = await html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>${title}</title>
      <link rel="icon" href="${icon}" />
      <style>
        body {
          margin: 0;
          padding: 28px 24px;
          background: #fff;
          color: #1f2329;
          font:
            14px/1.6 'PingFang SC',
            'Microsoft YaHei',
            'Noto Sans CJK SC',
            sans-serif;
          text-align: center;
        }
        h1 {
          margin: 0 0 12px;
          font-size: 18px;
          font-weight: 500;
        }
        p {
          margin: 12px 0;
          color: #646a73;
        }
        a {
          display: inline-block;
          margin: 4px;
          padding: 5px 14px;
          border: 1px solid #d5d8dd;
          border-radius: 4px;
          color: inherit;
          text-decoration: none;
        }
        a:hover,
        a:focus {
          border-color: #4f7f1a;
          color: #4f7f1a;
        }
      </style>
      ${body}
    </html>`
  return new Response(String(text), { headers: { 'Content-Type': 'text/html; charset=utf-8' } })
}
