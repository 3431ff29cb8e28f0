// Preloaded: once `crash-now` lies in the user's folder, the process runs out of memory. In large pieces that cost the
// collector nothing, or a busy machine takes so long that the watchdog sees a hang first. If that file says `abort`, the
// process ends as one does whose native code has failed.
const { existsSync, readFileSync } = require('node:fs');
const { join } = require('node:path');

const sign = join(process.env.APPDATA, 'crash-now');
setInterval(() => {
  if (!existsSync(sign)) return;
  if (readFileSync(sign, 'utf8') === 'abort') process.abort();
  const hoard = [];
  for (;;) hoard.push(Array(2_000_000).fill(0.5));
}, 100).unref();
