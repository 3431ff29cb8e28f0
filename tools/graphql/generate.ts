import { writeFileSync } from 'node:fs';
import { graphqlModules } from './graphql-modules';

for (const [path, text] of await graphqlModules()) writeFileSync(path, text);
