/*
 * Builds the whole live data answer for one second of a game. `liveAnswerOf` is the way in: it
 * takes the full record and, while the game doesn't know its players yet, blanks the parts about
 * them. The record joins the mode's queue, the active player, the listed players and the events,
 * all read from the same chronicle at the same time. The small functions at the end shape
 * champions, names, items, runes and spells into the game's fields.
 */
import { formatUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { QueueGameMode } from '@corvantile/game-lol/client/queue-ids';
import { type Champion, CHAMPIONS } from '../data-set/champions';
import type { Item } from '../data-set/items';
import { type RunePage, RUNES } from '../data-set/runes';
import { SPELLS } from '../data-set/spells';
import type { Participant } from '../match/line-up';
import { isHidden, listedPlayers, shownChampionOf } from '../match/quirks';
import type { Chronicle } from './chronicle';
import { liveEventsOf, sideOf } from './live-events';
import { isTrinket } from './purchases';

/** On the loading screen the game's clock stands just above zero, and it never shows a whole second. */
const CLOCK_FRACTION = 0.0183427;
/**
 * Counted from 0, so the trinket comes after six ordinary slots.
 */
const TRINKET_SLOT = 6;
/** Before this time the game knows nobody, and takes the player for a spectator. */
const PLAYERS_KNOWN_AT = -5;
/**
 * Stands in a bot's record wherever a player would have items, runes, scores or spells.
 */
const NOT_FOUND = { error: 'Unable to find player' };

/**
 * What the game answers under `/liveclientdata/allgamedata` at this second. Of a match that the player has come back
 * into, it has only the events since then.
 */
export function liveAnswerOf(chronicle: Chronicle, seconds: number, knownFrom = 0) {
  const record = liveRecordOf(chronicle, seconds, knownFrom);
  // At -10 the players are missing and the clock is exactly 0; at -3 they are listed and it shows
  // 0.0183427.
  if (seconds >= PLAYERS_KNOWN_AT) return record;
  return {
    ...record,
    activePlayer: { error: "Spectator mode doesn't currently support this feature" },
    allPlayers: [],
    gameData: { ...record.gameData, gameTime: 0 },
  };
}

/** What the game answers once it knows the players. */
export function liveRecordOf(chronicle: Chronicle, seconds: number, knownFrom = 0) {
  const { mode } = chronicle.match;
  const { gameMode, mapId } = mode.queue;
  // The loading screen has negative seconds. Levels, gold and events are asked for at 0 instead.
  const time = Math.max(seconds, 0);
  const players = listedPlayers(chronicle.match, time).map((participant) =>
    playerOf(chronicle, participant, time),
  );
  // Arena has no runes, doesn't tell the pairs, and lists five bots of whom it knows next to nothing.
  const isArena = gameMode === QueueGameMode.ARENA;
  // The active player is always the user's own, under his real name, even where the list hides
  // others.
  const active = activePlayerOf(chronicle, time);
  return {
    activePlayer: isArena ? { ...active, fullRunes: {} } : active,
    allPlayers: isArena
      ? [
          ...players.map((player) => ({ ...player, runes: null, team: 'ORDER' })),
          ...CHAMPIONS.slice(-5).map(botOf),
        ]
      : players,
    events: { Events: liveEventsOf(chronicle, time, knownFrom) },
    gameData: {
      gameMode,
      gameTime: time + CLOCK_FRACTION,
      mapName: `Map${mapId}`,
      mapNumber: mapId,
      mapTerrain: 'Default',
    },
  };
}

function activePlayerOf(chronicle: Chronicle, time: number) {
  const { player } = chronicle.match;
  const { champion } = player.account;
  const { level, ranks, currentGold, secondsToRespawn, maxHealth } = chronicle.standingOf(player, time);
  const page = chronicle.buildOf(player).runes;
  // Relies on the passive being first among the champion's abilities. Q at index 1 then reads
  // `ranks[0]`, while the passive reads index -1 and gets an undefined level, which JSON leaves
  // out.
  const abilities = champion.abilities.map(({ key, name }, index) => {
    const [label, family] = key === 'PASSIVE' ? ['Passive', 'Passive'] : [key, 'Spell'];
    const id = champion.alias + label;
    // For the alias `Ahri`, Q has the id `AhriQ` and the text key `Spell_AhriQ`, the passive
    // `AhriPassive` and `Passive_AhriPassive`.
    return [label, { abilityLevel: ranks[index - 1], id, ...textsOf(name, `${family}_${id}`) }] as const;
  });
  // The page's first six IDs are runes, with the keystone in front; whatever follows them are the
  // stat runes. Health knows only two values, full while alive and 0 until the respawn.
  return {
    abilities: Object.fromEntries(abilities),
    championStats: { currentHealth: secondsToRespawn ? 0 : maxHealth, maxHealth, resourceType: 'MANA' },
    currentGold,
    fullRunes: {
      generalRunes: page.IDs.slice(0, 6).map(runeOf),
      ...mainRunesOf(page),
      statRunes: page.IDs.slice(6).map((id) => ({ id })),
    },
    level,
    ...namesOf(player),
    teamRelativeColors: true,
  };
}

function playerOf(chronicle: Chronicle, participant: Participant, time: number) {
  const { level, items, kills, deaths, assists, minions, monsters, wardScore, secondsToRespawn } =
    chronicle.standingOf(participant, time);
  // A plot without this quest gives Infinity, so the boots are never hidden.
  const { botQuestEnd = Infinity } = chronicle.plot;
  const hasQuestBoots = participant.position === 'BOTTOM' && time >= botQuestEnd;
  // Boots are dropped before the slots are given out, so the remaining items close the gap. `map`
  // hands each item its index as the slot, and trinkets are kept apart for their fixed one.
  const carried = items.filter((item) => !isTrinket(item) && !(hasQuestBoots && item.type === 'boots'));
  // The shown champion may differ from the true one, so the name and the skin come from different
  // sources.
  return {
    ...championOf(shownChampionOf(chronicle.match, participant, time)),
    ...skinOf(participant.account.champion),
    isBot: false,
    isDead: secondsToRespawn > 0,
    items: [...carried.map(itemOf), ...items.filter(isTrinket).map((item) => itemOf(item, TRINKET_SLOT))],
    level,
    position: participant.position ?? 'NONE',
    respawnTimer: secondsToRespawn,
    ...(isHidden(chronicle.match, participant) ? withoutNames(participant) : namesOf(participant)),
    runes: mainRunesOf(chronicle.buildOf(participant).runes),
    // The game tells the creep score only in tens.
    scores: { assists, creepScore: Math.floor((minions + monsters) / 10) * 10, deaths, kills, wardScore },
    summonerSpells: {
      summonerSpellOne: spellOf(participant.spell1Id),
      summonerSpellTwo: spellOf(participant.spell2Id),
    },
    team: sideOf(participant),
  };
}

/**
 * A bot has a champion and a skin but empty names. It stands on `CHAOS`, whereas Arena's real
 * players are all put on `ORDER`.
 */
function botOf(champion: Champion) {
  return {
    ...championOf(champion),
    ...skinOf(champion),
    isBot: true,
    isDead: false,
    items: NOT_FOUND,
    level: 5,
    position: '',
    respawnTimer: 0,
    riotId: '',
    riotIdGameName: '',
    riotIdTagLine: '',
    runes: NOT_FOUND,
    scores: NOT_FOUND,
    summonerName: 'Unknown',
    summonerSpells: NOT_FOUND,
    team: 'CHAOS',
  };
}

function championOf({ name, alias }: Pick<Champion, 'name' | 'alias'>) {
  return { championName: name, rawChampionName: `game_character_displayname_${alias}` };
}

/** The skin stays that of the true champion, whatever he looks like. The first goes by his own name. */
function skinOf({ name, alias }: Champion) {
  return { rawSkinName: `game_character_displayname_${alias}`, skinID: 0, skinName: name };
}

/**
 * The champion's name is also what `nameInGame` puts into the events for a hidden player, so the
 * two can be matched.
 */
function withoutNames({ account }: Participant) {
  return { riotId: '#', riotIdGameName: '', riotIdTagLine: '', summonerName: account.champion.name };
}

function namesOf({ account: { gameName, tagLine } }: Participant) {
  const riotId = formatUserRiotId(gameName, tagLine);
  return { riotId, riotIdGameName: gameName, riotIdTagLine: tagLine, summonerName: riotId };
}

/** The price is that of the last step alone. */
function itemOf(item: Item, slot: number) {
  // Only a trinket can be used, and every item counts once, even if the same one lies in two
  // slots.
  return {
    canUse: isTrinket(item),
    consumable: false,
    count: 1,
    itemID: item.riotId,
    price: item.combineCost,
    slot,
    ...textsOf(item.name, `Item_${item.riotId}`),
  };
}

/**
 * The trees are looked up like runes, so `RUNES` must hold the styles as well as the single runes.
 */
function mainRunesOf({ IDs, style, subStyle }: RunePage) {
  return { keystone: runeOf(IDs[0]!), primaryRuneTree: runeOf(style), secondaryRuneTree: runeOf(subStyle) };
}

function runeOf(id: number) {
  // An id that `RUNES` lacks throws here, which makes a mistake in a build's page show at once.
  const { name, slug } = RUNES.find(({ riotId }) => riotId === id)!;
  return {
    displayName: name,
    id,
    rawDescription: `perk_tooltip_${slug}`,
    rawDisplayName: `perk_displayname_${slug}`,
  };
}

function spellOf(id: number) {
  // Unlike a rune, an unknown spell doesn't throw: it gets an empty name, and its number takes the
  // slug's place in the key.
  const spell = SPELLS.find(({ riotId }) => riotId === id);
  return textsOf(spell?.name ?? '', `SummonerSpell_${spell?.slug ?? id}`);
}

/**
 * Abilities, items and spells share this pattern; runes have keys of their own.
 */
function textsOf(displayName: string, key: string) {
  return {
    displayName,
    rawDescription: `GeneratedTip_${key}_Description`,
    rawDisplayName: `GeneratedTip_${key}_DisplayName`,
  };
}
