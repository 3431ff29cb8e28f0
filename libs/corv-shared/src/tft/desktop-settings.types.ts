/** As the default composition: whichever was played last. */
export const LAST_PLAYED_COMP = 'last-played-comp';
