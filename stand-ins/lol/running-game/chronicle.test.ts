/*
 * Checks that the facts of a generated game hold together, and that the events and the provider's
 * reports agree with them. Each test builds a fresh chronicle without quirks and asks it about
 * moments named by the mode's scenes.
 */
import { expect, test } from 'vitest';
import { lineUpOf } from '../match/line-up';
import { type ModeName, MODES } from '../match/modes';
import { scenesOf } from '../match/script';
import { Chronicle } from './chronicle';
import { damageOf } from './damage';
import { liveEventsOf } from './live-events';
import { reportsOf } from './provider-reports';

function chronicleOf(modeName: ModeName): Chronicle {
  const mode = MODES[modeName];
  return new Chronicle({ ...lineUpOf(mode), mode, scenes: scenesOf(mode), quirks: {}, gameId: 1, time: 0 });
}

test.each(['ranked', 'mayhem', 'arena'] as const)('the %s game could have been played', (modeName) => {
  const game = chronicleOf(modeName);
  const { scenes, participants } = game.match;
  const { incidents } = game.plot;
  // One comparison proves two rules: the incidents are in order of time, and none comes at or
  // after the victory.
  expect(incidents).toEqual(
    incidents.toSorted((a, b) => a.at - b.at).filter(({ at }) => at < scenes.victory),
  );
  // Half a second earlier, because at the moment of a kill its own victim already counts as dead.
  // Assisters aren't checked.
  const amongTheDead = incidents.filter((incident) =>
    [incident.killer, ...(incident.kind === 'kill' ? [incident.victim] : [])].some(
      (one) => game.secondsToRespawn(one, incident.at - 0.5) > 0,
    ),
  );
  expect(amongTheDead.map(({ at }) => at)).toEqual([]);
  for (const participant of participants) {
    const { items, currentGold } = game.standingOf(participant, scenes.victory);
    expect(items.filter(({ type }) => type === 'legendary')).not.toEqual([]);
    // Nobody may have spent more than he earned.
    expect(currentGold).toBeGreaterThanOrEqual(0);
  }
  expect(liveEventsOf(game, scenes.multikill)).toContainEqual(
    expect.objectContaining({
      EventName: 'Multikill',
      KillerName: 'Night Owl',
      EventTime: scenes.multikill - 1,
    }),
  );
});

test('in the scene "lane" the player has one point to spend', () => {
  const game = chronicleOf('ranked');
  const { level, ranks } = game.standingOf(game.match.player, game.match.scenes.lane);
  // The ranks add up to 10 at level 11, so one point is still unspent.
  expect([level, ranks]).toEqual([11, [5, 1, 3, 1]]);
});

test("however the time is cut up, the provider's amounts add up to the totals", () => {
  const game = chronicleOf('ranked');
  const sums: Record<string, number> = {};
  const moments = [undefined, 200, 201, 203, 985, 1799];
  // Pairs each moment with the one before: undefined to 200, 200 to 201, up to 985 to 1799.
  for (const [index, now] of moments.slice(1).entries()) {
    for (const { key, value } of reportsOf(game, moments[index], now!))
      sums[key] = (sums[key] ?? 0) + Number(value);
  }
  expect(sums).toMatchObject(damageOf(game, game.match.player, 1799));
});
