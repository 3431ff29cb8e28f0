import { PRODUCT } from '../build/build-info.ts';
import { fromRoot } from '../project.ts';

/** The packaged form: what an installer puts on a player's machine. */
export const RELEASE_FOLDER = fromRoot('release', PRODUCT.productName);
