/** A foreseen end of the run; its message is the log line. */
export class Abort extends Error {}

/** No failure: the next look at the feed begins anew. */
export class PutOff extends Abort {}
