/*
 * Turns folders of `.graphql` operations into the text of TypeScript modules and leaves writing or
 * comparing to the caller. For each folder, `graphqlModules` picks the backend's schema, parses
 * both sides and joins the generated types with the constants from `documentConstants`. Paths in
 * the result are the map's keys.
 */
import { globSync, readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { codegen } from '@graphql-codegen/core';
import * as operationsPlugin from '@graphql-codegen/typescript-operations';
import { type DocumentNode, Kind, parse, Source } from 'graphql';
import { fromRoot, PROJECT_ROOT } from '../project.ts';
import { documentConstants } from './document-constants.ts';

/**
 * The TypeScript type that stands for each of these schema scalars in the generated operations.
 */
const SCALARS = {
  DateTime: 'string',
  TftSet: 'string',
  RIOTJson: 'string',
  CompressedRIOTJson: 'string',
  Upload: 'Record<string, never>',
  JSON: 'object',
};

/**
 * Path and text of the modules for every folder of operations, checked against its backend's schema:
 * `operations.generated.ts`, and `enums.generated.ts` where the schema has any.
 */
export async function graphqlModules(): Promise<Map<string, string>> {
  // Sorted, so that the texts don't depend on the order in which the file system lists files; the
  // comparison with the files on disk relies on that.
  const files = globSync('{libs,games}/*/src/**/api/*/*.graphql', { cwd: PROJECT_ROOT }).toSorted();
  const modules = new Map<string, string>();
  for (const [folder, sources] of Map.groupBy(files, (file) => dirname(file))) {
    const schemaFile = `schema/${backendOf(folder)}.graphql`;
    const schema = parseFiles([schemaFile]);
    const document = parseFiles(sources);
    const enums = enumTables(schema);
    if (enums.length > 0) {
      modules.set(
        fromRoot(join(folder, 'enums.generated.ts')),
        moduleText(
          `// Made from ${schemaFile} by \`npm run graphql\`. Edit that file, not this one.`,
          `import type { EnumValue } from '@corvantile/corv-shared/common/utils/enums';`,
          ...enums,
        ),
      );
    }
    modules.set(
      fromRoot(join(folder, 'operations.generated.ts')),
      moduleText(
        '// Made from the .graphql files of this folder by `npm run graphql`. Edit those, not this one.',
        `import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';`,
        await typesOf(schema, document),
        ...documentConstants(document),
      ),
    );
  }
  return modules;
}

/** `games/lol/src/api/static` speaks to `lol-static`; in `libs` the folder's name is the backend's. */
function backendOf(folder: string): string {
  // Accepts both separators, as the glob returns backslashes on Windows.
  const game = /^games[\\/](\w+)/.exec(folder)?.[1];
  return game ? `${game}-${basename(folder)}` : basename(folder);
}

function parseFiles(files: string[]): DocumentNode {
  // The source carries the file's name, so a syntax error can say where it is.
  const documents = files.map((file) => parse(new Source(readFileSync(fromRoot(file), 'utf8'), file)));
  // One document for the whole folder, so an operation can use a fragment from a neighbouring
  // file. Their names must therefore not clash within the folder.
  return { kind: Kind.DOCUMENT, definitions: documents.flatMap(({ definitions }) => definitions) };
}

const moduleText = (...parts: string[]) => `${parts.join('\n\n')}\n`;

/**
 * An enum `Role` with the value `ADMIN` becomes a constant `Role` holding `ADMIN: 'ADMIN'` and a
 * type of the same name, so one import serves both uses.
 */
function enumTables(schema: DocumentNode): string[] {
  return schema.definitions
    .filter((definition) => definition.kind === Kind.ENUM_TYPE_DEFINITION)
    .map(({ name: { value: name }, values = [] }) =>
      [
        `export const ${name} = {`,
        ...values.map(({ name: { value } }) => `  ${value}: '${value}',`),
        '} as const;',
        `export type ${name} = EnumValue<typeof ${name}>;`,
      ].join('\n'),
    );
}

async function typesOf(schema: DocumentNode, document: DocumentNode): Promise<string> {
  const types = await codegen({
    filename: 'operations.ts',
    schema,
    documents: [{ document }],
    config: {
      omitOperationSuffix: true,
      namingConvention: 'keep',
      scalars: SCALARS,
      inlineFragmentTypes: 'combine',
    },
    plugins: [{ operations: {} }],
    pluginMap: { operations: operationsPlugin },
  });
  // `moduleText` puts the blank lines between parts, so the plugin's own at the edges have to go.
  return types.trim();
}
