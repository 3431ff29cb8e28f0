/**
 * Makes this an empty module, with nothing to export or run.
 */
export {};
