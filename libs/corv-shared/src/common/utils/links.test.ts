/*
 * Runs the link helpers over tables in which each row pairs the arguments with the expected
 * result.
 */
import { cases } from '../../cases.fixture';
import { getConfig } from './config/config';
import {
  getFileFormatFromSourceUrl,
  getLastPathSegment,
  handleLinkProtocol,
  isExternalUrl,
  isImageUrlValid,
  locationToUrl,
  makeSafeUrlString,
} from './links';

const origin = getConfig().APP_ORIGIN;

// The percent sign of `%20` is encoded again, to `%2520`, since the address counts as not yet
// encoded.
cases(
  locationToUrl,
  [[{ pathname: '/a b', search: 'q=%20', hash: '#ü' }], `${origin}/a%20b?q=%2520#%C3%BC`],
  [[{ pathname: '/a', search: '' }], `${origin}/a`],
);
cases(
  isExternalUrl,
  [['  '], true],
  [['lol/x'], true],
  [[' #top'], false],
  [[`${origin}/lol`], false],
  [[''], false],
);
// `httpwiki/page` comes back unchanged: it lacks the colon of `http:` and does not parse as an
// address.
cases(
  handleLinkProtocol,
  [[`${origin.replace('https', 'http')}/lol?a=1#b`], '/lol?a=1#b'],
  [[`${origin}//other.example/x`], `${origin}//other.example/x`],
  [['http://other.example/'], 'https://other.example'],
  [['httpwiki/page'], 'httpwiki/page'],
  [['other.example'], 'https://other.example'],
  [['/lol'], '/lol'],
  [[null], null],
);
cases(getLastPathSegment, [['https://host/a/b/?q=1/2'], 'b'], [['b#c'], 'b']);
// Without a dot, `lastIndexOf` gives -1, so the slice starts at 0 and keeps the whole text.
cases(
  getFileFormatFromSourceUrl,
  [['clip.mp4?x=1'], 'mp4'],
  [['a.b/c'], 'b/c'],
  [['clip'], 'clip'],
  [['clip.'], null],
);
cases(makeSafeUrlString, [['Café  au_lait!'], 'Caf--au_lait']);
cases(
  isImageUrlValid,
  [['x.png.gif'], true],
  [['ftp://host/x.jpeg'], true],
  [['x.PNG'], false],
  [['x.png y'], false],
  [['"x.png'], false],
);
