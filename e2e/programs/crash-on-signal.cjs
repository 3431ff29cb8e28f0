// Preloaded: the signal makes the process run out of memory.
process.on('SIGUSR2', () => {
  const hoard = [];
  for (;;) hoard.push(Array.from({ length: 100_000 }, Math.random));
});
