/** The answer of an operation that not every host can do. After "unsupported" the getters tell the old state. */
export type Outcome = 'done' | 'unsupported';
