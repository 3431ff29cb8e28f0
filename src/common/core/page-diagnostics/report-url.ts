import { rootPieceOf } from '@corvantile/corv-shared/common/utils/url';

/** Stands for the folders of the user's machine, which no report may name. */
const HIDDEN_FOLDERS = 'file:…';

/** Hides everything above the app's build folder in the file addresses of a text, such as a call stack. */
export function stripLocalPaths(text: string): string {
  return text.replace(/file:\/\/\/[^\s)'"]*?\/build\//g, `${HIDDEN_FOLDERS}/`);
}

/** A page's address as an error report may show it. */
export function toReportUrl(url: string): string {
  if (!url.startsWith('file:')) return url;
  const stripped = stripLocalPaths(url);
  if (!stripped.startsWith('file:///')) return stripped;
  return HIDDEN_FOLDERS + stripped.slice(stripped.lastIndexOf('/'));
}

/** The path of a web page, or of a local page below the build folder. */
export function pagePathOf(url: string): string {
  if (url.startsWith('file:')) return toReportUrl(url).replace(HIDDEN_FOLDERS, '');
  return URL.parse(url)?.pathname ?? url;
}

/** The root of the page's path, by which reports are grouped. */
export function gameOf(url: string): string {
  return rootPieceOf(pagePathOf(url)) ?? 'root';
}
