import { isDef, isPlainRecord, isRecord, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { Clock } from '@corvantile/framework/time/clock';

type Path = readonly (string | number)[];

/** What still fails then may do so for hours, and for every player. */
const MOST_REPEATS = 3;

/** Answers that come so close together, as after each pick, are one try: the service has had no time to recover. */
const ONE_TRY_MS = 5000;

/** Asked again, the backend would say the same. */
const REFUSAL =
  /^(\w+_)?(NOT_FOUND|NOT_EXIST|UNAUTHENTICATED|UNAUTHORIZED|NOT_AUTHORIZED|FORBIDDEN|DENIED|INVALID|BAD_REQUEST|BAD_USER_INPUT|VALIDATION_FAILED)$/i;

interface Gaps {
  /** Where the answer has null in place of what it was to bring. */
  paths: readonly Path[];
  /** Those of them that are no refusals. */
  passing: readonly Path[];
  /** False too once the rest has been asked for often enough. */
  mayBeFilled: boolean;
}

const EVERYWHERE: Gaps = { paths: [[]], passing: [[]], mayBeFilled: true };

/** Of answers with errors. */
const gapsOf = new WeakMap<object, Gaps>();

/** False while there is something to ask for again. */
export function isWhole(answer: Nullable<object>): boolean {
  return !!answer && !gapsOf.get(answer)?.mayBeFilled;
}

/** Whether the answer, or the given part of it, lacks something that the backend would refuse again. */
export function isRefused(answer: Nullable<object>, part: Path = []): boolean {
  const gaps = answer && gapsOf.get(answer);
  const isAbout = (path: Path) => part.every((name, depth) => (path[depth] ?? name) === name);
  return !!gaps && gaps.paths.some(isAbout) && !gaps.passing.some(isAbout);
}

/** Stands for what the answer was to bring: null where the backend would refuse it again, and else undefined. */
export function noneOf(answer: Nullable<object>): null | undefined {
  return isRefused(answer) ? null : undefined;
}

/** Some servers give the code as the message. */
export function codesOf(error: unknown): unknown[] {
  const { message, extensions } = (error ?? {}) as { message?: unknown; extensions?: { code?: unknown } };
  return [message, extensions?.code];
}

export function noteGaps(answer: unknown, errors: unknown): void {
  if (!isRecord(answer)) return;
  const all = [errors ?? [], errorsOfParts(answer)].flat();
  const isRefusal = (error: unknown) => codesOf(error).some((code) => REFUSAL.test(String(code)));
  const pathOf = (error: unknown): Path => (isRecord(error) && Array.isArray(error.path) ? error.path : []);
  const passing = all.filter((error) => !isRefusal(error)).map(pathOf);
  if (all.length > 0)
    gapsOf.set(answer, { paths: all.map(pathOf), passing, mayBeFilled: passing.length > 0 });
}

/** TFT's lists of compositions tell of their errors themselves, and so does each of its profiles. */
function errorsOfParts(answer: object): object[] {
  return Object.entries(answer).flatMap(([root, parts]) =>
    Object.entries(isPlainRecord(parts) ? parts : {}).flatMap(([name, part]) =>
      [part]
        .flat()
        .flatMap((entry) => (isPlainRecord(entry) ? (entry.errors ?? entry.error ?? []) : []))
        .map((error) => ({ ...Object(error), path: [root, name] })),
    ),
  );
}

/** What the questions of one match have brought so far. */
export class PartialAnswers {
  readonly #known = new Map<string, { answer: object; tries: number; triedAt: number }>();
  readonly #clock: Pick<Clock, 'monotonic'>;

  constructor(clock: Pick<Clock, 'monotonic'>) {
    this.#clock = clock;
  }

  /**
   * The answer, with what came earlier in place of what it lacks. Once the rest has been asked for often enough, it
   * counts as whole.
   */
  complete<Data>(question: string, answer: Data): Data {
    if (!isRecord(answer)) return answer;
    const known = this.#known.get(question);
    const noted = gapsOf.get(answer);
    // One without any data is as good as none, and those are asked for until the match is over.
    const isVoid = !isRefused(answer) && !Object.values(answer).some(isDef);
    const gaps = isVoid ? EVERYWHERE : noted;
    if (!gaps) {
      this.#known.set(question, { answer, tries: 0, triedAt: -Infinity });
      return answer;
    }
    const completed = fill(answer, known?.answer, gaps.paths) as Data & object;
    let { tries, triedAt } = known ?? { tries: 0, triedAt: -Infinity };
    const now = this.#clock.monotonic();
    if (gaps.mayBeFilled && !isVoid && now - triedAt >= ONE_TRY_MS) [tries, triedAt] = [tries + 1, now];
    this.#known.set(question, { answer: completed, tries, triedAt });
    gapsOf.set(completed, { ...gaps, mayBeFilled: gaps.mayBeFilled && tries <= MOST_REPEATS });
    return completed;
  }
}

/**
 * An error without a path may be about any part. Of two lists the one that says more is taken, since their members may
 * have changed places.
 */
function fill(part: unknown, earlier: unknown, gaps: readonly Path[]): unknown {
  if (gaps.length === 0) return part;
  if (!isRecord(part) || !isRecord(earlier)) return part ?? earlier ?? null;
  if (Array.isArray(part))
    return JSON.stringify(earlier).length > JSON.stringify(part).length ? earlier : part;
  const below = (name: string) =>
    gaps.filter(([first = name]) => first === name).map((path) => path.slice(1));
  return Object.fromEntries(
    Object.entries(part).map(([name, value]) => [name, fill(value, earlier[name], below(name))]),
  );
}
