import { globSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { codegen } from '@graphql-codegen/core';
import * as operationsPlugin from '@graphql-codegen/typescript-operations';
import { type DocumentNode, parse, print, separateOperations } from 'graphql';
import { fromRoot, PROJECT_ROOT } from '../project';

const filesOf = (pattern: string) =>
  globSync(pattern, { cwd: PROJECT_ROOT })
    .toSorted()
    .map((file) => fromRoot(file));

const parseFiles = (...files: string[]) => parse(files.map((file) => readFileSync(file, 'utf8')).join('\n'));

/** For every file of operations, checked against the schema: path and text of the module beside it. */
export async function graphqlModules(): Promise<Map<string, string>> {
  const schema = parseFiles(...filesOf('schema/*.graphql'));
  const modules = new Map<string, string>();
  for (const file of filesOf('{libs,games}/*/src/**/*.graphql')) {
    const document = parseFiles(file);
    const parts = [
      `// Made from ${basename(file)} by \`npm run graphql\`. Edit that file, not this one.`,
      `import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';`,
      await typesOf(schema, document),
      ...textsOf(document),
    ];
    modules.set(file.replace(/\.graphql$/, '.generated.ts'), `${parts.join('\n\n')}\n`);
  }
  return modules;
}

async function typesOf(schema: DocumentNode, document: DocumentNode): Promise<string> {
  const types = await codegen({
    filename: 'operations.ts',
    schema,
    documents: [{ document }],
    config: { omitOperationSuffix: true, namingConvention: 'keep', scalars: { DateTime: 'string' } },
    plugins: [{ operations: {} }],
    pluginMap: { operations: operationsPlugin },
  });
  return types.trim();
}

function textsOf(document: DocumentNode): string[] {
  return Object.entries(separateOperations(document)).map(
    ([name, operation]) =>
      `export const ${name}: GqlDocument<${name}, ${name}Variables> = ${JSON.stringify(print(operation))};`,
  );
}
