/*
 * Draws whole cards in the overlay fixture and compares the text a viewer would read. One base
 * player is varied per case to cover the fallbacks for missing figures, names and tags. The later
 * tests follow the name into the tag, its hover card and the analytics, and check that streamer
 * mode keeps it out of the page.
 */
import type { SummonerMatchInfo } from '@corvantile/game-lol/rules/match/summoner-match-info';
import { LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { SummonerInfoLoadingStatus as Status } from '@corvantile/game-lol/types/web-pages';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { SummonerMatchCard } from './summoner-match-card';

/**
 * HTML, Markdown and a placeholder in one name: a step that interpreted any of them would change
 * the text compared below.
 */
const NAME = '<i>*Al*</i> {{.Role}}';

const player = {
  summoner: { gameName: NAME, tagLine: 'EUW', riotId: `${NAME}#EUW`, region: 'EUW' },
  rolename: 'TOP',
  champion: { slug: 'ash', name: 'Ash' },
  summonerStats: { byRole: null, byChampion: { gameCount: 2, winRate: 100 } },
  loadingStatus: Status.Loaded,
  playStyles: [{ name: 'Go {{ $1 }}', description: '{{$participantName}} is {{.role}}{{circled.1}}' }],
} as SummonerMatchInfo;

/**
 * The changes replace whole fields, so summonerStats: undefined takes the player's own figures
 * away.
 */
const draw = (changes: Partial<SummonerMatchInfo>, settings = {}) =>
  renderInOverlay(<SummonerMatchCard player={{ ...player, ...changes }} isEnemy />, { settings });

test.for<[string, Partial<SummonerMatchInfo>, RegExp]>([
  [
    'figures of their own, but no tags',
    { playStyles: [], championStats: { tier: null, winRate: 51 } },
    /2 ∙ 100%Unable to define playstyles...$/,
  ],
  [
    'no figures of their own, and tags that still load',
    {
      summonerStats: undefined,
      loadingStatus: Status.Loading,
      championStats: { tier: null, winRate: 51, pickRate: 0 },
    },
    /Tier—Win rate51.0%Pick rate0.0%Ban rate—Patch—Ash statistics for Gold tier$/,
  ],
  [
    'neither a name nor a champion',
    {
      summoner: undefined,
      champion: null,
      loadingStatus: Status.PickingChampion,
      rank: 'challenger',
      division: 'I',
    },
    /^Enemy ∙CHChamp.+Waiting for a Summoner/,
  ],
])('a player with %s', async ([, changes, text]) => {
  expect((await draw(changes)).container.textContent).toMatch(text);
});

test('a name stands in a tag and in its card letter for letter', async () => {
  const { tracked } = await draw({});
  fireEvent.mouseEnter(screen.getByText(`Go ${NAME}#EUW`));
  const card = document.querySelector('[role=tooltip]')!;
  // The title and the description follow each other without a gap, hence the name twice. Word
  // joiners (U+2060) are invisible and are dropped before comparing.
  expect(card.textContent.replaceAll('\u2060', '').trim()).toBe(`Go ${NAME}#EUW${NAME}#EUW is Top`);
  expect(tracked).toMatchObject([['Playstyle description is shown', { Title: 'Go {{ $1 }}' }]]);
});

test.for([LolSettingsKey.LOL_STREAMER_HIDE_MY_NAME, LolSettingsKey.LOL_STREAMER_HIDE_PLAYER_NAMES])(
  '%s leaves the name in no tag and no tooltip',
  async (key) => {
    // The player is not marked isCurrent, so the substitute is the champion's name, Ash, and not
    // "You".
    await draw({}, { [key]: true });
    fireEvent.mouseEnter(screen.getByText('Go Ash'));
    fireEvent.mouseEnter(screen.getByRole('heading'));
    expect(document.body.textContent).toContain('Ash is Top');
    // Searches the markup and not just the text, so a name left in an attribute would be found
    // too.
    expect(document.body.innerHTML).not.toMatch(/Al\*|EUW/);
  },
);
