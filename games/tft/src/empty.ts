/**
 * Exports nothing; the bare export makes this a module, not a script.
 */
export {};
