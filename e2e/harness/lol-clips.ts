import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { HIGHLIGHTS_FOLDER } from '@corvantile/common/core/files/user-data-files';
import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import type { HighlightRecord } from '@corvantile/game-lol/highlights/highlight-record';
import type { LiveGameState } from '@corvantile/game-lol/live-data/live-game-state';
import type { Match } from '@corvantile/stand-ins/lol/match/script';
import { Chronicle } from '@corvantile/stand-ins/lol/running-game/chronicle';
import {
  BEFORE_HIGHLIGHT_MOMENT_TIME,
  WAITING_NEXT_EVENT_TIME,
} from '../../src/lol/highlights/recording/clip-rules';
import {
  constructHighlightGamePath,
  getHighlighThumbnailPath,
  getHighlighVideoPath,
} from '../../src/lol/highlights/store/clip-paths';
import { helperProcesses, tickUntilRecording } from './recording';
import type { Stage } from './stage';
import type { Story } from './story';
import { until } from './until';

/** A visit this long before a fight gives the live timeline something to compare it with. */
const LEAD_IN_SECONDS = 5;

/** The game times of the player's moments, fight by fight. */
export function fightsOf(match: Match): number[][] {
  const fights: number[][] = [];
  for (const incident of new Chronicle(match).plot.incidents) {
    const involved = [incident.killer, ...incident.assisters, incident.kind === 'kill' && incident.victim];
    if (!involved.includes(match.player)) continue;
    const fight = fights.at(-1);
    if (fight && incident.at - fight.at(-1)! <= WAITING_NEXT_EVENT_TIME / SECOND) fight.push(incident.at);
    else fights.push([incident.at]);
  }
  return fights;
}

/** Moves the match, and waits until the app's live state is there too. */
export async function playTo(story: Story, time: number): Promise<void> {
  await story.standIns.lol.match.advanceTo(time);
  await story.hurry(SECOND);
  await until(`the live state of ${time} s`, async () => {
    const state = await story.callService<LiveGameState>('lol-live-game-data-service', 'getState');
    return Math.abs(state.gameData.gameTime - time) < 1;
  });
}

export function temporaryRecords(
  stage: Stage,
  matchId = stage.standIns.lol.match.current.gameId,
): Promise<HighlightRecord[]> {
  return stage.callService('lol-game-highlights-db-service', 'getAllTempHighlightsByMatchId', matchId);
}

/**
 * Takes a match that has begun, and whose client the app follows, into the game and through its first `count`
 * fights. Gives the temporary records. The match stands after the last of these fights; `playToEnd` ends it.
 */
export async function recordFights(story: Story, count: number): Promise<HighlightRecord[]> {
  const { match } = story.standIns.lol;
  if (match.current.time < match.current.scenes.live) {
    await until(
      "the end of the last match's capture",
      () => helperProcesses(story, 'corv-cap.exe').length === 0,
    );
    await match.advanceTo('live');
  }
  await tickUntilRecording(story);
  const ahead = fightsOf(match.current).filter(([start = 0]) => start - LEAD_IN_SECONDS > match.current.time);
  for (const fight of ahead.slice(0, count)) {
    // A clip's stage of the game and its damage are read from the last state before it, which must not be minutes old.
    const beforeClip = fight[0]! - BEFORE_HIGHLIGHT_MOMENT_TIME / SECOND - 1;
    if (beforeClip > match.current.time) await playTo(story, beforeClip);
    for (const time of [fight[0]! - LEAD_IN_SECONDS, ...fight]) await playTo(story, time);
    await story.hurry(WAITING_NEXT_EVENT_TIME);
    await until(`the clip of ${fight[0]} s`, async () =>
      (await temporaryRecords(story)).some(({ endTime }) => endTime >= fight.at(-1)!),
    );
  }
  return (await temporaryRecords(story)).sort((a, b) => a.startTime - b.startTime);
}

/** Lets the app see the final scores, and goes on to the end screen. */
export async function playToEnd(story: Story): Promise<void> {
  const { match } = story.standIns.lol;
  await playTo(story, match.current.scenes.victory);
  await match.advanceTo('end-of-game');
}

/** Puts final clips into the running app's store, as earlier matches would have. */
export async function storeClips(story: Story, records: HighlightRecord[], video: Uint8Array): Promise<void> {
  const folder = join(story.userData, HIGHLIGHTS_FOLDER);
  for (const record of records) {
    await mkdir(constructHighlightGamePath(folder, record), { recursive: true });
    await writeFile(getHighlighVideoPath(folder, record), video);
    await writeFile(getHighlighThumbnailPath(folder, record), '');
    await story.callService('lol-game-highlights-db-service', 'addHighlightData', record);
  }
}
