import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';

setFlagsFromString('--expose-gc');

/** A full collection in this process. Finalizers run some time after it: poll for what they do. */
export const collectGarbage = runInNewContext('gc') as () => void;
