import type { BadgeVar } from '@corvantile/game-tft/api/dynamic/enums.generated';
import * as lol from '../../lol/data-set/players';
import { type Composition, META_COMPOSITIONS } from './compositions';
import { slugOf } from './entry';

/** What the backend has noticed about a player. */
export interface Badge {
  slug: string;
  title: string;
  type: 'positive' | 'negative' | 'neutral' | 'special';
  description: string;
  /** For the description's placeholders. The champion is the player's favourite. */
  values: Partial<Record<BadgeVar, number>>;
}

export interface Player extends Pick<
  lol.Player,
  'gameName' | 'tagLine' | 'region' | 'puuid' | 'profileIconId' | 'rank'
> {
  /** The most played first. */
  favourites: Composition[];
  /** In the last five matches, newest first. */
  places: number[];
  badges: Badge[];
}

const badge = (
  title: string,
  type: Badge['type'],
  description: string,
  values: Badge['values'] = {},
): Badge => ({ slug: slugOf(title), title, type, description, values });

const hot = badge(
  'Hot streak',
  'positive',
  '{{PARTICIPANT_NAME}} reached the top four {{WINS_NUMBER}} times in a row.',
  { WINS_NUMBER: 4 },
);
const climber = badge('Climber', 'positive', 'Has gained {{LP_NUMBER}} LP this week.', { LP_NUMBER: 184 });
const cold = badge('Cold streak', 'negative', 'Has missed the top four {{LOSE_NUMBER}} times in a row.', {
  LOSE_NUMBER: 3,
});
const gambler = badge(
  'First or eighth and nothing in between',
  'negative',
  'Often ends in place {{PLACE_NUMBER}} while waiting for the perfect team.',
  { PLACE_NUMBER: 8 },
);
const loyal = badge('Loyalist', 'neutral', 'Plays {{CHAMPION_NAME}} whenever the shop allows it.');
const veteran = badge('Veteran', 'special', 'Has played every set.');

export const BADGES: readonly Badge[] = [hot, climber, cold, gambler, loyal, veteran];

const HABITS: Pick<Player, 'places' | 'badges'>[] = [
  { places: [3, 5, 2, 6, 4], badges: [loyal] },
  { places: [1, 2, 4, 3, 7], badges: [hot, loyal] },
  { places: [2, 1, 5, 3, 4], badges: [climber, loyal, veteran] },
  { places: [7, 6, 8, 4, 5], badges: [cold] },
  { places: [8, 4, 7, 6, 5], badges: [] },
  { places: [8, 1, 8, 1, 8], badges: [gambler, climber] },
  { places: [1, 1, 3, 2, 5], badges: [hot, veteran] },
  { places: [5, 6, 5, 2, 1], badges: [cold, loyal] },
];

/** The first lobby: the first eight of LoL's players, so that the user is the same person in both games. */
export const PLAYERS: readonly Player[] = HABITS.map((habits, index) => {
  const { gameName, tagLine, region, puuid, profileIconId, rank } = lol.PLAYERS[index]!;
  const favourites = [10, 3, 5].map((step) => META_COMPOSITIONS[(index + step) % META_COMPOSITIONS.length]!);
  return { gameName, tagLine, region, puuid, profileIconId, rank, favourites, ...habits };
});

export const OWN_PLAYER = PLAYERS.find(({ puuid }) => puuid === lol.OWN_PLAYER.puuid)!;

/** Whom the user meets in one match after another, from the first again after the last. Nobody returns at once. */
export const LOBBIES: readonly (readonly Player[])[] = ['', ' II', ' III'].map((suffix) =>
  PLAYERS.map((player) => {
    if (player === OWN_PLAYER || !suffix) return player;
    const gameName = player.gameName.slice(0, 16 - suffix.length) + suffix;
    return { ...player, gameName, puuid: player.puuid + suffix };
  }),
);
export const ALL_PLAYERS: readonly Player[] = [...new Set(LOBBIES.flat())];
