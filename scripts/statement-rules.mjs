const isLiteral = ({ type }) => type === 'ObjectExpression' || type === 'ArrayExpression'
const ends = (node) => node.parent.type === 'ArrowFunctionExpression' && node.parent.body === node

/** An assignment that hides in an expression is overlooked. Filling what is still empty (`??=`) may stand anywhere. */
const assignments = {
  create: (context) => ({
    AssignmentExpression(node) {
      if (node.operator === '??=') return
      let outer = node
      while (outer.parent.type === 'AssignmentExpression') outer = outer.parent
      const isVoid = outer.parent.type === 'UnaryExpression' && outer.parent.operator === 'void'
      const isStep = outer.parent.type === 'ForStatement' && outer.parent.update === outer
      const isStatement = outer.parent.type === 'ExpressionStatement' || isStep || ends(isVoid ? outer.parent : outer)
      if (!isStatement) context.report({ node, message: 'Assign in a statement of its own.' })
    },
  }),
}

/** `[...rows][0]` reads a set, and looks nothing up. */
const isRead = ({ elements }) => elements?.some((element) => element?.type === 'SpreadElement')

const lookups = {
  create: (context) => ({
    MemberExpression(node) {
      if (node.computed && isLiteral(node.object) && !isRead(node.object))
        context.report({ node, message: 'Name the literal before something is looked up in it.' })
    },
  }),
}

const spreads = {
  create: (context) => ({
    SpreadElement(node) {
      if (isLiteral(node.argument))
        context.report({ node, message: 'Write the members without the literal around them.' })
    },
  }),
}

/** What happens is told step by step, not within an expression. */
export default { meta: { name: 'statements' }, rules: { assignments, lookups, spreads } }
