/**
 * Exports nothing; the statement only makes this source a module.
 */
export {};
