import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type { LcTeamMember } from '@corvantile/game-lol/live-companion/lc-team';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { type PlayersInfo, WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { CHAMPIONS } from '@corvantile/stand-ins/lol/data-set/champions';
import { LOL_DATA_SET } from '@corvantile/stand-ins/lol/data-set/data-set';
import { OWN_PLAYER } from '@corvantile/stand-ins/lol/data-set/players';
import { isHidden, MASQUERADE } from '@corvantile/stand-ins/lol/match/quirks';
import type { Match } from '@corvantile/stand-ins/lol/match/script';
import type { Moment } from '@corvantile/stand-ins/lol/match/scripted-match';
import { Chronicle } from '@corvantile/stand-ins/lol/running-game/chronicle';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { openLolPage, untilClientFollowed } from './harness/lol';
import { playToEnd } from './harness/lol-clips';
import { textOfWidget } from './harness/lol-overlay';
import { expectUpload, hearPostGameResults } from './harness/lol-post-game';
import { OverlayListener } from './harness/overlay-listener';
import type { Story } from './harness/story';
import { until } from './harness/until';

/** An ally's and an enemy's. */
const NEW_CHAMPIONS = ['odrin', 'gorrum'];

/** How every player stands by the match's script. */
function standingsOf(match: Match) {
  const game = new Chronicle(match);
  return Object.fromEntries(
    match.participants.map((one) => {
      const { level, kills, deaths, assists } = game.standingOf(one, match.time);
      const netWorth = game.shownWorthOf(one, match.time);
      return [one.account.champion.slug, { level, kills, deaths, assists, netWorth }];
    }),
  );
}

function shownStandings(players: PlayersInfo) {
  return Object.fromEntries(
    Object.entries(players).map(([slug, { level, scores, netWorth }]) => {
      const { kills, deaths, assists } = scores;
      return [slug, { level, kills, deaths, assists, netWorth }];
    }),
  );
}

const shownPlayers = (team: LcTeamMember[]) =>
  team.map(({ champion, summoner }) => [champion?.slug, summoner?.gameName ?? null, summoner?.isBot]);

/** Whom the live companion must show in a running game, in the order of the teams. */
function expectedPlayers(match: Match) {
  const players = match.participants.map((one) => {
    const { champion, gameName } = one.account;
    return [champion.slug, isHidden(match, one) ? null : gameName, false];
  });
  return [players.slice(0, 5), players.slice(5)];
}

const companionOf = (story: Story) => story.callService<LcState>('lol-live-companion-service', 'getState');

/** Overlay and companion agree with the script. */
async function expectAgreement(story: Story, overlay: OverlayListener, moment: Moment): Promise<void> {
  const { match } = story.standIns.lol;
  await match.advanceTo(moment);
  const { current } = match;
  await expect
    .poll(async () => shownStandings((await overlay.hears(WidgetDataEvent.inGameMatchData)).playersInfo))
    .toEqual(standingsOf(current));
  const { participants } = current;
  const levels = participants.map(({ account }) => standingsOf(current)[account.champion.slug]!.level);
  const lanes = levels.slice(0, 5).map((level, lane) => `${level} \\S+ ${levels[lane + 5]}`);
  await expect
    .poll(() => textOfWidget(overlay.page, WidgetName.GOLD_DIFFERENCE))
    .toMatch(new RegExp(lanes.join(' ')));
  const { alliesTeam, enemiesTeam } = await companionOf(story);
  expect([alliesTeam, enemiesTeam].map(shownPlayers)).toEqual(expectedPlayers(current));
}

type Results = Awaited<ReturnType<typeof hearPostGameResults>>;

/** Plays a match from the lobby to the upload. */
async function playMatch(story: Story, results: Results, number: number): Promise<void> {
  const { client, match } = story.standIns.lol;
  await match.begin('ranked');
  await untilClientFollowed(story);
  await match.advanceTo('bans');
  client.server.dropSockets();
  await match.advanceTo('locked-in');
  await until('the locked champion', async () => {
    const { alliesTeam } = await companionOf(story);
    return alliesTeam.some(
      ({ summoner }) => summoner?.gameName === OWN_PLAYER.gameName && summoner.championLocked,
    );
  });
  await match.advanceTo('loading');
  const overlay = await OverlayListener.join(story);
  // After 'lane', the bot laners' boots are no longer listed.
  for (const moment of ['live', '10:00', 'lane', '18:00', '25:00'] as const) {
    await expectAgreement(story, overlay, moment);
    if (moment === 'lane') client.server.dropSockets();
  }
  await overlay.hears(Event.DRAGON_KILLED);
  await expect.poll(() => story.standIns.analytics.events('LoL overlay loaded')).toHaveLength(number + 1);
  await (await story.window()).screenshot(`lol-mishaps-companion-${number}`);
  await overlay.page.screenshot(`lol-mishaps-overlay-${number}`);

  await playToEnd(story);
  await results.of(number);
  expectUpload(story, match.current);
}

test('hidden players, disguises, withheld names, cut sockets and a lost content store change nothing about a match', async () => {
  const story = await beginStory();
  const { lol, lolBackends, backends } = story.standIns;
  lol.match.quirks = MASQUERADE;
  // As on a patch day.
  const champions = CHAMPIONS.filter(({ slug }) => !NEW_CHAMPIONS.includes(slug));
  lolBackends.dataSet = { ...LOL_DATA_SET, champions };
  lol.client.withholdsNames = true;
  await story.start();
  const results = await hearPostGameResults(await openLolPage(story));
  await playMatch(story, results, 0);
  backends.site.misbehave('stall', '/lol/static');
  await playMatch(story, results, 1);
});
