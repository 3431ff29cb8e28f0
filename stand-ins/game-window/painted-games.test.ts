/*
 * Checks the painted game windows against the data they are painted from. The scene's addresses
 * are built first and the pictures are then painted from those addresses, as happens when the page
 * asks for them, so a fact that is lost on the way shows up here. One test compares the HUD's
 * texts with the live record of the same moment; the other paints the scenes of both games at
 * chosen times.
 */
import { expect, test } from 'vitest';
import { inventSubject } from '../art/looks';
import { createPainter } from '../cdn/pictures';
import { lineUpOf } from '../lol/match/line-up';
import { type ModeName, MODES } from '../lol/match/modes';
import { clockOf, scenesOf } from '../lol/match/script';
import { Chronicle } from '../lol/running-game/chronicle';
import { liveRecordOf } from '../lol/running-game/live-record';
import { ROUNDS, startOfRound } from '../tft/match/script';
import { lolSceneOf, paintLol, type ShownLol } from './lol-view';
import { paintScene } from './scenes/paint-scene';
import { paintTft, tftSceneOf } from './tft-view';

const FULL_HD = { width: 1920, height: 1080 };

/**
 * A match with only the fields that the painting reads, hence the cast through `unknown`. The
 * scale of 0 asks for the smallest HUD, and a flip other than `1` keeps the minimap on the right.
 */
function lolAt(modeName: ModeName, time: number) {
  const mode = MODES[modeName];
  const current = { ...lineUpOf(mode), mode, scenes: scenesOf(mode), quirks: {}, gameId: 1, time };
  const folder = { hud: { GlobalScale: '0.0000', FlipMiniMap: '0' } };
  return { match: { scene: 'live', current }, folder } as unknown as ShownLol;
}

const queryOf = (address: string) => new URLSearchParams(address.split('?')[1]);

/** What is written in LoL's HUD, piece by piece. */
function textsAt(lol: ShownLol, isScoreboardOpen = false): string[] {
  // The ground comes first and has no text. The HUD's address is there only because `lolAt` sets a
  // scene.
  const [, hud] = lolSceneOf(lol, FULL_HD, isScoreboardOpen).split(' ');
  const shapes = paintLol(lol, 'lol-hud', queryOf(hud!))!;
  return [...shapes.matchAll(/<text[^>]*>([^<]*)/g)].map(([, text]) => text!);
}

test.each(['0:00', '3:21', '14:32', '16:40', '29:50'] as const)(
  "at %s the painted LoL agrees with the game's live data",
  (clock) => {
    const [minutes, seconds] = clock.split(':').map(Number);
    // `3:21` becomes 3 * 60 + 21 = 201 seconds.
    const time = minutes! * 60 + seconds!;
    const lol = lolAt('ranked', time);
    const { activePlayer, allPlayers } = liveRecordOf(new Chronicle(lol.match.current), time);
    const scoreOf = ({ scores }: (typeof allPlayers)[number]) => {
      const { kills, deaths, assists } = scores as Record<string, number>;
      return `${kills} / ${deaths} / ${assists}`;
    };
    const own = allPlayers.find(({ riotId }) => riotId === activePlayer.riotId)!;
    const { maxHealth, currentHealth } = activePlayer.championStats;

    // Order and further texts don't matter here; each of these must merely occur somewhere in the
    // HUD.
    expect(textsAt(lol)).toEqual(
      expect.arrayContaining([
        clock,
        scoreOf(own),
        String(activePlayer.level),
        String(Math.floor(activePlayer.currentGold)),
        `${currentHealth} / ${maxHealth}`,
      ]),
    );
    // Three numbers are a score, so the health, with its two, drops out. The player's own score
    // comes first because the corner is painted before the scoreboard, whose rows must follow the
    // order of `allPlayers`.
    const scores = textsAt(lol, true).filter((text) => /^\d+ \/ \d+ \/ \d+$/.test(text));
    expect(scores).toEqual([scoreOf(own), ...allPlayers.map(scoreOf)]);
  },
);

test('every scene of both games can be painted, from pictures that the CDN has', () => {
  const pictureAt = createPainter(inventSubject);
  for (const modeName of ['ranked', 'aram', 'mayhem', 'arena'] as const) {
    // The time before the start is worth a case of its own: `lolSceneOf` turns -60 into second 0.
    for (const time of [-60, 16, 305, 900]) {
      const lol = lolAt(modeName, time);
      for (const address of lolSceneOf(lol, FULL_HD, true).split(' ')) {
        const shapes = paintLol(lol, address.split('?')[0]!, queryOf(address));
        expect(() => paintScene(shapes!, 1920, pictureAt), `${modeName} ${clockOf(time)}`).not.toThrow();
      }
    }
  }
  for (const round of ROUNDS) {
    // The TFT scene is made from the match's scene and time alone, once for the start of each
    // round.
    const match = { scene: 'lobby', current: { time: startOfRound(round) } };
    for (const address of tftSceneOf(match as Parameters<typeof tftSceneOf>[0]).split(' ')) {
      const shapes = paintTft(address.split('?')[0]!, queryOf(address));
      expect(() => paintScene(shapes!, 1920, pictureAt), round).not.toThrow();
    }
  }
});
