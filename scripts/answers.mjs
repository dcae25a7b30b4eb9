import { readFileSync, readdirSync } from 'node:fs'
import { relative, resolve } from 'node:path'
import ts from 'typescript'
import { readFields } from '../peers/kernel/told.ts'
import { knownAnswers } from '../peers/told.ts'

/*
 * The real services answer what stands in `peers/told.ts`, and the demo studio more. What the page's types expect beyond
 * it has to be optional there: then the compiler asks what happens without it.
 */
const everything = '*'

const fieldsAt = readFields(knownAnswers)

const files = readdirSync('src', { recursive: true })
  .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
  .map((name) => resolve('src', name))
  .filter((file) => /\.(get|post|put|del|send)<|call<|send</.test(readFileSync(file, 'utf8')))
const { config } = ts.readConfigFile('tsconfig.base.json', ts.sys.readFile)
const { options } = ts.parseJsonConfigFileContent({ ...config, files: [] }, ts.sys, process.cwd())
const program = ts.createProgram(files, options)
const checker = program.getTypeChecker()

/** A text of the code, with "*" for what is only known when it runs. */
function textOf(node, depth = 0) {
  if (!node || depth > 5) return '*'
  if (ts.isStringLiteralLike(node)) return node.text
  if (ts.isTemplateExpression(node)) {
    const spans = node.templateSpans.map(({ expression, literal }) => textOf(expression, depth + 1) + literal.text)
    return node.head.text + spans.join('')
  }
  const declaration = ts.isIdentifier(node) && checker.getSymbolAtLocation(node)?.valueDeclaration
  const isKnown = declaration && ts.isVariableDeclaration(declaration) && declaration.initializer
  return isKnown ? textOf(declaration.initializer, depth + 1) : '*'
}

const isOptional = (field) => Boolean(field.flags & ts.SymbolFlags.Optional)
const isOwn = (declaration) => declaration && !declaration.getSourceFile().fileName.includes('node_modules')

/** The fields that a type counts on and the answer lacks. */
function missingIn(type, answer, name, seen) {
  if (!answer.size || answer.has(everything)) return []
  if (type.isUnionOrIntersection()) return type.types.flatMap((part) => missingIn(part, answer, name, seen))
  if (checker.isArrayType(type) || checker.isTupleType(type))
    return checker.getTypeArguments(type).flatMap((part) => missingIn(part, answer, `${name}[]`, seen))
  if (!(type.flags & ts.TypeFlags.Object) || seen.includes(type)) return []
  return type.getProperties().flatMap((field) => {
    const declaration = field.valueDeclaration ?? field.declarations?.[0]
    if (!isOwn(declaration) || isOptional(field)) return []
    const below = answer.get(field.name)
    if (!below) return `${name}.${field.name}`
    return missingIn(checker.getTypeOfSymbolAtLocation(field, declaration), below, `${name}.${field.name}`, [
      ...seen,
      type,
    ])
  })
}

const problems = []
let calls = 0
function look(node, file) {
  ts.forEachChild(node, (inner) => look(inner, file))
  const isCall = ts.isCallExpression(node) && node.typeArguments && ts.isPropertyAccessExpression(node.expression)
  if (!isCall || !['get', 'post', 'put', 'del'].includes(node.expression.name.text)) return
  calls++
  const [url, , details] = node.arguments
  const answer = fieldsAt(textOf(url).split('?')[0])
  if (!answer) return
  const isWhole = details?.getText().includes('whole: true')
  const [type] = node.typeArguments.map((argument) => checker.getTypeFromTypeNode(argument))
  const name = isWhole ? 'reply' : 'data'
  const missing = missingIn(type, (isWhole ? answer : answer.get('data')) ?? new Map(), name, [])
  if (!missing.length) return
  const { line } = file.getLineAndCharacterOfPosition(node.getStart())
  problems.push(`${relative('.', file.fileName)}:${line + 1} ${textOf(url)}\n    ${[...new Set(missing)].join(', ')}`)
}
for (const file of files) look(program.getSourceFile(file), program.getSourceFile(file))

if (problems.length)
  console.log(`${problems.join('\n')}\n\nNo real service is known to answer these: make them optional.`)
else console.log(`${calls} calls expect no more than the real services answer.`)
process.exitCode = problems.length ? 1 : 0
