/*
 * Runs the request functions against the backends of a test bed, so that documents, variables,
 * filters and answers are checked together. Each test begins with `setUp`, which issues one access
 * token and gives two connectors: `store` for static content and `players` for player data. Most
 * checks compare an answer with the records the backends are known to hold; others read the log,
 * the requests a backend has received or the uploads it has stored. The backends belong to one
 * test's bed, so a test may swap their data or hold back an answer.
 */
import { gzipSync } from 'node:zlib';
import { GraphqlRequestConnectorImpl } from '@corvantile/common/services/gql-api-service/graphql-request-connector.impl';
import { fieldEquals } from '@corvantile/game-lol/api/content-filter';
import { RefreshProfilesGql } from '@corvantile/game-lol/api/dynamic/operations.generated';
import { LolHighlightUploadMutationQuery } from '@corvantile/game-lol/api/highlights/operations.generated';
import { PAST_MATCHES } from '@corvantile/stand-ins/lol/backends/past-matches';
import { realSizeDataSet } from '@corvantile/stand-ins/lol/data-set/data-set';
import { ItemId } from '@corvantile/stand-ins/lol/data-set/items';
import { OWN_PLAYER, type Player, PLAYERS } from '@corvantile/stand-ins/lol/data-set/players';
import { onlineBed } from '@corvantile/testing/online-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, onTestFinished, test, vi } from 'vitest';
import * as challenges from './challenge-requests';
import * as dynamic from './dynamic-requests';
import * as content from './static-requests';

const { gameName, tagLine, region } = OWN_PLAYER;
/**
 * One filter serves combos and game plans alike, as both are found by `championSlug`.
 */
const OF_YSOLDE = fieldEquals('championSlug', 'ysolde');

/** The real connector and the stand-in backends. A GraphQL error in any answer fails the test. */
async function setUp() {
  // The connectors run on the bed's clock, and the tests hand the same one to the request
  // functions.
  const { standIns, clock } = await onlineBed();
  const token = standIns.signIn.tokens.issue('access');
  const connect = (key: string) => new GraphqlRequestConnectorImpl(standIns.env[key]!, token, 'en_us', clock);
  // Registered before any request is made and run when the test ends. The request helpers turn
  // failures into null or try again, so an error could otherwise hide behind a later success.
  onTestFinished(() => expect(loggedText()).not.toMatch(/Request (failed|completed with error)/));
  return {
    standIns,
    clock,
    token,
    store: connect('LOL_GQL_STATIC_HTTP_URL'),
    players: connect('LOL_GQL_DYNAMIC_HTTP_URL'),
  };
}

/**
 * Store records keep their fields under `flatData`. A missing list stays `undefined` instead of
 * becoming empty, so the two cannot be confused in a check.
 */
const recordsOf = <Data>(list: { flatData: Data }[] | null | undefined) =>
  list?.map(({ flatData }) => flatData);

test('static data comes in the sections that are asked for, and long lists in chunks', async () => {
  const { standIns, clock, store } = await setUp();
  // With no section chosen the result is an empty object, not null.
  expect(await content.fetchLiveCompanionStaticData(clock, store, {})).toEqual({});
  // One flag can bring several lists: the tier list comes with the champions' tiers.
  expect(
    Object.keys(await content.fetchLiveCompanionStaticData(clock, store, { withTierList: true })),
  ).toEqual(['championTiers', 'tierList']);

  // Swapped in before the next fetch, because the lists must be longer than one chunk for the
  // split to show.
  standIns.lolBackends.dataSet = realSizeDataSet();
  const all = await content.fetchLiveCompanionStaticData(clock, store, {
    withChampions: true,
    withTierList: true,
    withItems: true,
    withChampionsAramBalance: true,
    withDescriptiveTexts: true,
    withAugments: true,
  });

  // A chunk holds up to 200 records. The 700 items fill three chunks and half of the fourth, the
  // 250 augments one chunk and 50 places of the second. The empty last chunk of each shows that
  // nothing was left over.
  expect(Object.fromEntries(Object.entries(all).map(([key, list]) => [key, list?.length]))).toEqual({
    firstAugmentsChunk: 200,
    secondAugmentsChunk: 50,
    thirdAugmentsChunk: 0,
    champions: 170,
    buildGuide: 1,
    championTiers: 170,
    tierList: 1,
    appSettings: 1,
    firstItemsChunk: 200,
    secondItemsChunk: 200,
    thirdItemsChunk: 200,
    fourthItemsChunk: 100,
    fifthItemsChunk: 0,
    championsAramBalance: 170,
    descriptiveTexts: 37,
    descriptiveTextsPlaceholders: 1,
  });
  // 170 records with 170 different slugs: none came twice.
  expect(new Set(recordsOf(all.champions)?.map(({ slug }) => slug)).size).toBe(170);
  expect(recordsOf(all.firstItemsChunk)).toContainEqual(
    expect.objectContaining({ riotId: ItemId.GRIMOIRE, cost: 2750, depth: 3, buildsFrom: ['3802', '1052'] }),
  );
  // Answers this large must not be written to the log.
  expect(loggedText()).not.toContain('Grimoire');
});

test("a champion's guides, builds and augments are found by their filters", async () => {
  const { clock, store } = await setUp();
  // Both filters are sent either way; the flag alone decides whether the game plan comes back.
  const guide = (withGamePlan: boolean) =>
    content.fetchObservableSummonerChampionStaticData(clock, store, {
      championCombosFilter: OF_YSOLDE,
      gamePlanFilter: OF_YSOLDE,
      withGamePlan,
    });
  // Only published builds pass this filter, whatever the champion.
  const customBuilds = (slug: string, withStaticData: boolean) =>
    content.fetchLiveCompanionChampionCustomBuildDataWithRetry(
      clock,
      store,
      { buildDataFilter: `${fieldEquals('champion', slug)} and data/isPublished/iv eq true`, withStaticData },
      slug,
    );

  const combos = await content.fetchLiveCompanionChampionCombosWithRetry(clock, store, {
    comboFilter: OF_YSOLDE,
  });
  expect(recordsOf(combos?.combos)).toMatchObject([{ slug: 'ysolde-trade' }, { slug: 'ysolde-all-in' }]);
  // Without the game plan the answer equals that of the plain combo request, with no empty extra
  // list.
  expect(await guide(false)).toEqual(combos);
  expect(recordsOf((await guide(true))?.gamePlan)).toMatchObject([{ role: 'MID' }, { role: 'SUPPORT' }]);

  const advice = await content.fetchLiveCompanionSummonerStaticData(
    clock,
    store,
    {
      championsMatchupsFilter: fieldEquals('enemyChampion', 'ignatha'),
      championWinLaneAdvicesFilter: fieldEquals('championSlug', 'ignatha'),
    },
    0,
  );
  expect(recordsOf(advice?.matchups)?.[0]).toMatchObject({
    playerChampion: 'ysolde',
    enemyChampion: 'ignatha',
  });
  expect(recordsOf(advice?.championWinLaneAdvices)).toMatchObject([{ championSlug: 'ignatha' }]);

  // A filter that matches nothing gives an empty list, not null, and without the flag there are no
  // summoner spells in the answer.
  expect(await customBuilds('ysolde', false)).toEqual({ championBuilds: [] });
  const published = await customBuilds('ulla', true);
  expect(recordsOf(published?.championBuilds)?.[0]?.perks?.[0]?.IDs).toHaveLength(9);
  expect(published?.summonerSpells).toHaveLength(5);

  // The two answers belong together through the augment's id: the catalogue describes augment 201,
  // and the champion's ranking refers to it as `augmentRiotId`.
  const catalogue = await content.fetchMayhemAugmentsCatalog(clock, store);
  const ranked = await content.fetchChampionMayhemAugments(clock, store, 'ysolde');
  expect(recordsOf(catalogue.aramAugmentsChunk1)).toContainEqual(
    expect.objectContaining({ riotId: 201, rarity: 'B' }),
  );
  expect(recordsOf(ranked.championMayhemAugments)?.[0]?.augments).toContainEqual({
    augmentRiotId: 201,
    ranking: ['S'],
  });
});

test('the tooltips find their records, and a quote cannot add a condition to a filter', async () => {
  const { store } = await setUp();
  const abilities = async (slug: string) =>
    recordsOf((await content.fetchChampionAbilityBySlug(store, slug))?.items);

  expect(await abilities('ysolde-q')).toMatchObject([{ name: 'Comet', activationKey: 'Q' }]);
  // Put into the filter as it is, this quote would end the slug and add a second condition, which
  // is true for the very record found above. The empty list shows that the whole text was compared
  // as one slug.
  expect(await abilities("ysolde-q' and data/name/iv eq 'Comet")).toEqual([]);
  // A spell can be asked for by its number or by its text key, and both lead to the record with
  // `riotId` 4.
  for (const id of [4, 'SummonerFlash']) {
    expect(recordsOf((await content.fetchSummonerSpellByRiotId(store, id))?.spells)).toMatchObject([
      { riotId: 4 },
    ]);
  }
  expect((await content.fetchSummonerSpells(store))?.summonerSpells).toHaveLength(5);
  expect((await content.fetchPerks(store))?.perks).toHaveLength(18);
  expect((await content.fetchGameItems(store))?.itemsChunk1).toHaveLength(31);
});

test('champion statistics heed role, mode and tier', async () => {
  const { clock, players } = await setUp();
  const ysolde = { championSlug: 'ysolde' };
  // Champion, queue and role stay fixed, so a difference between two calls can come only from the
  // tier.
  const goldPerMinute = async (tier: 'IRON' | 'MASTER') =>
    (
      await dynamic.fetchSummonerTierMetrics(players, {
        ...ysolde,
        queue: 'RANKED_SOLO',
        rolename: 'MID',
        tier,
      })
    )?.lol?.performanceTrackerMetrics?.metrics?.gpm;

  const builds = (await dynamic.fetchLiveCompanionChampionBuildDataWithRetry(clock, players, ysolde))!.lol!;
  // Gathers the option ids of every group in the answer. The assertions are deliberate: a group
  // without options makes the test throw instead of lowering the count.
  const ids = Object.values(builds).flatMap((group) => group!.buildsOptions!.options!.map(({ id }) => id));
  expect(new Set(ids).size).toBe(17);
  // Options of one role may differ in length, here five items and four.
  expect(builds.midBuildOptions?.buildsOptions?.options?.map(({ items }) => items?.length)).toEqual([5, 4]);
  expect(builds.jungleBuildOptions?.build).toMatchObject({ role: 'JUNGLE', spells: [11, 4] });
  expect(builds.arenaBuildOptions?.build?.augmentOptions?.[0]?.augments).toHaveLength(9);

  expect([await goldPerMinute('IRON'), await goldPerMinute('MASTER')]).toEqual([350, 420]);
  expect(
    (await dynamic.fetchChampionDefaultRolename(players, { slug: 'ysolde' }))?.lol?.championsList?.champions,
  ).toEqual([{ id: 1003, roles: ['MID', 'SUPPORT'] }]);
  // Index 0 makes the stagger 50 * 0 = 0 ms, so the request goes out without a sleep.
  expect(
    (await dynamic.fetchLiveCompanionAramSummonerDynamicData(clock, players, ysolde, 0))?.lol?.champion?.stats
      ?.tier,
  ).toBe('S');
  const champions = await dynamic.fetchLiveCompanionArenaChampionsList(clock, players);
  expect(champions?.lol?.arenaChampionsList?.items).toHaveLength(5);
  const pairs = await dynamic.fetchLiveCompanionArenaSynergiesList(clock, players);
  expect(pairs?.lol?.arenaSynergiesList?.items).toHaveLength(3);
  const partners = await dynamic.fetchLiveCompanionArenaChampionSynergies(clock, players, ysolde);
  // Each item carries the slug that was asked for, hence three equal entries.
  expect(partners?.lol?.champion?.arenaSynergies?.items?.map(({ slug }) => slug)).toEqual([
    'ysolde',
    'ysolde',
    'ysolde',
  ]);
  const insightsFor = async (slug: string) =>
    (await dynamic.fetchLiveCompanionMatchupInsights(clock, players, { slug }))?.lol?.champion
      ?.matchupInsights;
  // An unknown champion is no error, which the log check in `setUp` would catch; it only leaves
  // the insights undefined.
  expect([(await insightsFor('ysolde'))?.enemies?.length, await insightsFor('nobody')]).toEqual([
    12,
    undefined,
  ]);
});

test('the observed player comes with the parts that are asked for', async () => {
  const { clock, players } = await setUp();
  // `isAll` switches three parts together, while the summoner info is asked for in both cases.
  const observe = async (isAll: boolean) =>
    (await dynamic.fetchObservableSummonerDynamicData(clock, players, {
      gameName,
      tagLine,
      summonerRegion: region,
      role: 'MID',
      metaPickChampionSlug: 'tamsin',
      recommendedChallengesLimit: 2,
      withSummonerInfo: true,
      withSummonerRole: isAll,
      withChallenges: isAll,
      withTierListChampionsStats: isAll,
    }))!.lol!;

  const { player, championsList } = await observe(true);
  expect(player?.mostPlayedChampion?.items?.[0]).toMatchObject({ championId: 1003, wins: 58, looses: 42 });
  expect(player?.metaPick?.items).toMatchObject([{ championId: 1011 }]);
  expect(player?.queuesStats?.items).toEqual([
    { virtualQueue: 'RANKED_SOLO', rank: { tier: 'GOLD', division: '2' } },
  ]);
  // As many as `recommendedChallengesLimit` allows.
  expect(player?.recommendedChallenges).toHaveLength(2);
  expect(player?.matchesHistory?.matches).toHaveLength(10);
  expect(player?.matchesHistory?.matches?.[0]).toMatchObject({
    subject: { gameName, gold: expect.any(Number) },
    laneMatchup: { championId: 1008 },
  });
  expect(player?.matchesHistory?.matches?.[0]?.participants?.[0]).not.toHaveProperty('gold');
  expect(championsList?.champions).toHaveLength(14);

  const little = await observe(false);
  // Parts that were not asked for are absent, not null. The key lists are compared in order, so a
  // new field in the query has to be added here as well.
  expect(Object.keys(little)).toEqual(['player']);
  expect(Object.keys(little.player!)).toEqual(['aId', 'matchesHistory', 'topChampionsByRole', 'queuesStats']);
});

test('every member of the match is known, and their profiles can be refreshed', async () => {
  const { clock, players } = await setUp();
  // Every member is asked for with index 0, as the loop below awaits each answer before the next
  // request and needs no stagger.
  const ask = (member: Player) =>
    dynamic.fetchLiveCompanionSummonerDynamicData(
      clock,
      players,
      {
        gameName: member.gameName,
        tagLine: member.tagLine,
        summonerRegion: member.region,
        queue: 'RANKED_SOLO',
        role: member.role,
        championSlug: member.champion.slug,
        withSummoner: true,
        withChampion: true,
        withChampionCounters: true,
      },
      0,
    );

  for (const member of PLAYERS) {
    const { player, riftStats, championsList } = (await ask(member))!.lol!;
    expect(player?.badges?.items).toMatchObject(member.tags);
    // A member with no matchup on record has no first item, which counts as 0 wins.
    expect(player?.championsMatchups?.items?.[0]?.wins ?? 0).toBe(member.record[0]);
    expect(riftStats?.stats?.winRateHistory).toHaveLength(3);
    expect(
      championsList?.champions?.[0]?.roleData?.[0]?.champion?.countersOptions?.options?.length,
    ).toBeGreaterThan(0);
  }
  // The region is part of a player's identity: the same name and tag in another region find
  // nobody, yet the answer itself still comes.
  expect((await ask({ ...OWN_PLAYER, region: 'KR' }))?.lol?.player).toBeNull();

  // Sent through the connector directly, with the inputs as a list, so that one call can refresh
  // several profiles.
  const refreshed = await players.request({
    query: RefreshProfilesGql,
    variables: { input: { source: 'PREGAME', inputs: [{ gameName, tagLine, region }] } },
  });
  expect(refreshed?.lol?.refreshProfiles).toEqual({
    notificationsDetails: [expect.any(String)],
    errors: null,
  });
});

test('a challenge goes through its six actions', async () => {
  const { clock, players } = await setUp();
  // Activating names the challenge, `harvest`; its answer brings this id of the player's own
  // attempt, which the other actions then take.
  const own = { id: 'my-harvest' };

  // The elements are awaited from left to right, so each action is answered before the next one is
  // sent. Started together, a resume could arrive before its pause.
  const answers = [
    await challenges.activateChallengeMutationRequest(clock, players, { id: 'harvest' }),
    await challenges.pauseChallengeMutationRequest(clock, players, own),
    await challenges.resumeChallengeMutationRequest(clock, players, own),
    await challenges.restartChallengeMutationRequest(clock, players, own),
    await challenges.acknowledgeChallengeMutationRequest(clock, players, own),
    await challenges.cancelChallengeMutationRequest(clock, players, own),
  ];

  expect(answers.map((answer) => answer?.lol?.challenges)).toMatchObject([
    { activate: { ...own, challenge: { conditions: { objectives: [{ slug: 'csm' }] } } } },
    { pause: { status: 'PAUSED' } },
    { resume: { status: 'ACTIVE' } },
    { restart: own },
    { acknowledge: own },
    { cancel: { status: 'CANCELLED' } },
  ]);
});

test('an uploaded match comes back as its summary, and the log gives only its length', async () => {
  const { clock, players } = await setUp();
  const played = PAST_MATCHES[0]!;
  // Serialized once, because the length expected in the log below is that of this very string.
  const match = JSON.stringify(played);
  // `more` is spread last so that a call can replace the status as well as add the match.
  const update = async (more: Partial<dynamic.LolGameUpdateVariables>) =>
    (
      await dynamic.lolGameUpdateMutationRequest(clock, players, {
        matchId: String(played.gameId),
        region,
        queue: 'RANKED_SOLO',
        gameName,
        tagLine,
        status: 'lol_game_finished',
        ...more,
      })
    )?.lol?.gameUpdate;

  // No match comes back for a start. The request still ends here, because its retry rule looks
  // only at `errors`.
  expect(await update({ status: 'lol_game_started' })).toEqual({ match: null, errors: null });
  const summary = await update({ match, timeline: '{}' });
  expect(summary?.match).toMatchObject({
    matchId: played.gameId,
    subject: { gameName, team: 'BLUE', kda: { k: played.participants[2]!.stats.kills } },
  });
  // The same match, zipped and in base64, must give the same summary, so the backend accepts
  // either form.
  expect(await update({ compressedMatch: gzipSync(match).toString('base64'), timeline: '{}' })).toEqual(
    summary,
  );
  // The log names the field and its length, while the text inside the match must not turn up,
  // neither from the plain upload nor from the zipped one.
  expect(loggedText()).toContain(`"match":{"length":${match.length}}`);
  expect(loggedText()).not.toMatch(/participantIdentities|Oakenshin/);
});

test('a held answer comes when it is let go, and holds up no other operation', async () => {
  const {
    standIns: { backends },
    store,
  } = await setUp();
  // Must be set before the request is sent, or the answer could slip through.
  const release = backends.hold('LolPerks');
  const arrived = vi.fn();

  // Not awaited yet: the spy tells whether the answer has come.
  const perks = content.fetchPerks(store).then(arrived);
  // Waits until the backend really has the request. Otherwise the items below could be answered
  // before the perks were even asked for, and the test would prove nothing.
  await expect.poll(() => backends.requests('LolPerks')).toHaveLength(1);
  expect(await content.fetchGameItems(store)).not.toBeNull();
  expect(arrived).not.toHaveBeenCalled();
  // Let go before the `await`, which would otherwise never end.
  release();
  await perks;
  expect(arrived).toHaveBeenCalledWith({ perks: expect.any(Array) });
});

test('the highlights backend takes a multipart upload from a signed-in player only', async () => {
  const { standIns, token } = await setUp();
  async function upload(authorization: string) {
    const body = new FormData();
    // `video` and `preview` are placeholders here; the `map` part says which file goes into which
    // place.
    const data = { championSlug: 'ysolde', positivityType: 'POSITIVE', video: {}, preview: {} };
    body.set('operations', JSON.stringify({ query: LolHighlightUploadMutationQuery, variables: { data } }));
    // Part `0` becomes the video and part `1` the preview. The parts follow the order usual for
    // multipart GraphQL uploads: operations, map, then files.
    body.set('map', '{ "0": ["variables.data.video"], "1": ["variables.data.preview"] }');
    body.set('0', new Blob(['the video']));
    body.set('1', new Blob(['the picture']));
    // No content type is set, because `fetch` derives it from the form together with the boundary
    // between the parts.
    const answer = await fetch(standIns.env.HIGHLIGHTS_GQL_HTTP_URL!, {
      method: 'POST',
      headers: { authorization },
      body,
    });
    return ((await answer.json()) as { data: { lol: { uploadHighlight: { videoURL: string } } | null } }).data
      .lol;
  }

  // A refused upload still answers with JSON, in which `lol` is null.
  expect(await upload('nobody')).toBeNull();
  const stored = await upload(token);
  expect(await (await fetch(stored!.uploadHighlight.videoURL)).text()).toBe('the video');
  // Matching an array also compares its length, so the refused upload has left nothing behind.
  expect(standIns.lolBackends.highlights).toMatchObject([{ championSlug: 'ysolde' }]);
});
