/** In place of the default composition's slug: the one that was played last. */
export const LAST_PLAYED_COMP = 'last-played-comp';
