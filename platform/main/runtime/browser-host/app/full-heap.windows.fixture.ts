// Dies of a full heap, as the app would, with its dumps set up for the given folder.
import { dumpOnFatalError } from './crash-dumps';

dumpOnFatalError(process.argv[2]!);
const kept: unknown[] = [];
for (;;) kept.push(Array.from({ length: 1000 }, Math.random));
