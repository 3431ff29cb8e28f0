import { fromRoot } from '@corvantile/tools/project';

export const BUILT_APP = fromRoot('dist/stories/app');
export const BUILT_STAND_INS = fromRoot('dist/stories/stand-ins');
export const SCREENSHOTS = fromRoot('dist/screenshots');
