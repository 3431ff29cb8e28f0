// Preloaded into a plain Node, which then passes for the app's executable: `process.env.POSES_AS`.
process.execPath = process.env.POSES_AS;
require('node:sea').isSea = () => true;
require('node:module').syncBuiltinESMExports();
