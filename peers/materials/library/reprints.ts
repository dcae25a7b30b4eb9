import { picture } from '../../demo-files'
import { ok, refuse, route } from '../../kernel/endpoint'
import { materialPages } from '../pages'

/** Stands in for the service that reads articles at other sites: it asks no site, and gives an example in its place. */
export const reprintEndpoints = [
  route('post', 'article/reprintedArticles', materialPages, ({ body }) => {
    const address = URL.parse(String(body.url ?? ''))
    if (!address?.protocol.startsWith('http')) return refuse('请输入正确的文章链接')
    return ok({
      id: null,
      title: '给宝宝拍照，光线比相机更重要',
      summary: '窗边、逆光和阴天，三种光线各有各的拍法。',
      pictureUrl: picture('camera', '光线'),
      description:
        '<p>（演示环境不访问外部网站，以下为示例文章。）</p><p>上午九点到十一点，阳光从侧面照进来，宝宝的脸上会有柔和的明暗。</p><p>逆光时让宝宝背对窗户，用一块白布把光反射到脸上。</p>',
      sourcesDetail: address.hostname,
    })
  }),
]
