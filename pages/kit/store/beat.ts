// A poll of the game reaches a page as several events, some tens of milliseconds apart, and the game's own reports
// bring the same events again between two polls. Each could cost a frame, so they are shown together, once a second.

const GATHER_MS = 60;
/** An event that comes sooner after the last beat waits: the next poll will most likely replace it. */
const REST_MS = 800;
/** It waits no longer than this after that beat, in case the poll never comes. */
const LONGEST_REST_MS = 1200;
/** What follows a click is its answer, and must not wait. */
const HURRY_MS = 2000;

const waiting = new Map<object, () => void>();
let timer: ReturnType<typeof setTimeout> | undefined;
let dueAt = Infinity;
let lastBeatAt = -Infinity;
let hurriedUntil = -Infinity;

function hurry(): void {
  hurriedUntil = performance.now() + HURRY_MS;
}

/** Runs `update` at the next beat, unless its owner has a newer one by then. */
export function atNextBeat(owner: object, update: () => void): void {
  document.addEventListener('click', hurry, { capture: true });
  waiting.set(owner, update);
  const now = performance.now();
  const isResting = now - lastBeatAt < REST_MS && now >= hurriedUntil;
  const wantedAt = isResting ? lastBeatAt + LONGEST_REST_MS : now + GATHER_MS;
  if (wantedAt >= dueAt) return;
  dueAt = wantedAt;
  clearTimeout(timer);
  timer = setTimeout(beat, wantedAt - now);
}

/** Runs all that waits, in one task and so for one frame. The document's `beat` event then tells stories. */
export function beat(): void {
  clearTimeout(timer);
  dueAt = Infinity;
  lastBeatAt = performance.now();
  const updates = [...waiting.values()];
  waiting.clear();
  for (const update of updates) {
    try {
      update();
    } catch (error) {
      // One widget's calculation must not hold up the others.
      reportError(error);
    }
  }
  document.dispatchEvent(new Event('beat'));
}
