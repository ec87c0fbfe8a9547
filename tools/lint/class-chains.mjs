const LONGEST = 4;

/** How many classes of this house an object of the class is built from. */
function lengthOf(type, checker) {
  const declaration = type.symbol?.declarations?.find(({ members, heritageClauses }) => members || heritageClauses);
  if (!declaration || declaration.getSourceFile().fileName.includes('/node_modules/')) return 0;
  const [base] = type.isClass() ? checker.getBaseTypes(type) : [];
  return 1 + (base ? lengthOf(base, checker) : 0);
}

/** Reports classes at the end of a long chain: who reads one must know them all. */
export const classChains = {
  meta: { type: 'problem', schema: [], docs: { description: `no more than ${LONGEST} own classes in a chain` } },
  create(context) {
    const { program, esTreeNodeToTSNodeMap } = context.sourceCode.parserServices;
    const checker = program?.getTypeChecker();
    return {
      'ClassDeclaration[superClass]'(node) {
        const symbol = checker?.getSymbolAtLocation(esTreeNodeToTSNodeMap.get(node).name);
        const length = symbol ? lengthOf(checker.getDeclaredTypeOfSymbol(symbol), checker) : 0;
        if (length <= LONGEST) return;
        context.report({
          node: node.id,
          message: `${length} classes make one object: give it what it needs as members instead.`,
        });
      },
    };
  },
};
