/*
 * Drives the live companion service through a test bed: client states go in, and the assertions
 * look at the state that results, at the list of published states and at the requests that were
 * made. Each test makes its own bed. Within a test the order of conversions matters, because
 * roles, loaded figures and the current match carry over from one to the next until the match is
 * forgotten. Answers can be held back or made to fail, and a controlled clock is moved on to let
 * retries and time limits pass.
 */
import { HOUR } from '@corvantile/corv-shared/common/consts/time';
import type { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import type { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuState, LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { INITIAL_LC_STATE, type LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { CHAMPIONS } from '@corvantile/stand-ins/lol/data-set/champions';
import { OWN_PLAYER, PLAYERS } from '@corvantile/stand-ins/lol/data-set/players';
import { loggedText } from '@corvantile/testing/recorded-output';
import { describe, expect, test } from 'vitest';
import { SPELLS_WAIT_MS } from './live-companion-service.impl';
import { clientState, companionBed, hidden, named, RETRIES_MS, riotIdOf } from './live-companion.fixture';

const OWN = OWN_PLAYER.champion;
/**
 * The friend's champion has to be one of the bottom lane, since the guessed roles further down
 * expect ADC for him.
 */
const FRIEND = PLAYERS[3]!;
const ENEMY = PLAYERS[7]!;
/**
 * Two champions that are given to enemies, teammates, hovers and the bench. They must differ from
 * each other and from OWN, or a change from one to the other would not be a change.
 */
const [FREE, OTHER_FREE] = [CHAMPIONS[10]!, CHAMPIONS[11]!];
/**
 * Put into a member by shorthand. It marks a role that only follows from the place in the list,
 * and which a guess by champion may therefore replace; without it, the role counts as told by the
 * game.
 */
const isRoleOfPlace = true;
/**
 * Converted before a select, it stands for the time in which no team is known. Converted after
 * one, it makes the service forget the match, with its role choices.
 */
const IN_LOBBY = clientState({ flowPhase: 'Lobby', phase: 'INITIAL', allies: [] });
/**
 * Serves as a mark on the player's record: whether it is still there after a conversion tells
 * whether the champion counted as changed.
 */
const IMPORTED = { buildId: 1, runesStatus: 2, spellsStatus: 2, gameItemsStatus: 2 } as const;

/**
 * The names of backend operations, by which the tests hold answers back, let them fail and count
 * the requests.
 */
const BUILDS = 'LolLiveCompanionChampionBuilds';
const GUIDE = 'LcObsSummonerChampionStaticData';
const MATCHUP = 'LcPlayerStaticData';
/**
 * One operation for two purposes: a player's own figures, and the counter picks to an enemy's
 * champion. Tests that count only one of them filter by the variables.
 */
const MEMBER = 'LolLcTeamSummonerDynamicData';
const OBSERVED = 'LolLcObservableSummonerData';

/**
 * A select with a single unnamed enemy in the middle lane, which is enough for a matchup. The
 * fields come last and so can replace even the enemies.
 */
const against = (championId: number, fields: Partial<LcuState> = {}) =>
  clientState({ enemies: [hidden('MID', { selectedChampion: championId })], ...fields });
/**
 * Since 0 is falsy, championOf falls back from the selected champion to the one being picked, and
 * the hover counts as the player's champion.
 */
const hovering = (championId: number) =>
  clientState({ allies: [named(OWN_PLAYER, 'MID', { selectedChampion: 0, pickingChampion: championId })] });

describe('publishing and resetting', () => {
  test('a champion select is published at once, filled by the loads, and not again while nothing changes', async () => {
    const { convert, publications } = await companionBed();
    // The content knows no champion 99999, so this ban is expected to be missing from the
    // converted list, while the known one beside it stays.
    const select = against(ENEMY.champion.riotId, { bans: { allies: [FREE.riotId, 99_999], enemies: [] } });
    const state = await convert(IN_LOBBY, select);
    // The lobby has no allies, so the role MID shows that this publication is the select's. The
    // rank is still null in it, because the select is published before its loads have come back.
    expect(publications[1]).toMatchObject({ lcStep: 'lobby', player: { role: 'MID', queueRank: null } });
    expect(state.bans).toMatchObject({ allies: [{ slug: FREE.slug }], enemies: [] });
    expect(state.player).toMatchObject({
      championSlug: OWN.slug,
      queueRank: { tier: OWN_PLAYER.rank?.tier.toLowerCase() },
      buildLoading: false,
      playingAgainst: [{ champion: OWN.slug, vsChampion: ENEMY.champion.slug }],
    });
    const { roleBan, pocketPick, championCombos, buildOptions } = state.player;
    for (const list of [roleBan, pocketPick, championCombos, buildOptions])
      expect(list?.length).toBeGreaterThan(0);
    expect(state.alliesTeam[0]?.summoner?.player?.queuesStats).not.toHaveLength(0);

    await convert(select);
    const count = publications.length;
    // The service publishes after a conversion only if that has set a flag, or if a load brings
    // something. The same select once more must do neither, or the windows would be sent an equal
    // state with every update of the client.
    await convert(select);
    expect(publications).toHaveLength(count);
  });

  test('until the game tells, an enemy plays where his champion is played, whoever was picked first', async () => {
    const { convert } = await companionBed();
    // In the order of their picks
    const picks = ['murk', 'ignatha', 'corsa', 'gorrum', 'vesper'].map((slug) =>
      CHAMPIONS.find((champion) => champion.slug === slug)!,
    );
    // The list's order is that of the places, which has nothing to do with the lanes of the
    // champions picked above.
    const places = ['TOP', 'JUNGLE', 'MID', 'ADC', 'SUPPORT'] as const;
    const enemiesAfter = (count: number, isTold = false) =>
      places.map((place, index) => {
        const { riotId, slug } = picks[index]!;
        // For a place without a pick this is false, and spreading false adds nothing, so the
        // member stays without a champion.
        const pick = index < count && { selectedChampion: riotId };
        // As soon as the game tells, the slug is there and the mark is not, so the given place is
        // the true role.
        return hidden(place, isTold ? { ...pick, selectedChampionSlug: slug } : { ...pick, isRoleOfPlace });
      });
    const rolesOf = async (enemies: LcuTeamMember[]) =>
      (await convert(clientState({ enemies }))).enemiesTeam.map(({ summoner }) => summoner?.role);
    await convert(clientState());
    // With one pick, the first champion takes SUPPORT, and the fifth player, whose place that was,
    // gets the freed TOP. The three between them stay. The list itself keeps the client's order,
    // and only the roles move.
    expect(await rolesOf(enemiesAfter(1))).toEqual(['SUPPORT', 'JUNGLE', 'MID', 'ADC', 'TOP']);
    const guessed = ['SUPPORT', 'MID', 'ADC', 'TOP', 'JUNGLE'];
    expect(await rolesOf(enemiesAfter(5))).toEqual(guessed);
    // The champions are the same as before, so only the missing mark can bring the roles back from
    // the guess to the places.
    expect(await rolesOf(enemiesAfter(5, true))).toEqual(places);
  });

  test('where nobody is assigned a position, the champion tells the role too, until the user does', async () => {
    const { convert, companion, settle } = await companionBed();
    // A custom draft, or one of the seasonal modes
    const allies = [named(OWN_PLAYER, 'TOP', { isRoleOfPlace }), named(FRIEND, 'JUNGLE', { isRoleOfPlace })];
    const select = clientState({ allies, enemies: [] }, 'NORMAL_DRAFT');
    const roles = () => companion.getState().alliesTeam.map(({ summoner }) => summoner?.role);
    await convert(clientState());
    // Both champions are played in the bottom lane alone.
    const carry = { selectedChampion: FRIEND.champion.riotId, isRoleOfPlace };
    // Two players have the same champion and so want the same lane. The user gets ADC, although he
    // comes second in the list and the other one's place is ADC already.
    await convert({ ...select, allies: [hidden('ADC', carry), named(OWN_PLAYER, 'JUNGLE', carry)] });
    expect(companion.getState().player.role).toBe('ADC');
    // Without the reset, the records and the role of the first draft would still be there when the
    // next one is guessed.
    companion.reset();
    await convert(select);
    // The places were TOP and JUNGLE, and both give way to the lanes of the champions.
    expect([companion.getState().player.role, roles()]).toEqual(['MID', ['MID', 'ADC']]);
    // The swap names the friend and not the user: he takes MID, and the user, who has it, gets the
    // friend's ADC in return.
    companion.changeSummonerRole({ riotId: riotIdOf(FRIEND), oldRole: 'ADC', newRole: 'MID' });
    await settle();
    expect(roles()).toEqual(['ADC', 'MID']);
    // His champion is played where the user has put himself.
    const third = hidden('ADC', carry);
    // The newcomer stands first in the list, so that neither his place there nor his champion's
    // lane may win against the choice made before. ADC and MID are taken by the choice, and he
    // ends up with TOP.
    await convert({ ...select, allies: [third, ...select.allies] });
    expect(roles()).toEqual(['TOP', 'ADC', 'MID']);
  });

  test('in small custom games, both teams play in the same lanes', async () => {
    const { convert } = await companionBed();
    const allies = [named(OWN_PLAYER, 'TOP', { isRoleOfPlace }), named(FRIEND, 'JUNGLE', { isRoleOfPlace })];
    // The first is played at the top alone.
    const enemies = [CHAMPIONS[0]!, OWN].map(({ riotId }) =>
      hidden('TOP', { isRoleOfPlace, selectedChampion: riotId }),
    );
    const rolesAfter = async (count: number) => {
      const sides = { allies: allies.slice(0, count), enemies: enemies.slice(0, count) };
      const { alliesTeam, enemiesTeam } = await convert(clientState(sides, 'OTHER'));
      return [alliesTeam, enemiesTeam].map((team) => team.map(({ summoner }) => summoner?.role));
    };
    // With one player on each side, the enemy is put into the middle too, against his champion's
    // only lane, because that is where the single ally plays.
    expect(await rolesAfter(1)).toEqual([['MID'], ['MID']]);
    // With two, the allies hold MID and ADC. The enemies share the same two lanes: the user's
    // champion gets MID there, and the one of the top lane is left with ADC.
    expect(await rolesAfter(2)).toEqual([
      ['MID', 'ADC'],
      ['ADC', 'MID'],
    ]);
  });

  test('in quick play, the user has the position of the slot', async () => {
    const { convert } = await companionBed();
    // The place says TOP, and the champion would be guessed as MID. The slot's position outweighs
    // both, and its UTILITY is our SUPPORT.
    const quickPlayChampionsSlots = [{ championId: OWN.riotId, positionPreference: 'UTILITY' } as const];
    const allies = [named(OWN_PLAYER, 'TOP', { isRoleOfPlace }), named(FRIEND, 'JUNGLE', { isRoleOfPlace })];
    const { player } = await convert(clientState({ allies, quickPlayChampionsSlots }, 'SWIFTPLAY'));
    expect(player.role).toBe('SUPPORT');
  });

  test('a region that comes late holds back no name, and is made up for', async () => {
    const { convert } = await companionBed();
    const select = clientState({ allies: [named(OWN_PLAYER, 'MID'), named(FRIEND, 'ADC')] });
    // Only the region is taken away. The names are in the client's teams and can be shown, while
    // the figures are not expected yet.
    const early = await convert({
      ...select,
      observableSummoner: { ...select.observableSummoner!, region: null, riotRegion: null },
    });
    expect(early.alliesTeam.map(({ summoner }) => summoner?.gameName)).toEqual([
      OWN_PLAYER.gameName,
      FRIEND.gameName,
    ]);
    // The same teams again, now with the region. No player has changed in between, so the missing
    // figures have to be asked for because of the region alone.
    const late = await convert(select);
    for (const { summoner } of late.alliesTeam) expect(summoner?.player?.queuesStats).not.toHaveLength(0);
  });

  test('list members that the backends could not make are not missed', async () => {
    const { convert, companion, backends } = await companionBed();
    const select = against(ENEMY.champion.riotId);
    backends.hasGapsInLists = true;
    const withGaps = await convert(select);
    backends.hasGapsInLists = false;
    // Clears the state, so that the second conversion has to build everything from complete lists.
    // If the two results are equal, the gaps have left neither holes nor missing entries behind.
    companion.reset();
    expect(withGaps).toEqual(await convert(select));
  });

  // Each row gives a name, the fields that differ from a running select, the queue, and whether
  // the match is forgotten afterwards. The phase before the end screen appears twice, because it
  // ends the match in Arena and not in a ranked game.
  test.for<[string, Partial<LcuState>, GameQueueType, boolean]>([
    ['the lobby', { flowPhase: 'Lobby' }, 'RANKED_SOLO', true],
    ['an unsupported game', { isGameSupported: null }, 'RANKED_SOLO', true],
    ['the end screen', { flowPhase: 'EndOfGame' }, 'RANKED_SOLO', true],
    ['the moment before it, in Arena', { flowPhase: 'PreEndOfGame' }, 'ARENA', true],
    ['the moment before it', { flowPhase: 'PreEndOfGame' }, 'RANKED_SOLO', false],
    ['the wait for statistics', { flowPhase: 'WaitingForStats' }, 'ARENA', false],
  ])('%s: the match is published once more, and perhaps forgotten', async ([, fields, queue, isReset]) => {
    const { convert, publications } = await companionBed();
    await convert(clientState({}, queue));
    const state = await convert(clientState({ matchId: 7, ...fields }, queue));
    // Holds for all rows. When a match ends, its id is written into the state and the state is
    // published before the reset, so the last publication still has the champion although the
    // state is already empty.
    expect(publications.at(-1)).toMatchObject({ matchId: 7, player: { championSlug: OWN.slug } });
    expect(state).toMatchObject(isReset ? INITIAL_LC_STATE : { matchId: 7 });
  });

  test("Arena's last picture stays through its end screen", async () => {
    const { convert, publications } = await companionBed();
    const at = (flowPhase: LcuState['flowPhase'], more: Partial<LcuState> = {}) =>
      clientState({ matchId: 7, flowPhase, ...more }, 'ARENA');
    await convert(clientState({}, 'ARENA'));
    // The first of these publishes the picture, notes match 7 as ended and resets. Both later ones
    // start from an empty state with the same id 7, and are therefore not published; otherwise
    // they would replace the picture with an empty one.
    await convert(at('PreEndOfGame'), at('EndOfGame'), at('EndOfGame'));
    expect(publications.at(-1)).toMatchObject({ lcStep: 'post-game', player: { championSlug: OWN.slug } });
    // In the lobby the step is no longer that of the match's end, so the empty state is published
    // and the noted match is dropped.
    await convert(at('Lobby', { matchId: null, allies: [] }));
    expect(publications.at(-1)).toMatchObject({ lcStep: 'home', player: { championSlug: null } });
  });

  test('a dodge leaves nothing of its champion select but the content', async () => {
    const { companion, convert, publications, requests } = await companionBed();
    const allies = [named(OWN_PLAYER, 'MID'), named(FRIEND, 'ADC')];
    await convert(against(FREE.riotId, { allies }));
    // A role choice and an imported build are the two things that no load would overwrite, and so
    // would show up in the next select if the session lived on.
    companion.changeSummonerRole({ riotId: riotIdOf(OWN_PLAYER), oldRole: 'MID', newRole: 'ADC' });
    companion.processInGameBuildImport(IMPORTED);

    // Matchmaking cannot follow a select, so a new session begins before this state is converted.
    // That is why the publication has lost the champion, the builds and the import at once, and no
    // last picture of the old select is sent.
    await convert(clientState({ flowPhase: 'Matchmaking', phase: 'INITIAL', allies: [] }));
    expect(publications.at(-1)).toMatchObject({
      lcStep: 'matchmaking',
      player: { championSlug: null, buildOptions: null, importedBuild: null },
    });
    // The role is MID again, as the client says, and not the ADC chosen in the select that was
    // left. The matchup is against the new enemy alone.
    const { player } = await convert(against(OTHER_FREE.riotId, { allies }));
    expect(player).toMatchObject({ role: 'MID', playingAgainst: [{ vsChampion: OTHER_FREE.slug }] });
    // Only the session was begun anew. Unlike reset, that leaves the static data alone, so the
    // second select finds the content there.
    expect(requests('LcStaticData')).toHaveLength(1);
  });

  test('a match of the next day has the content of that day, whatever the last one has loaded after its end', async () => {
    const { companion, staticData, convert, requests, settle, clock } = await companionBed();
    await convert(IN_LOBBY, against(FREE.riotId));
    companion.reset();
    // A load that begins after the match's end and before the next one. Its result is the content
    // that must not survive until the next day.
    void staticData.ensureGameItemsAndChampions();
    await convert(IN_LOBBY);
    // Lets the loads grow old. The select that follows comes out of the lobby, and its beginning
    // drops old loads before the content is asked for.
    await clock.advance(12 * HOUR);
    await settle();
    // Counted only here, so that neither the first match nor the load after its end is part of the
    // comparison.
    const before = requests('LcStaticData').length;
    await convert(against(FREE.riotId));
    expect(requests('LcStaticData').slice(before)).toMatchObject([{ withItems: true, withChampions: true }]);
  });

  test("neither the client's state nor a copy is shared with the record", async () => {
    const { companion, convert, publications } = await companionBed();
    const inGame = clientState({
      flowPhase: 'InProgress',
      allies: [named(OWN_PLAYER, 'MID', { spellSlugs: ['SummonerFlash', 'Unheard', 'SummonerDot'] })],
    });
    const state = await convert(inGame);
    // The running game gives slugs, and the record needs ids: Flash becomes 4 and Dot 14. The
    // unknown slug between them is logged and left out, without a gap in the list.
    expect(state.alliesTeam[0]?.summoner?.spells).toEqual([4, 14]);
    expect(loggedText()).toContain('Summoner spell with slug Unheard not found');
    // The ids are written into the service's own copy. If processState worked on the caller's
    // record, this list would hold them too.
    expect(inGame.allies[0]?.spells).toEqual([]);

    // Changes both a state that was returned and one that was published. Either would reach the
    // record if it were handed out without a deep copy, and viewState, which returns the record
    // itself, would show it.
    for (const copy of [state, publications.at(-1)!]) copy.alliesTeam[0]!.summoner!.gameName = 'changed';
    expect(companion.viewState().alliesTeam[0]?.summoner?.gameName).toBe(OWN_PLAYER.gameName);
  });

  test('slow summoner spells hold the teams back only briefly, and are filled in later', async () => {
    const { companion, convert, hold, settle } = await companionBed();
    const release = hold('LolLcStaticDataSummonerSpells');
    const enemies = [named(ENEMY, 'MID', { spellSlugs: ['SummonerFlash', 'SummonerDot'] })];
    const inGame = (matchId: number) => clientState({ flowPhase: 'InProgress', enemies, matchId });
    // The jobs run one after another, so all three states wait behind the first one's request for
    // the spells, and nothing has been converted yet.
    expect(await convert(inGame(1), inGame(2), inGame(3))).toEqual(INITIAL_LC_STATE);
    // One time limit is enough for three states. When the first job runs into it, the session
    // remembers that the spells are late, and the other two go on without waiting. Otherwise each
    // would wait its own two seconds.
    await settle(SPELLS_WAIT_MS);
    expect(companion.getState()).toMatchObject({
      matchId: 3,
      enemiesTeam: [{ summoner: { gameName: ENEMY.gameName } }],
    });
    // The client sends nothing new here. The arrival of the spells makes the service convert the
    // last received state again, this time with the ids.
    await release();
    expect(companion.getState().enemiesTeam[0]?.summoner?.spells).toEqual([4, 14]);
  });

  // Two ids that are no numbers. Number gives NaN for the plain object, but would throw for the
  // second, because neither of its conversion members is a function.
  test.each([[{}], [{ valueOf: 1, toString: 1 }]])(
    'a summoner spell with the id %j is left out, and costs no other',
    async (riotId) => {
      const { convert, answerWith } = await companionBed();
      const spell = (slug: string, id: unknown) => ({
        flatData: { slug, riotId: id, name: slug, description: '', tooltip: '', stats: [] },
      });
      answerWith('LolLcStaticDataSummonerSpells', {
        summonerSpells: [spell('SummonerFlash', riotId), spell('SummonerDot', 14), spell('SummonerHeal', 7)],
      });
      const allies = [
        named(OWN_PLAYER, 'MID', { spellSlugs: ['SummonerFlash', 'SummonerDot', 'SummonerHeal'] }),
      ];
      const state = await convert(clientState({ flowPhase: 'InProgress', allies }));
      // Only the spell with the broken id is missing. The order of the others is that of the
      // player's slugs, and not that of the answer, but here both agree.
      expect(state.alliesTeam[0]?.summoner?.spells).toEqual([14, 7]);
    },
  );

  test('a record of the client whose spells cannot be read is converted once, without them', async () => {
    const { convert } = await companionBed();
    // The number 4 is truthy and has no flatMap, so connecting the ids throws. The service catches
    // this, logs a warning and converts the state all the same, so the spells are lost but not the
    // teams.
    const allies = [named(OWN_PLAYER, 'MID', { spellSlugs: 4 as never })];
    const state = await convert(clientState({ flowPhase: 'InProgress', allies }));
    expect(state.alliesTeam).toMatchObject([{ summoner: { gameName: OWN_PLAYER.gameName } }]);
  });

  test("other services' changes are published, unless they change nothing", async () => {
    const { companion, publications } = await companionBed();
    // A falsy result means that nothing was changed, and nothing is published.
    companion.applyChange(() => null);
    // Object.assign returns the state, which is truthy, and so this change is published.
    companion.applyChange((state) => Object.assign(state, { matchId: 5 }));
    companion.processInGameBuildImport(IMPORTED);
    // The list must have exactly these two entries, so a publication for the first change would
    // fail here. The second one still has the match id, since both changes go into the same state.
    expect(publications).toMatchObject([{ matchId: 5 }, { matchId: 5, player: { importedBuild: IMPORTED } }]);
  });
});

describe("the player's champion", () => {
  test('a hover clears what belonged to the last one, whose late answers are dropped', async () => {
    const { companion, convert, hold, mend, requests } = await companionBed();
    // Taken before the import, so the comparison at the end also expects that the import does not
    // come back with the champion.
    const { player: first } = await convert(hovering(OWN.riotId));
    companion.processInGameBuildImport(IMPORTED);
    // Builds and guides of the next champion stay on their way, which makes the time visible in
    // which the old ones are gone and the new ones not yet there.
    const releases = [hold(BUILDS), hold(GUIDE)];
    await convert(hovering(FREE.riotId));
    const { player } = await convert(hovering(FREE.riotId));
    expect(player).toMatchObject({
      championSlug: FREE.slug,
      buildOptions: null,
      importedBuild: null,
      buildLoading: true,
      championCombos: null,
      gamePlan: null,
    });

    // From here on new requests are answered, while the two held ones are still open. Their
    // answers come only after the player has gone back to his first champion, and must not be
    // written to it.
    mend();
    await convert(hovering(OWN.riotId));
    for (const release of releases) await release();
    expect(companion.getState().player).toEqual(first);
    // Three requests for four hovers: the repeated hover asks nothing, and the return to the first
    // champion asks again.
    expect(requests(BUILDS).map(({ championSlug }) => championSlug)).toEqual([OWN.slug, FREE.slug, OWN.slug]);
  });

  test('that the content lacks takes the place of a known one, and is asked about once the game has named it', async () => {
    const { convert, requests } = await companionBed();
    await convert(clientState());
    const selectedChampion = 99_999;
    // The content has no such id, so there is a champion without a slug. The old champion's slug
    // and builds must go, or they would be shown for the new one.
    const { player } = await convert(hovering(selectedChampion));
    expect(player).toMatchObject({ championId: selectedChampion, championSlug: null, buildOptions: null });

    const allies = [named(OWN_PLAYER, 'MID', { selectedChampion, selectedChampionSlug: 'newcomer' })];
    await convert(clientState({ flowPhase: 'InProgress', allies }));
    // Builds are asked for by slug. The hover had none and therefore caused no request, and the
    // running game's own slug is enough for one, even without content.
    expect(requests(BUILDS)).toEqual([{ championSlug: OWN.slug }, { championSlug: 'newcomer' }]);
  });

  test('is no other one because the running game spells it otherwise', async () => {
    const { companion, convert, requests } = await companionBed();
    await convert(clientState());
    await convert(clientState());
    companion.processInGameBuildImport(IMPORTED);
    // The id -1 finds nothing in the content, and so the champion is looked up by its slug,
    // regardless of upper and lower case. That leads to the same record with the same id, and the
    // champion counts as unchanged.
    const inGame = { selectedChampion: -1, selectedChampionSlug: OWN.slug.toUpperCase() };
    const { player } = await convert(clientState({ allies: [named(OWN_PLAYER, 'MID', inGame)] }));
    expect(player.importedBuild).toEqual(IMPORTED);
    expect(requests(BUILDS)).toHaveLength(1);
  });

  test('builds that failed are asked for again, after a while or by the next change', async () => {
    const { companion, convert, fail, mend, settle, publications } = await companionBed();
    // Two ways out of the failure share one bed: waiting ten seconds, and converting the same
    // select again. The reset at the start of each round keeps the builds of the first from
    // passing for those of the second.
    for (const askAgain of [() => settle(10_000), () => convert(clientState())]) {
      companion.reset();
      fail(BUILDS);
      await convert(clientState());
      await settle(RETRIES_MS);
      // Once the quick retries are used up, the loading mark must be gone, even though there are
      // no builds. Otherwise the page would go on waiting.
      expect(publications.at(-1)!.player).toMatchObject({ buildOptions: null, buildLoading: false });
      mend();
      await askAgain();
      expect(publications.at(-1)!.player.buildOptions).not.toBeNull();
    }
  });

  test('builds come without the content store, whose part follows', async () => {
    const { companion, convert, hold, settle } = await companionBed();
    const release = hold('LcChampionCustomBuilds');
    await convert(clientState());
    await settle(5000);
    const first = () => companion.getState().player.buildOptions?.[0];
    // The builds are shown while the content store still keeps its answer back, and only the part
    // that comes from there is null.
    expect(first()).toMatchObject({ championSlug: OWN.slug, runesPath: null });
    await release();
    await settle(10_000);
    expect(first()!.runesPath).not.toBeNull();
  });

  test('in quick play the builds are loaded in the lobby, and taken from the slot', async () => {
    const { convert, requests } = await companionBed();
    // The first slot has a champion that the content lacks and is expected to be dropped. The
    // second one's MIDDLE is our MID.
    const quickPlayChampionsSlots: LcuState['quickPlayChampionsSlots'] = [
      { championId: 99_999, positionPreference: 'TOP' },
      { championId: OWN.riotId, positionPreference: 'MIDDLE' },
    ];
    const inLobby = clientState(
      { flowPhase: 'Lobby', phase: null, allies: [], quickPlayChampionsSlots },
      'SWIFTPLAY',
    );
    const { quickPlayChampionsSlots: slots } = await convert(inLobby, inLobby);
    expect(slots).toMatchObject([{ championId: OWN.riotId, role: 'MID' }]);
    const { player } = await convert(clientState({ quickPlayChampionsSlots }, 'SWIFTPLAY'));
    expect(player.buildOptions).toEqual(slots?.[0]?.buildOptions);
    expect(player.buildOptions?.[0]?.runesPath).toBeTruthy();
    // Two conversions in the lobby and one in the select make one request, since the select takes
    // over what the slot has loaded.
    expect(requests(BUILDS)).toHaveLength(1);
  });

  test('in quick play the builds that failed in the lobby follow, each of them once', async () => {
    const { convert, fail, mend, settle, requests, companion } = await companionBed();
    const quickPlayChampionsSlots: LcuState['quickPlayChampionsSlots'] = [
      { championId: 99_999, positionPreference: 'TOP' },
      { championId: FREE.riotId, positionPreference: 'TOP' },
      { championId: OWN.riotId, positionPreference: 'MIDDLE' },
    ];
    fail(BUILDS);
    await convert(
      clientState({ flowPhase: 'Lobby', phase: null, allies: [], quickPlayChampionsSlots }, 'SWIFTPLAY'),
    );
    await settle(RETRIES_MS);
    // An empty list, and not slots without builds: a slot appears only when its builds are there.
    expect(companion.getState().quickPlayChampionsSlots).toEqual([]);
    mend();
    await settle(10_000);
    // Both known slots have come by themselves, in the order of the client. The unknown one before
    // them is still left out.
    expect(companion.getState().quickPlayChampionsSlots).toMatchObject([{ role: 'TOP' }, { role: 'MID' }]);
    const asked = requests(BUILDS).length;
    // A load that was repeated after it had succeeded would show up within this hour.
    await settle(HOUR);
    expect(requests(BUILDS)).toHaveLength(asked);
  });
});

describe("the advice for the player's role", () => {
  // The champion is only hovered, so role, champion and region can be varied independently of each
  // other. A region of null stands for the time before the client knows it.
  const looking = (role: Rolename, championId: number, region: Region | null = OWN_PLAYER.region) => {
    const state = clientState({
      allies: [named(OWN_PLAYER, role, { selectedChampion: 0, pickingChampion: championId })],
    });
    return { ...state, observableSummoner: { ...state.observableSummoner!, region } };
  };
  // The six fields that depend on the player's role. They are compared as a group, because all of
  // them must go and come together.
  const adviceOf = ({ player }: LcState) => [
    player.metaPick,
    player.pocketPick,
    player.performancePick,
    player.poorPerformanceBan,
    player.roleBan,
    player.skillToFocus,
  ];

  test('goes with the role, however many champions the player looks at while the new one is on its way', async () => {
    const { convert, companion, hold, requests } = await companionBed();
    const first = adviceOf(await convert(looking('MID', OWN.riotId)));
    const asked = requests(OBSERVED).length;
    const release = hold(OBSERVED);
    // Four champions in the same role. The requests are counted from before this loop, so one that
    // asked because of a champion would appear in the list below.
    for (const { riotId } of CHAMPIONS.slice(0, 4)) await convert(looking('MID', riotId));
    const changed = await convert(looking('SUPPORT', OWN.riotId));
    // All six are emptied at once on the change of role, since the new answer is held back. The
    // general ban in the next line does not depend on the role and stays.
    expect(adviceOf(changed)).toEqual(Array(6).fill(null));
    expect(changed.player.gameBan).not.toBeNull();
    for (const { riotId } of CHAMPIONS.slice(0, 4)) await convert(looking('SUPPORT', riotId));
    await release();
    // Nine conversions since the count was taken, and a single request, which is the one for the
    // new role.
    expect(requests(OBSERVED).slice(asked)).toMatchObject([{ role: 'SUPPORT' }]);
    expect(adviceOf(companion.getState())).not.toContain(null);
    // If the answer for MID had been kept or written late, the advice would be there, but equal to
    // the first.
    expect(adviceOf(companion.getState())).not.toEqual(first);
  });

  test('is never that of a role which was asked about before, and nothing that was asked for is left out', async () => {
    const { convert, companion, hold, requests, publications } = await companionBed();
    const release = hold(OBSERVED);
    // Asked without a region and held back, so the request for MID is still open when the role
    // changes.
    await convert(looking('MID', OWN.riotId, null));
    // One asks for the new role's advice, and the other, once the region is known, for the player's rank.
    await convert(looking('SUPPORT', OWN.riotId, null));
    await convert(looking('SUPPORT', OWN.riotId));
    const before = publications.length;
    await release();
    // The two later conversions have become one request, sent after the first has been answered.
    // It has the new role and the region, and asks for both the summoner's data and the role's.
    expect(requests(OBSERVED)).toMatchObject([
      { role: 'MID' },
      { role: 'SUPPORT', summonerRegion: 'EUW', withSummonerInfo: true, withSummonerRole: true },
    ]);
    const { pocketPick } = companion.getState().player;
    const shown = publications.slice(before).map(({ player }) => player.pocketPick);
    // The answer for MID has come by now, but must not be shown as advice for SUPPORT.
    expect(shown[0]).toBeNull();
    expect(shown.filter((picks) => picks)).toContainEqual(pocketPick);
    // A new session that has never asked about MID serves as the yardstick: its picks for SUPPORT
    // must equal those shown above.
    companion.reset();
    expect((await convert(looking('SUPPORT', OWN.riotId))).player.pocketPick).toEqual(pocketPick);
  });

  test('stays when the same role is chosen again', async () => {
    const { companion, convert } = await companionBed();
    const before = await convert(clientState());
    companion.changeSummonerRole({ riotId: riotIdOf(OWN_PLAYER), oldRole: 'MID', newRole: 'MID' });
    // Called without a state, convert hands in nothing new and returns what the swap has left. Had
    // the same role counted as a change, the advice would have been cleared.
    expect(await convert()).toEqual(before);
  });
});

describe('the other players', () => {
  test('games with a champion never stand beside another, whose own come with the next answer', async () => {
    const { companion, convert, hold, publications } = await companionBed();
    const picking = (championId: number) =>
      clientState({
        allies: [named(OWN_PLAYER, 'MID'), named(FRIEND, 'ADC', { selectedChampion: championId })],
      });
    const habitsOf = ({ alliesTeam }: LcState) => alliesTeam[1]?.summoner?.player?.badges;
    const habits = habitsOf(await convert(picking(0)));
    // Without a champion the player already has badges, and a second conversion of the same state
    // keeps them. Only then can the test tell later that a pick has taken them away.
    expect([habits?.length, habitsOf(await convert(picking(0)))]).toEqual([expect.any(Number), habits]);
    const release = hold(MEMBER);
    const picks = [FRIEND.champion.riotId, FREE.riotId, OTHER_FREE.riotId];
    // Three picks in a row while the figures are on their way, so answers for the first two
    // champions would come too late.
    for (const championId of picks) await convert(picking(championId));
    const before = publications.length;
    await release();
    const shown = publications.slice(before).map(({ alliesTeam }) => alliesTeam[1]!.summoner!.player);
    // On a pick, the figures that belong to a champion are cleared and those of the queues stay,
    // so a publication with the one and without the other is expected.
    expect(shown.some((player) => player?.queuesStats && !player.championStats)).toBe(true);
    // As a set, since the number of publications does not matter. Only no champion at all or the
    // last one may appear; either of the first two picks would be an answer out of date.
    expect(new Set(shown.map((player) => player?.championStats?.championId))).toEqual(
      new Set([undefined, OTHER_FREE.riotId]),
    );
    expect(companion.getState().alliesTeam[1]?.summoner?.player?.badges).not.toBeNull();
  });

  test('two who want the same champion both see its win rate', async () => {
    const { convert } = await companionBed();
    const pick = { selectedChampion: 0, pickingChampion: FREE.riotId };
    // Three members hover over one champion, one of them hidden. The figures belong to the
    // champion, but each member's record must get them, and the hidden one too.
    const allies = [named(OWN_PLAYER, 'MID', pick), named(FRIEND, 'ADC', pick), hidden('TOP', pick)];
    const { alliesTeam } = await convert(clientState({ allies }));
    const rates = alliesTeam.map(({ champion }) => champion?.dynamicData?.riftStats?.winRate);
    expect(rates).toEqual(Array(3).fill(expect.any(Number)));
  });

  test("counter picks are asked for again when an enemy changes champion, at the player's rank", async () => {
    const { convert, requests } = await companionBed();
    await convert(IN_LOBBY);
    const before = await convert(against(FREE.riotId));
    const after = await convert(against(OTHER_FREE.riotId));
    // Counter picks are loaded only when the player's rank is known, so the first request already
    // has it. The enemy is hidden, and therefore no summoner is asked for along with them.
    expect(requests(MEMBER).filter(({ withChampionCounters }) => withChampionCounters)).toMatchObject([
      { championSlug: FREE.slug, withSummoner: false, statsRank: expect.any(String) },
      { championSlug: OTHER_FREE.slug },
    ]);
    const [old, now] = [before, after].map(
      ({ enemiesTeam }) => enemiesTeam[0]?.champion?.dynamicData?.counterPicks,
    );
    expect(now?.length).toBeGreaterThan(0);
    // The second enemy has the same place as the first and so the same record. Equal lists would
    // mean that the old champion's picks had stayed on it.
    expect(now).not.toEqual(old);
  });

  test("Clash's enemies keep their counter picks from update to update", async () => {
    const { convert, requests } = await companionBed();
    // The first enemy has no champion yet and has nothing to load. Only the second one can have
    // counter picks.
    const enemies = [hidden('TOP'), hidden('MID', { selectedChampion: FREE.riotId })];
    const update = () => convert(clientState({ enemies }, 'CLASH'));
    await update();
    const before = requests(MEMBER).length;
    const { enemiesTeam } = await update();
    expect(enemiesTeam[1]?.champion?.dynamicData?.counterPicks?.length).toBeGreaterThan(0);
    // If a record were lost between two updates, its counter picks would be missing and asked for
    // again. An unchanged count means that they were still there.
    expect(requests(MEMBER)).toHaveLength(before);
  });

  test('a matchup that is asked for several times arrives once', async () => {
    const { companion, convert, hold, requests } = await companionBed();
    await convert(IN_LOBBY);
    const release = hold(MATCHUP);
    // All three are converted while the first request is still open, so the later ones must not
    // ask again, nor add the same matchup to the list a second time.
    await convert(against(FREE.riotId), against(FREE.riotId), against(FREE.riotId));
    await release();
    expect(companion.getState().player.playingAgainst).toHaveLength(1);
    expect(requests(MATCHUP)).toHaveLength(1);
  });

  test('a role swap moves both players, reloads them, and lasts until the reset', async () => {
    const { companion, convert, requests } = await companionBed();
    const select = clientState({ allies: [named(OWN_PLAYER, 'MID'), named(FRIEND, 'ADC')] }, 'NORMAL_BLIND');
    const rolesAfter = async (...states: LcuState[]) =>
      (await convert(...states)).alliesTeam.map(({ summoner }) => summoner?.role);
    const swap = { riotId: riotIdOf(OWN_PLAYER), oldRole: 'MID', newRole: 'ADC' } as const;
    // Comes before any team is known, so there is nobody to whom it could apply. It must not be
    // remembered for the select that follows either.
    companion.changeSummonerRole(swap);
    await convert(select);
    companion.changeSummonerRole({ ...swap, newRole: 'TOP' });
    companion.changeSummonerRole({ ...swap, riotId: 'Nobody#EUW' });
    // None of the three swaps counts: the first came too early, the second wants TOP, which no
    // ally has, and the third names nobody in the team.
    expect(await rolesAfter()).toEqual(['MID', 'ADC']);

    companion.processState({ ...select, matchId: 9 });
    // Called while the state with match 9 is still waiting in the queue. The repeated conversion
    // looks up the last state at its own turn; had it taken the one known at the time of the call,
    // the match id would be lost again.
    companion.changeSummonerRole(swap);
    expect(await convert()).toMatchObject({ matchId: 9, player: { role: 'ADC', championSlug: OWN.slug } });
    // The friend has been moved without being named in the swap, and his figures are loaded for
    // the role that he has now.
    expect(requests(MEMBER)).toContainEqual(
      expect.objectContaining({ gameName: FRIEND.gameName, role: 'MID' }),
    );
    expect(await rolesAfter(select)).toEqual(['ADC', 'MID']);
    // The same select brings the client's own roles once a lobby lies between, because the choices
    // belong to the session.
    expect(await rolesAfter(IN_LOBBY, select)).toEqual(['MID', 'ADC']);
  });

  test('whoever holds a wanted role gets the freed one, named or not, and keeps it when the game names him', async () => {
    const { companion, convert } = await companionBed();
    const teammates = [PLAYERS[0]!, PLAYERS[1]!, FRIEND, PLAYERS[4]!];
    const roles = ['TOP', 'JUNGLE', 'ADC', 'SUPPORT'] as const;
    const own = named(OWN_PLAYER, 'MID');
    const select = clientState({ allies: [own, ...roles.map((role) => hidden(role))] });
    // The running game names everybody and puts the user last, so a choice that was tied to the
    // list's order would now hit the wrong players.
    const inGame = {
      ...clientState({ flowPhase: 'InProgress' }),
      allies: [...teammates.map((player, index) => named(player, roles[index]!)), own],
    };
    const rolesAfter = async (...states: LcuState[]) =>
      (await convert(...states)).alliesTeam.map(({ summoner }) => summoner?.role);
    // The old role is given as MID each time, although the user has another one after the first
    // swap. What the partner gets is the role the user really gives up.
    const take = (newRole: (typeof roles)[number] | 'MID') =>
      companion.changeSummonerRole({ riotId: riotIdOf(OWN_PLAYER), oldRole: 'MID', newRole });

    await convert(select);
    take('ADC');
    // The fourth in the list had ADC and gets MID. The others keep what the client says.
    expect(await rolesAfter()).toEqual(['ADC', 'TOP', 'JUNGLE', 'MID', 'SUPPORT']);
    take('TOP');
    // The user gives up ADC this time, so whoever had TOP now gets ADC, while the earlier partner
    // keeps MID.
    const settled = ['TOP', 'ADC', 'JUNGLE', 'MID', 'SUPPORT'];
    expect(await rolesAfter()).toEqual(settled);
    expect(await rolesAfter(select)).toEqual(settled);
    // The same roles in the new order: the teammate from TOP has ADC, the friend from ADC has MID,
    // and the user, now last, has TOP.
    expect(await rolesAfter(inGame)).toEqual(['ADC', 'JUNGLE', 'MID', 'SUPPORT', 'TOP']);
    take('MID');
    // MID is held by the friend since the first swap, so it is he who gets the user's TOP, and not
    // the teammate who had it in the beginning.
    expect(await rolesAfter()).toEqual(['ADC', 'JUNGLE', 'TOP', 'SUPPORT', 'MID']);
  });

  // The numbers are totals for the friend after two conversions. Updated figures are worth a
  // second load. After an error the profile is not marked as updated, so the next change may ask
  // for another refresh.
  test.for([
    { outcome: 'Updated', status: 0, loads: 2, refreshes: 1 },
    { outcome: 'NoChanges', status: 1, loads: 1, refreshes: 1 },
    { outcome: 'Error', status: 2, loads: 1, refreshes: 2 },
  ] as const)('a profile refresh that ends with $outcome', async ({ status, loads, refreshes }) => {
    const { convert, refresh, requests } = await companionBed();
    await convert(IN_LOBBY);
    refresh.status = async () => status;
    // The picking flag is turned on between the conversions, so that the second one reports a
    // change of the member. It is no reason by itself to load his figures again.
    for (const picking of [false, true])
      await convert(
        clientState({
          allies: [named(FRIEND, 'ADC', { picking }), hidden('TOP', { selectedChampion: FREE.riotId })],
        }),
      );
    expect(requests(MEMBER).filter(({ gameName }) => gameName === FRIEND.gameName)).toHaveLength(loads);
    expect(requests('LolRefreshProfilesMutation')).toHaveLength(refreshes);
  });

  test("a refresh of the user's own profile brings the page new figures", async () => {
    const { companion, convert, requests, settle } = await companionBed();
    await convert(clientState());
    await convert(clientState());
    const before = requests(OBSERVED).length;
    companion.onSummonerProfileUpdate({ riotId: riotIdOf(OWN_PLAYER), region: 'EUW', status: 0 });
    await settle();
    // Both parts are asked for in one request, though nothing in the client's state has changed.
    expect(requests(OBSERVED).slice(before)).toMatchObject([
      { withSummonerInfo: true, withSummonerRole: true },
    ]);
  });

  test("a card that comes to ARAM's bench by itself has its figures", async () => {
    const { convert } = await companionBed();
    const withBench = (...benchChampions: number[]) =>
      clientState({ allies: [named(OWN_PLAYER, 'UNKNOWN')], benchChampions }, 'ARAM');
    await convert(withBench());
    // The player stays the same between the two states, so the new card alone has to cause the
    // load.
    const { benchChampions } = await convert(withBench(FREE.riotId));
    expect(benchChampions).toMatchObject([{ aramStats: { winRate: expect.any(Number) } }]);
  });

  test("an enemy's counter picks and win rate stay when another is picked and the guessed roles move", async () => {
    const { companion, convert, hold } = await companionBed();
    // The first is played in two lanes, and the second only in the better one.
    const [first, second] = [CHAMPIONS[2]!, CHAMPIONS[7]!];
    const picked = (...picks: number[]) =>
      clientState({
        enemies: (['TOP', 'JUNGLE', 'MID', 'ADC', 'SUPPORT'] as const).map((place, index) =>
          hidden(place, { isRoleOfPlace, selectedChampion: picks[index] ?? 0 }),
        ),
      });
    const enemy = () => companion.getState().enemiesTeam[0]!;
    await convert(IN_LOBBY, picked(first.riotId));
    // These are parts of a copy, so later conversions cannot change what they are compared with.
    const { summoner, champion } = enemy();
    expect(champion?.dynamicData?.counterPicks?.length).toBeGreaterThan(0);
    const release = hold(MEMBER);
    // The second pick takes the lane that was guessed for the first, whose role moves and with it
    // the record. The figures are collected from the whole team before the records are matched
    // again, and so they follow the champion.
    await convert(picked(first.riotId, second.riotId));
    expect(enemy().summoner?.role).not.toBe(summoner?.role);
    // Compared while the answers are held back: the figures must have been carried over, and
    // cannot have been loaded again.
    expect(enemy().champion).toEqual(champion);
    await release();
    expect(enemy().champion).toEqual(champion);
  });

  test('in ARAM the figures go with a champion between the bench and a newcomer', async () => {
    const { convert, requests } = await companionBed();
    const aram = (fields: Partial<LcuState>) => clientState(fields, 'ARAM');
    const own = named(OWN_PLAYER, 'UNKNOWN');
    const { benchChampions } = await convert(aram({ allies: [own], benchChampions: [FREE.riotId] }));
    const newcomer = named(FRIEND, 'UNKNOWN', { selectedChampion: FREE.riotId });
    const { alliesTeam, player } = await convert(aram({ allies: [own, newcomer], benchChampions: [] }));
    expect(benchChampions?.[0]?.aramStats?.winRate).toBeGreaterThan(0);
    // The numbers seen on the bench are now on the teammate who has taken the champion from there.
    expect(alliesTeam[1]?.champion?.dynamicData?.aramStats).toEqual(benchChampions?.[0]?.aramStats);
    expect(requests('LolLcAramTeamSummonerDynamicData')).toHaveLength(2);
    expect(player).toMatchObject({ gamePlan: null, queueRank: null, defaultBuilds: [{ queue: 'ARAM' }] });
  });
});

describe('failed loads', () => {
  test('what an outage withheld comes by itself, and nothing more is asked for once the match is over', async () => {
    const { companion, convert, fail, mend, requests, settle, clock } = await companionBed();
    const select = against(FREE.riotId, { allies: [named(OWN_PLAYER, 'MID'), named(FRIEND, 'ADC')] });
    const operations = [GUIDE, MATCHUP, MEMBER, OBSERVED, 'LolLcMatchupInsights'];
    const counts = () => operations.map((operation) => requests(operation).length);
    const beginOutage = async () => {
      operations.forEach(fail);
      await convert(IN_LOBBY, select);
      // Waits until the quick retries are over, so that the counts taken afterwards stand still.
      await settle(RETRIES_MS);
    };
    await beginOutage();
    const before = counts();
    companion.processState({ ...select, matchId: 5 });
    // Runs the waiting job without letting time pass, so no delayed repeat can be mistaken for a
    // request of this conversion.
    await clock.advance(0);
    const { player, matchupInsights, matchId } = companion.getState();
    const { queueRank, championCombos, playingAgainst } = player;
    // The new match id shows that the state was converted during the outage. The four values are
    // still missing, and the next check makes sure that converting has not asked for them again.
    expect([matchId, queueRank, championCombos, playingAgainst, matchupInsights]).toEqual([
      5,
      ...Array<null>(4).fill(null),
    ]);
    expect(counts()).toEqual(before);
    mend();
    await settle(60_000);
    const afterwards = companion.getState();
    companion.reset();
    // The yardstick is a match without an outage. Equality means that nothing was lost for good,
    // and that nothing is left over from the failed loads.
    expect(afterwards).toEqual(await convert(IN_LOBBY, { ...select, matchId: 5 }));

    await beginOutage();
    companion.reset();
    const atTheEnd = counts();
    // Ten minutes are longer than the repeats needed above, so one that had survived the reset
    // would be counted.
    await clock.advance(600_000);
    expect(counts()).toEqual(atTheEnd);
  });

  describe('what an answer lacks, since a service behind the backend has stumbled,', () => {
    const FIELDS = ['player', 'midBuildOptions', 'championBuilds', 'matchups', 'gamePlan', 'allies'];

    // Each row names a queue, the fields that fail within its answers, and a value from the same
    // queue that does not depend on them. That value has to be there after the first conversion
    // already.
    test.each<[GameQueueType, string[], (state: LcState) => unknown]>([
      ['RANKED_SOLO', FIELDS, ({ alliesTeam }) => alliesTeam[0]?.champion?.dynamicData?.riftStats?.winRate],
      [
        'ARAM',
        ['keepRateHistory', 'aramBuildOption'],
        ({ alliesTeam }) => alliesTeam[0]?.champion?.dynamicData?.aramStats?.winRate,
      ],
      [
        'ARENA',
        ['arenaChampionsList', 'firstPlaceRate', 'arenaBuildOptions'],
        ({ arenaTopSynergies }) => arenaTopSynergies?.[0]?.stats?.winRate,
      ],
    ])('follows by itself in %s, and the rest is shown at once', async (queue, fields, restOf) => {
      const { companion, convert, backends, settle } = await companionBed();
      const allies = [named(OWN_PLAYER, 'MID'), named(FRIEND, 'ADC')];
      const select = clientState({ allies, enemies: against(FREE.riotId).enemies }, queue);
      for (const field of fields) backends.failingFields.add(field);
      expect(restOf(await convert(IN_LOBBY, select))).toEqual(expect.any(Number));
      backends.failingFields.clear();
      await settle(60_000);
      const late = companion.getState();
      companion.reset();
      // A complete second run after a reset gives the state that the repaired one must equal, with
      // no field left empty.
      expect(late).toEqual(await convert(IN_LOBBY, select));
    });

    // Without a code, a failed field counts as a passing trouble: one question and three repeats
    // make four. With NOT_FOUND there is nothing to wait for, and it stays at one.
    test.each([
      [undefined, 4, FIELDS],
      ['NOT_FOUND', 1, FIELDS],
      ['NOT_FOUND', 1, ['lol', 'championBuilds', 'matchups', 'gamePlan']],
    ])('is asked for with the code %s: %i times in all, of %j', async (code, times, fields) => {
      const { convert, backends, settle, requests } = await companionBed();
      for (const field of fields) backends.failingFields.add(field);
      backends.errorCode = code;
      await convert(against(FREE.riotId));
      await settle(HOUR);
      for (const operation of [OBSERVED, MEMBER, BUILDS, GUIDE, MATCHUP, 'LolLcMatchupInsights']) {
        // An operation may rightly be sent with different variables, so only equal questions are
        // counted together. Five requests, four of them alike, give the counts 4 and 1, and the
        // highest is compared.
        const questions = Map.groupBy(requests(operation), (variables) => JSON.stringify(variables));
        const counts = [...questions.values()].map((same) => same.length);
        // The operation's name stands on both sides only to show, when the check fails, which one
        // it was.
        expect([operation, Math.max(...counts)]).toEqual([operation, times]);
      }
    });
  });

  test('win rates that come after a champion trade are those of the new champion', async () => {
    const { companion, convert, hold, requests } = await companionBed();
    const release = hold('LolLcMatchupInsights');
    const withChampion = (selectedChampion: number) =>
      clientState({ allies: [named(OWN_PLAYER, 'MID', { selectedChampion })] });
    await convert(IN_LOBBY, withChampion(FREE.riotId));
    // The first champion's win rates are still on their way when the champion changes.
    await convert(withChampion(OTHER_FREE.riotId));
    expect(companion.getState().matchupInsights).toBeNull();
    await release();
    expect(requests('LolLcMatchupInsights').at(-1)).toMatchObject({ slug: OTHER_FREE.slug });
    expect(companion.getState().matchupInsights).not.toBeNull();
  });

  test('the next match asks for the guides of its patch, and has the last ones without an answer', async () => {
    const { companion, convert, fail, mend, requests, settle } = await companionBed();
    const select = against(FREE.riotId);
    const guidesOf = ({ player }: LcState) => [player.championCombos, player.playingAgainst];
    const first = guidesOf(await convert(IN_LOBBY, select));
    expect(first).not.toContain(null);
    const counts = () => [GUIDE, MATCHUP].map((operation) => requests(operation).length);
    // What one complete match asks for. The defaults satisfy the type checker, since counts
    // returns two numbers.
    const [guides = 0, matchups = 0] = counts();

    companion.reset();
    [GUIDE, MATCHUP].forEach(fail);
    await convert(IN_LOBBY, select);
    await settle(RETRIES_MS);
    // Both guides fail in this match, and those of the match before are shown in their place.
    expect(guidesOf(companion.getState())).toEqual(first);

    companion.reset();
    mend();
    const before = counts();
    expect(guidesOf(await convert(IN_LOBBY, select))).toEqual(first);
    // The third match asks as often as the first did, although guides from before were at hand:
    // they stand in for a missing answer and do not replace the question.
    expect(counts()).toEqual(before.map((count, i) => count + [guides, matchups][i]!));
  });

  test('without content the running game names the champions, whose figures come along with the content', async () => {
    const { convert, fail, mend, requests, settle, bus, clock } = await companionBed();
    fail('LcStaticData');
    fail(MEMBER);
    const { riotId: selectedChampion, slug: selectedChampionSlug, name: selectedChampionName } = OWN;
    const allies = [
      named(OWN_PLAYER, 'MID', { selectedChampion, selectedChampionSlug, selectedChampionName }),
    ];
    // The content never arrives, so the champion's record is made of the id, slug and name that
    // the running game gives. The guides are asked for by slug and come as well.
    const { alliesTeam, player } = await convert(clientState({ flowPhase: 'InProgress', allies }));
    expect(alliesTeam).toMatchObject([{ champion: { slug: OWN.slug, staticData: { name: OWN.name } } }]);
    expect(player).toMatchObject({ championSlug: OWN.slug, championCombos: expect.any(Array) });
    await settle(RETRIES_MS);
    mend();
    const before = requests(MEMBER).length;
    // A content object that the service has not seen yet. It causes another conversion and a
    // repeat of the failed loads.
    bus.dispatchEvent(LolEventBusKeys.LOL_STATIC_DATA, sparse({}));
    await clock.advance(0);
    // No time has passed since the event, so this one request comes from it and not from a timer.
    expect(requests(MEMBER)).toHaveLength(before + 1);
    await settle();
  });

  test("Arena's lists are loaded after a connection could not be had, and the partner's with each champion", async () => {
    const { convert, fail, mend, requests } = await companionBed();
    const arena = (championId: number) =>
      clientState(
        {
          allies: [named(OWN_PLAYER, 'UNKNOWN'), named(FRIEND, 'UNKNOWN', { selectedChampion: championId })],
        },
        'ARENA',
      );
    // The connection fails before a query can be sent, which is why the list's operation is
    // counted only once below.
    fail('lol-gql-dynamic-data-Connection');
    expect((await convert(arena(0))).arenaChampionsList).toBeNull();
    mend();
    await convert(arena(FREE.riotId), arena(FREE.riotId));
    const state = await convert(arena(OTHER_FREE.riotId));
    expect([state.arenaChampionsList?.length, state.arenaTopSynergies?.length]).toEqual([5, 3]);
    expect(requests('LolLcArenaChampionsListQuery')).toHaveLength(1);
    // One request for each champion of the partner: the repeated state with the first champion
    // adds none.
    expect(requests('LcArenaChampionSynergies')).toEqual([
      { championSlug: FREE.slug },
      { championSlug: OTHER_FREE.slug },
    ]);
    expect(requests(GUIDE)).toEqual([]);
  });

  test('a profile refresh runs once at a time, and can be repeated after it has failed', async () => {
    const { profiles, refresh, requests, fail, settle } = await companionBed();
    const subscribe = (riotId = riotIdOf(FRIEND)) => profiles.subscribeOnceForRefreshProfile(riotId, 'EUW');
    refresh.status = () => Promise.reject(new Error('firestore - response timeout'));
    // Two calls for the same player at the same time, and one for an id without a tag. Only one
    // player must reach the mutation, since the second call joins the first and the third cannot
    // be parsed.
    await Promise.all([subscribe(), subscribe(), subscribe('no tag')]);
    expect(requests('LolRefreshProfilesMutation')).toEqual([
      {
        input: {
          source: 'PREGAME',
          inputs: [{ gameName: FRIEND.gameName, tagLine: FRIEND.tagLine, region: 'EUW' }],
        },
      },
    ]);
    fail('LolRefreshProfilesMutation');
    // The first attempt has failed, and this call must not be taken for a repetition of one still
    // running.
    await subscribe();
    await settle();
    // The three messages are expected in this order, and the flag s lets the pattern reach over
    // line breaks. The last one shows that the second attempt got as far as the mutation.
    expect(loggedText()).toMatch(/Error parsing riotId: no tag.*subscription problem .*empty response/s);
  });
});
