/*
 * Gathers what a finished match leaves behind, both the results that a page hears and the updates
 * that the backend receives, and checks the upload against the match's script. Listening has to
 * begin before the match ends, since earlier results are not kept. `expectUpload` works out the
 * expected kills with a `Chronicle` and compares them with the unpacked data.
 */
import { gunzipSync } from 'node:zlib';
import type { MatchDetailsData } from '@corvantile/game-lol/post-game/match-details';
import type { MatchTimelineData } from '@corvantile/game-lol/post-game/match-timeline';
import type { PostGameResult } from '@corvantile/game-lol/types/post-game';
import { jsonBody } from '@corvantile/stand-ins/kit/site';
import type { Match } from '@corvantile/stand-ins/lol/match/script';
import { Chronicle } from '@corvantile/stand-ins/lol/running-game/chronicle';
import { expect } from 'vitest';
import type { PageDriver } from './page-driver';
import type { Story } from './story';
import { until } from './until';

/** The results that reach a page from now on. */
export async function hearPostGameResults(page: PageDriver) {
  await page.evaluate(`window.postGameResults = [];
    __DESKTOP__BRIDGE__.eventBus.addRemoteEventListener('LOL_LC_POST_GAME_DATA', (one) => postGameResults.push(one))`);
  // Reads the whole list from the page on each call, so `of` notices results that arrive while it
  // polls.
  const all = () => page.evaluate<PostGameResult[]>('postGameResults');
  /** Waits for the result of this number, from 0. */
  const of = (index: number) => until(`post-game result ${index}`, async () => (await all())[index]);
  return { all, of };
}

export const GAME_UPDATE = 'LolLiveCompanionGameUpdateMutation';

/** What the backend was told of this match. */
export function updatesOf({ standIns }: Story, { gameId }: Match) {
  // The variables carry the match id as text, so the number is converted before the two are
  // compared.
  return standIns.backends
    .requests(GAME_UPDATE)
    .map((request) => jsonBody<{ variables: Record<string, string> }>(request).variables)
    .filter(({ matchId }) => matchId === String(gameId));
}

export function uploadsOf(story: Story, played: Match) {
  return updatesOf(story, played).filter(({ status }) => status === 'lol_game_finished');
}

/** The backend has been told of the match's start, and then been given what happened in it. */
export function expectUpload(story: Story, played: Match): void {
  expect(updatesOf(story, played)[0]).toMatchObject({
    status: 'lol_game_started',
    gameName: played.player.account.gameName,
  });
  // Nothing here waits, so the upload must have reached the backend before this function is
  // called.
  const upload = uploadsOf(story, played)[0]!;
  const unpack = <Record>(text = '') =>
    JSON.parse(gunzipSync(Buffer.from(text, 'base64')).toString()) as Record;
  const { gameId, participants } = unpack<MatchDetailsData>(upload.compressedMatch);
  const { frames } = unpack<MatchTimelineData>(upload.compressedTimeline);
  const chronicle = new Chronicle(played);
  const end = played.mode.length;

  expect(gameId).toBe(played.gameId);
  // A participant's number is its cell's plus one, so cell 4 must come back as participant 5. The
  // order of the list counts too.
  expect(participants.map(({ participantId, stats }) => [participantId, stats.kills])).toEqual(
    played.participants.map((one) => [one.cellId + 1, chronicle.standingOf(one, end).kills]),
  );
  const kills = frames.flatMap(({ events }) => events).filter(({ type }) => type === 'CHAMPION_KILL');
  // The kills of all frames are joined into one list, which must match the script's kill by kill
  // and in the same order.
  expect(kills.map(({ killerId, victimId }) => [killerId, victimId])).toEqual(
    chronicle.killsUntil(end).map(({ killer, victim }) => [killer.cellId + 1, victim.cellId + 1]),
  );
}
