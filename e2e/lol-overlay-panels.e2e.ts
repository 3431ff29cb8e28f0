import { formatThousand } from '@corvantile/corv-shared/common/format/number';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { ItemId, itemById } from '@corvantile/stand-ins/lol/data-set/items';
import { PLAYERS } from '@corvantile/stand-ins/lol/data-set/players';
import { Chronicle } from '@corvantile/stand-ins/lol/running-game/chronicle';
import { expect, test } from 'vitest';
import { LcSummonerDynamicDataQueryTimeout } from '../src/lol/api/lc-api-requests-config';
import { beginStory } from './harness/begin-story';
import { inWidget, KEY, LolOverlay } from './harness/lol-overlay';
import { OVERLAY_STORY } from './harness/overlay-player';

const { GAME_OVERVIEW, MATCHUP_INFO, PLAYER_OVERVIEW } = WidgetName;
const PANELS = [GAME_OVERVIEW, MATCHUP_INFO, PLAYER_OVERVIEW];
const TOOLTIP = '[role=tooltip]';
const LONGEST_NAME = 'Corsa, Admiral of the Seven Drowned Fleets';

const begin = async () => LolOverlay.start(await beginStory(OVERLAY_STORY));

/**
 * The anchor is a selector with an optional text, spread into the hover. Texts of all open
 * tooltips are joined and polled, as a tooltip may come a moment after the pointer.
 */
async function expectTooltip(lol: LolOverlay, anchor: [selector: string, text?: string], shown: string) {
  await lol.hover(...anchor);
  await expect.poll(async () => (await lol.player.textsOf(TOOLTIP)).join()).toContain(shown);
}

/** The rows of the lane table, as the game's own records give them. */
function laneRowsOf({ story }: LolOverlay): string[] {
  const match = story.standIns.lol.match.current;
  const chronicle = new Chronicle(match);
  const [allies = [], enemies = []] = [0, 1].map((side) =>
    match.participants
      .filter(({ team }) => team === side)
      .map((participant) => {
        const { level } = chronicle.standingOf(participant, match.time);
        const worth = chronicle.shownWorthOf(participant, match.time);
        // The exact worth travels along with the text, because the lead has to be worked out from
        // unrounded gold.
        return { text: `${level} ${participant.account.gameName} ${formatThousand(worth)}`, worth };
      }),
  );
  // Allies and enemies are paired by their position in the team, so both lists must have the same
  // length and lane order.
  return allies.map((ally, lane) => {
    const enemy = enemies[lane]!;
    // The side ahead alone gets a figure. At 4300 against 3500 gold the ally's half ends in the
    // formatted 800 with a plus and the enemy's half gets nothing; at equal gold neither does.
    const lead = (gold: number) => (gold > 0 ? ` +${formatThousand(gold)}` : '');
    return `${ally.text}${lead(ally.worth - enemy.worth)} ${enemy.text}${lead(enemy.worth - ally.worth)}`;
  });
}

/**
 * The expected rows are worked out once, when this is called, and just the page is polled. Move
 * the match on before the call, not while it waits.
 */
const expectLaneRows = (lol: LolOverlay) =>
  expect.poll(() => lol.player.textsOf(inWidget(GAME_OVERVIEW, '[role=row]'))).toEqual(laneRowsOf(lol));

/** How often the panels' documents change while the game goes on to that second. */
async function changesUntil(lol: LolOverlay, time: number): Promise<number> {
  // The count starts at zero in each call, but the observer is made once and kept. Observing a
  // panel again with the same observer replaces the earlier registration, so a change isn't
  // counted twice, and panels that have appeared since are taken in.
  await lol.page.evaluate(`{
    globalThis.changes = 0;
    globalThis.watcher ??= new MutationObserver((records) => (globalThis.changes += records.length));
    for (const panel of document.querySelectorAll(${JSON.stringify(PANELS.map((name) => inWidget(name)).join())}))
      watcher.observe(panel, { subtree: true, childList: true, attributes: true, characterData: true });
  }`);
  await lol.advanceTo(time);
  await lol.games.catchUp();
  // Read after the game has caught up, since a count taken right after the jump could miss late
  // changes.
  return lol.page.evaluate('globalThis.changes');
}

test('the player overview and the game overview show both teams, and no name in streamer mode', async () => {
  const lol = await begin();
  const cards = () => lol.player.textsOf(inWidget(PLAYER_OVERVIEW, '[role=cell]'));
  const tag = (name: string): [string, string] => [inWidget(PLAYER_OVERVIEW, 'li'), name];
  // The cards come in pairs, so the third row holds the fifth and sixth of the list below. The
  // fifth is Night Owl, the player's own, which reads "You" in streamer mode.
  const ownCard = (selector: string) => inWidget(PLAYER_OVERVIEW, `[role=row]:nth-child(3) ${selector}`);
  await lol.open('players');
  await lol.untilShown(PLAYER_OVERVIEW);
  // The cards alternate between the teams, lane by lane from top to support. One is spelled out in
  // full; the others pin down a name, mostly with its rank, and the tags that make them special,
  // such as a name of sixteen wide letters or a player without playstyles.
  await expect
    .poll(cards)
    .toEqual([
      expect.stringMatching(/^Oakenshin ∙ G1 Top stats .+ Champ stats 76 ∙ 53.9% Good farmer$/),
      expect.stringMatching(/^W{16} ∙ G3 .+ Gorrum main Few wards$/),
      expect.stringMatching(/^Wolf o' Wick ∙ P4 Jungle stats /),
      expect.stringMatching(/^Hush ∙ MS /),
      'Night Owl ∙ G2 Mid stats 211 ∙ 52.1% ∙ 3.8 KDA Champ stats 100 ∙ 58.0% Good farmer Hot streak Few wards',
      expect.stringMatching(/^Cinder Élan ∙ E4 /),
      expect.stringMatching(/^Пустельга ∙ S1 ADC Stats /),
      expect.stringMatching(/^Deckhand ∙ G4 .+ Champ stats First time Back again$/),
      expect.stringMatching(/^Newt Support stats .+ Unable to define playstyles\.{3}$/),
      expect.stringMatching(/^Low Tide ∙ B2 /),
    ]);
  await expect
    .poll(() => lol.textOf(PLAYER_OVERVIEW))
    .toContain('Your Team 44% AP 56% AD 41% AP 59% AD Enemy Team');
  await lol.shootAllViews('players', () =>
    expectTooltip(
      lol,
      tag('Hot streak'),
      'Night Owl#EUW has won the last four games, and 64.0% of all as Mid.',
    ),
  );
  // The game's abilities stay free below the panel.
  const ability = { x: 960, y: 970 };
  await lol.moveMouse(ability);
  expect(await lol.games.click(ability)).toMatchObject({ reachedGame: true });
  await expectTooltip(lol, [ownCard('h3')], 'Night Owl#EUW');
  await expectTooltip(lol, [ownCard('img[alt=Sidestep]')], 'Jump a short way toward the cursor.');
  await lol.hover(ownCard('img[src*="/perks/"]'));
  // This tooltip is recognised by the picture inside it, not by a text.
  await expect.poll(() => lol.boxOf(`${TOOLTIP} img[src*="/perks/"]`)).not.toBeNull();
  await lol.shoot('players-rune');

  await lol.open('overview');
  // 1408 + 512 = 1920, so the panel fills the right edge from top to bottom.
  expect(await lol.untilShown(GAME_OVERVIEW)).toEqual({ x: 1408, y: 0, width: 512, height: 1080 });
  await expectLaneRows(lol);
  expect(await lol.textOf(GAME_OVERVIEW)).toContain('16.8 K 17.3 K');
  expect((await lol.player.textsOf(inWidget(GAME_OVERVIEW, '[role=listitem]')))[0]).toBe('11 4.3 K');
  await lol.shootAllViews('overview', () =>
    expectTooltip(lol, [inWidget(GAME_OVERVIEW, '[role=meter]')], 'Full items collected'),
  );

  // A second in which nobody buys anything changes nothing, and neither do five minutes behind closed panels.
  const { time } = lol.story.standIns.lol.match.current;
  expect(await changesUntil(lol, time + 1)).toBe(0);
  await lol.releaseTab();
  await lol.untilHidden(GAME_OVERVIEW);
  // Counted from the same starting second, so the match moves on by 299 more.
  expect(await changesUntil(lol, time + 300)).toBe(0);
  await lol.holdTab(KEY.W);
  // Nothing changed behind the closed panel, yet once it opens again its rows must fit the new
  // time: the work is put off, not lost.
  await expectLaneRows(lol);

  await lol.games.pressKeys(KEY.Q);
  await lol.story.standIns.lol.provider.setStreamerMode({ hide_my_name: true });
  // The champion stands in for the player's name, which is why the sentence names Gorrum twice.
  await expectTooltip(lol, tag('Gorrum main'), 'Gorrum plays little else than Gorrum.');
  // Waits for the new name to arrive, because the markup below is read just once.
  await expect.poll(async () => (await cards())[4]).toMatch(/^You ∙ G2 /);
  expect(await lol.textOf(GAME_OVERVIEW)).toMatch(new RegExp(`You .+ Ignatha .+ ${LONGEST_NAME}`));
  // The whole markup is searched, so names in labels or other attributes count as well. Comparing
  // the names found with an empty list makes a failure say which ones are left.
  const markup = await lol.page.evaluate<string>('document.body.innerHTML');
  expect(PLAYERS.map(({ gameName }) => gameName).filter((name) => markup.includes(name))).toEqual([]);
  await lol.shootAllViews('players-streamer', async () => {
    // The distance from the player overview's right edge to the game overview. With the latter at
    // 1408, the former has to end at about 1400.
    const gap = async () => {
      const [players, side] = [await lol.untilShown(PLAYER_OVERVIEW), await lol.untilShown(GAME_OVERVIEW)];
      return side.x - players.x - players.width;
    };
    await expect.poll(gap).toBeCloseTo(8, 0);
  });
});

test('the matchup info starts at the lane opponent, and follows what the player chooses', async () => {
  const lol = await begin();
  const within = (selector: string) => inWidget(MATCHUP_INFO, selector);
  const showsText = (text: string) => expect.poll(() => lol.textOf(MATCHUP_INFO)).toContain(text);
  await lol.open('matchup');
  await showsText('Ignatha Power Spikes Early Mid Late Damage Distribution 92% AP 8% AD');
  await showsText('Meteor R Cooldown: 120 / 100 / 80 seconds Cost: 80 / 85 / 90 mana Range: 350');
  await showsText('COMBOS E Q AA Previous ∙ Next 1 / 2 Combos');
  await showsText('lifts your chances in this lane to 54.0%');
  await lol.shootAllViews('matchup', async () => {
    await expectTooltip(lol, [within('img[alt=Fireball]')], 'Cooldown: 11 / 10 / 9 / 8 / 7 seconds');
    // A time above zero shows that the video is playing, not merely present.
    await expect
      .poll(() => lol.page.evaluate(`document.querySelector('video').currentTime`))
      .toBeGreaterThan(0);
  });

  // The video ends with its panel, though the pointer stays where it is.
  await lol.releaseTab();
  await expect.poll(() => lol.page.evaluate(`document.querySelectorAll('video').length`)).toBe(0);
  await lol.holdTab(KEY.E);

  await lol.click(within('button'), 'Next');
  await showsText('E F Q EAA W R I Previous ∙ Next 2 / 2 Combos');
  await expectTooltip(lol, [within('img[alt="Summoner Dot"]')], 'Set an enemy alight');
  await expectTooltip(lol, [within('img[alt=Zhonyas]')], itemById(ItemId.HOURGLASS).name);
  await lol.shoot('matchup-item');

  expect(await lol.click(within(`[aria-label="${LONGEST_NAME}"]`))).toMatchObject({ reachedGame: false });
  // Another opponent starts again at the first combo, although the second was open before.
  await showsText(`1 / 2 Combos PLAYING AGAINST ${LONGEST_NAME} Stand behind your minions`);
  // The button bears the current opponent's name and opens the list of the others.
  await lol.click(within('button'), LONGEST_NAME);
  await lol.hover(within('[role=option]'), 'Murk');
  await lol.shoot('matchup-choice');
  await lol.click(within('[role=option]'), 'Murk');
  await showsText('PLAYING AGAINST Murk');

  await lol.click(within('[aria-label=Ysolde]'));
  await lol.click(within('label'));
  await showsText('Stardust P Stardust grows stronger with every fight.');
  // Looking up Ysolde's abilities must leave the chosen opponent as it was.
  expect(await lol.textOf(MATCHUP_INFO)).toContain('PLAYING AGAINST Murk');
  await lol.shoot('matchup-descriptions');

  // On a small screen the wheel brings the advice into view, and doesn't zoom the game.
  await lol.showOn('720p');
  const point = await lol.hover(within('h3'));
  expect(await lol.games.mouse({ type: 'wheel', ...point, deltaY: 1000 })).toMatchObject({
    reachedGame: false,
  });
  // 700 lies within the 720 pixels of the screen. Without a box the value is undefined, which
  // fails the comparison and lets the poll try again.
  await expect.poll(async () => (await lol.boxOf(within('div'), 'From level 6'))?.y).toBeLessThan(700);
  await lol.shoot('matchup-scrolled');
});

test('the panels make do without figures and without lanes', async () => {
  const lol = await begin();
  const { lolBackends } = lol.story.standIns;
  // Two players without figures of their own, set before the panel opens and asks for them.
  lolBackends.dataSet = { ...lolBackends.dataSet, unknownPlayers: ['Oakenshin', 'Low Tide'] };
  // With the query's timeout held, the request can't give up while its answer is kept back, and
  // the waiting text stays for the shot.
  await lol.story.holdTimers(LcSummonerDynamicDataQueryTimeout);
  const release = lol.story.standIns.backends.hold('LolLcTeamSummonerDynamicData');
  await lol.open('players');
  await expect.poll(() => lol.textOf(PLAYER_OVERVIEW)).toContain('Defining playstyles...');
  await lol.shoot('players-waiting');
  release();
  // The two unknown players get their champion's statistics in place of their own, while the tags
  // of the known ones between them remain.
  await expect
    .poll(() => lol.textOf(PLAYER_OVERVIEW))
    .toMatch(
      /Oakenshin Tier A Win rate .+ Brannoch statistics for Gold tier .+ Hot streak .+ Murk statistics/,
    );
  await lol.shootAllViews('players-unknown');
  await lol.releaseTab();

  await lol.beginMatch('aram');
  await lol.advanceTo(400);
  await lol.holdTab(KEY.W);
  await expectLaneRows(lol);
  // Without lanes all five rows bear the same label, Mid.
  expect(await lol.player.textsOf(inWidget(GAME_OVERVIEW, '[role=row] > [aria-label=Mid]'))).toHaveLength(5);
  await lol.shootAllViews('overview-aram');

  // Mayhem has the matchup info alone, and as all share a lane, the first enemy is the opponent.
  await lol.open('mayhem');
  await lol.holdTab(KEY.E, KEY.Q);
  await expect.poll(() => lol.textOf(MATCHUP_INFO)).toContain('Gorrum Power Spikes');
  await lol.shoot('matchup-mayhem');
  // Q was pressed along with E. The matchup info is already on show by now, so an empty text here
  // means that Q brought up no player overview.
  expect(await lol.textOf(PLAYER_OVERVIEW)).toBe('');
});
