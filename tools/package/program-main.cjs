// All the code that lies inside the executable; the app itself stays beside it, where an installer can replace it.
const { runMain } = require('node:module');
const { dirname, join } = require('node:path');

// A single executable has its own name twice. What follows sees a command line like that of a plain Node.
if (process.env.CORVANTILE_RUN_AS_SCRIPT) process.argv.splice(1, 1);
else process.argv[1] = join(dirname(process.execPath), 'resources', 'app', 'build', 'bootstrap.js');

runMain(process.argv[1]);
