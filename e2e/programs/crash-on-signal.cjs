// Preloaded: the signal makes the process run out of memory. In large pieces that cost the collector nothing,
// or a busy machine takes so long that the watchdog sees a hang first.
process.on('SIGUSR2', () => {
  const hoard = [];
  for (;;) hoard.push(Array(2_000_000).fill(0.5));
});
