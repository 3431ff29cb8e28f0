import {
  type DefinitionNode,
  type DocumentNode,
  Kind,
  type OperationDefinitionNode,
  print,
  separateOperations,
  stripIgnoredCharacters,
} from 'graphql';

const literalOf = (definition: DefinitionNode) => JSON.stringify(stripIgnoredCharacters(print(definition)));

const fragmentsIn = ({ definitions }: DocumentNode) =>
  definitions.filter((definition) => definition.kind === Kind.FRAGMENT_DEFINITION);

/** The code of a constant for each fragment, and of one for each operation with the fragments that it reaches. */
export function documentConstants(document: DocumentNode): string[] {
  const fragments = fragmentsIn(document).map(
    (fragment) => `export const ${fragment.name.value} = ${literalOf(fragment)};`,
  );
  const operations = Object.entries(separateOperations(document)).map(([name, whole]) => {
    const operation = whole.definitions.find((definition) => definition.kind === Kind.OPERATION_DEFINITION)!;
    const text = [literalOf(operation), ...fragmentsIn(whole).map((fragment) => fragment.name.value)];
    const type = `GqlDocument<${name}, ${name}Variables>`;
    return `export const ${constantNameOf(operation) ?? name}: ${type} = ${text.join(' + ')};`;
  });
  return [...fragments, ...operations];
}

/** A line `# constant: Name` right above an operation names its constant; the backend sees the operation's name. */
function constantNameOf({ loc }: OperationDefinitionNode): string | undefined {
  const before = loc?.startToken.prev;
  return before?.kind === 'Comment' ? /^ constant: (\w+)$/.exec(before.value)?.[1] : undefined;
}
