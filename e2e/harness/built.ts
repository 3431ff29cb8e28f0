import { fromRoot } from '@corvantile/tools/project';

export const BUILT_APP = fromRoot('dist/stories/app');
export const BUILT_PAGES = fromRoot('dist/stories/stand-in-pages');
export const SCREENSHOTS = fromRoot('dist/screenshots');
