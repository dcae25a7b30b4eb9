import type { Fields } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'

const pageSize = 15

/** A page of the paths below "studio/", which choose its length themselves and count pages from 0 in their replies. */
export const servicePage = <Row>(rows: readonly Row[], { pageNumber }: Fields) => ({
  ...pageOf(rows, { pageNumber, pageSize }),
  pageable: { pageNumber: (Number(pageNumber) || 1) - 1, pageSize },
})
