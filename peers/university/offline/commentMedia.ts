import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { mediaStates } from './records'

const commentMediaRight = 'commentMedia_edit'
const gone = refuse('该评论不存在或已删除')

const commentOf = ({ collection }: Call, id: unknown) => collection('studioComments').find(id)

/** Whether the customers' app shows it. */
function decisionOf({ status }: Call['body']) {
  const decision = Number(status)
  return Object.values(mediaStates).includes(decision) ? decision : undefined
}

export const commentMediaEndpoints = [
  route('get', 'studio/comment/url', commentMediaRight, (call) => {
    const comment = commentOf(call, call.query.commentId)
    return comment ? ok({ url: comment.pictures, fileUrl: comment.video }) : gone
  }),
  route('post', 'studio/comment/url/save', commentMediaRight, (call) => {
    const comment = commentOf(call, call.body.commentId)
    const status = decisionOf(call.body)
    const picture = comment?.pictures.find(({ id }) => id === Number(call.body.id))
    if (!comment || !picture || status === undefined) return gone
    const pictures = comment.pictures.map((one) => (one === picture ? { ...one, status } : one))
    call.collection('studioComments').patch(comment.id, { pictures })
    return ok()
  }),
  route('post', 'studio/comment/fileUrl/save', commentMediaRight, (call) => {
    const comment = commentOf(call, call.body.commentId)
    const status = decisionOf(call.body)
    if (!comment?.video || comment.video.id !== Number(call.body.id) || status === undefined) return gone
    call.collection('studioComments').patch(comment.id, { video: { ...comment.video, status } })
    return ok()
  }),
]
