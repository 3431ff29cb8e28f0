// An installer that turns the installed app into the version of its own name, and leaves the usual receipt. It works for
// as long as `at-work` lies beside it.
const { appendFileSync, existsSync, readFileSync, writeFileSync } = require('node:fs');
const { dirname, join } = require('node:path');

const [, installer, ...args] = process.argv;
const [, version] = /([\d.]+)\.exe$/.exec(installer);
const program = join(process.env.LOCALAPPDATA, 'Programs', 'Corvantile');
// Windows lets nobody replace a folder in which a program works.
if (process.cwd().startsWith(program)) process.exit(1);
const app = join(program, 'resources', 'app');
for (const file of [join(app, 'package.json'), join(app, 'build', 'build-info.json')])
  writeFileSync(file, readFileSync(file, 'utf8').replace(/("version": ?)"[\d.]+"/, `$1"${version}"`));
appendFileSync(join(dirname(installer), 'installed.txt'), `${[version, ...args].join(' ')}\n`);
while (existsSync(join(dirname(installer), 'at-work')))
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 100);
