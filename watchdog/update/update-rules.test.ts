import { join } from 'node:path';
import { expect, test } from 'vitest';
import { compareSemver } from './compare-semver';
import { installerPathIn } from './installer-files';
import { parseYml } from './parse-yml';

test('versions stand in their order', () => {
  const rising = [
    '1.2.3-2',
    '1.2.3-alpha',
    '1.2.3-beta.2',
    '1.2.3-beta.10',
    '1.2.3-rc',
    '1.2.3-rc.1',
    '1.2.3',
    '1.9',
    '1.10.0',
  ];
  for (const [i, a] of rising.entries()) {
    expect(
      rising.map((b) => compareSemver(a, b)),
      a,
    ).toEqual(rising.map((_, j) => Math.sign(i - j)));
  }
  expect(compareSemver('1.x.0.7-', '1')).toBe(0);
});

test('a feed is read flat, without quotes and notes, and its last line of a key wins', () => {
  const feed =
    '# note\r\nfiles:\n  - url: a.exe\n    sha512: old\nsha512: \'n#w==\' # note\npath: "https://a/b"\n';
  expect(parseYml(feed)).toEqual({ files: '', sha512: 'n#w==', path: 'https://a/b' });
});

test.each([
  ['Setup 1.1.exe', 'Setup 1.1.exe'],
  ['win/setup.exe', 'win/setup.exe'],
  ['HTTPS://cdn.example/a/../b/setup.exe?key=1', 'setup.exe'],
  ['../setup.exe', undefined],
  ['a\\..\\..\\setup.exe', undefined],
  ['.. /setup.exe', undefined],
  ['/setup.exe', undefined],
  ['C:setup.exe', undefined],
  ['\\\\server\\setup.exe', undefined],
  ['https://cdn.example/', undefined],
])('the feed path %s is stored as %s', (path, name) => {
  expect(installerPathIn('folder', path)).toBe(name && join('folder', name));
});
