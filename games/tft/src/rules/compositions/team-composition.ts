// A composition is a team that a player can aim for, with advice on how to get there.

import { toSeconds } from '@corvantile/corv-shared/common/format/date-time-conversion';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { findBySlug } from '@corvantile/corv-shared/common/utils/data';
import { processTimestamp } from '@corvantile/corv-shared/common/utils/processing';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { Dict } from '@corvantile/game-lol/rules/content';
import { TftCompositionState } from '../../api/dynamic/enums.generated';
import type { TftCompositionItemBasicFragment } from '../../api/dynamic/operations.generated';
import type { GameSet } from '../../types/game-set';
import type { TftAugment } from '../augments';
import type { BySlug } from '../content';
import { getGameSetByString } from '../game-sets';
import { sortCompositionChampions } from '../sorting';
import type { CompBuilderState } from './board';
import { getSynergiesFromMapState, type SynergyInfo } from './board-synergies';
import { type DifficultyItem, formatDifficultyItem } from './difficulty';
import { type CompChampion, type FormationSources, getCompBuilderStateFromFormation } from './formation';
import {
  type AugmentTierGroup,
  type ChampionsOption,
  type ChampionWithItems,
  formatChampionsOptions,
  formatChampionsWithAlternativeItems,
  formatGamePlan,
  formatHextechAugmentsForTeamComp,
  type GamePlan,
  generateCarouselPriority,
  type RawGuide,
} from './guide';
import type { LevellingStep, PlayStyle } from './play-styles';

type Text = string | null;

/** The overlay's requests ask for neither the owner nor the video; the web app's do. */
export interface RawComposition extends Received<TftCompositionItemBasicFragment> {
  owner?: RawOwner | null;
  /**
   * Used only when the guide has no playable video of its own.
   */
  video?: RawGuide['video'];
}

/**
 * The backend nests the account under summoner and the rank under profile; formatOwner brings both
 * to the top level of CompositionOwner.
 */
interface RawOwner extends Pick<CompositionOwner, 'name' | 'id'> {
  summoner?: Pick<CompositionOwner, 'region' | 'gameName' | 'tagLine'> | null;
  profile?: Pick<CompositionOwner, 'rank'> | null;
}

export interface CompositionOwner {
  name?: Text;
  id?: Text;
  region?: Text;
  gameName?: Text;
  tagLine?: Text;
  rank?: { tier?: Text; division?: Text } | null;
}

export interface ExpertVideoGuide {
  placeholderImage?: Text;
  videoUrl: string;
}

/**
 * The picked fields are passed on exactly as the backend sent them. Those declared below are
 * computed, renamed or given a default.
 */
export interface TeamComposition extends Pick<
  RawComposition,
  'id' | 'slug' | 'description' | 'patch' | 'guide' | 'isExported' | 'userVote' | 'rating' | 'tier'
> {
  /**
   * The same value as id.
   */
  key: string;
  name: string;
  gameSet: GameSet;
  whenToMake?: Text;
  hasGuide: boolean;
  difficulty: DifficultyItem;
  owner?: CompositionOwner | null;
  /**
   * Null when the backend gives no state. Any state but the public one gives false, so a meta
   * composition has false here and true in isMeta.
   */
  isPublished?: boolean | null;
  isMeta: boolean;
  playstyle?: { slug: string; description?: Text; label: string } | null;
  /**
   * Comes from the play style, and is empty when the style is missing or unknown.
   */
  levelling: LevellingStep[];
  /** In seconds since 1970. */
  lastModified?: number | null;
  titleImage?: Text;

  /**
   * The board by slots. The three lists after it hold the same formation's champions in sorted
   * order, so a position in a list says nothing about a slot.
   */
  compBuilderState: CompBuilderState;
  coreChampions: CompChampion[];
  carryChampions: CompChampion[];
  compChampions: CompChampion[];
  compSynergies: SynergyInfo[];

  /** Components. The guide's own have nothing but their slug. */
  carouselPriority?: BySlug[] | null;
  championsWithAlternativeItems?: ChampionWithItems[] | null;
  championsOptions?: ChampionsOption[] | null;
  hextechAugments?: AugmentTierGroup[] | null;
  expertVideoGuide?: ExpertVideoGuide | null;
  /**
   * Both plans are present even without a guide; their boards are then empty.
   */
  earlyGamePlan: GamePlan;
  midGamePlan: GamePlan;

  // The web app's record has these too. The backend fills none of them.
  anomalies: never[];
  formationHash: string;
  compTips?: null;
  levelingGuide?: null;
  updatedForPatch?: null;
  expertVideoGuideItems?: null;
  expertVideoGuideTimestamps?: null;
}

/**
 * It extends FormationSources so that the whole input can be handed on as the lookups for the
 * board, the game plans and the guide's alternatives.
 */
export interface EnrichmentInput extends FormationSources {
  beComposition: RawComposition;
  playStyles: Nullable<readonly PlayStyle[]>;
  hextechAugmentsDict: Nullable<Dict<TftAugment>>;
  /**
   * Both the function and its result may be missing; titleImage is null in either case.
   */
  getTitleImage?: Nullable<(gameSet: GameSet, championSlug: string) => Nullable<string>>;
  withChampionsLevels?: boolean;
}

/**
 * Asks for no more than slugs, so the title champion can also be found in lists that were never
 * enriched.
 */
type ChampionLists = Record<
  'coreChampions' | 'carryChampions' | 'compChampions',
  Nullable<readonly BySlug[]>
>;

/** Puts the set's records in place of the backend's slugs. A slug that the set lacks is dropped. */
export function enrichTeamComposition(input: EnrichmentInput): TeamComposition {
  const { beComposition: raw, playStyles, hextechAugmentsDict, getTitleImage, withChampionsLevels } = input;
  const { guide, state } = raw;
  // The backend's "9-5" becomes "set9-5". A missing or unknown set gives the default one.
  const gameSet = getGameSetByString(raw.set);
  const board = getCompBuilderStateFromFormation(raw.formation, input, withChampionsLevels);
  // Sorting has to come before the title is chosen, because getTitleChampionSlug takes the first
  // entry of a list. The same sorted lists are then spread into the result.
  const champions = {
    coreChampions: sortCompositionChampions(board.coreChampions),
    carryChampions: sortCompositionChampions(board.carryChampions),
    compChampions: sortCompositionChampions(board.compChampions),
  };
  const titleSlug = getTitleChampionSlug(champions);
  // May find nothing. The style's label then falls back to the raw slug, its description to null
  // and its levelling to an empty list.
  const style = findBySlug(raw.playstyle, playStyles);
  // The fallbacks differ on purpose. With ?? an empty carousel list from the guide is kept, and
  // components are counted from the champions' items only when the guide has no list. With || an
  // empty whenToMake becomes null. The date is that of the last update, or of the creation if the
  // first is missing or unreadable. The guide's video goes before the composition's own. The
  // carousel is counted from the unsorted board list, whose order settles ties.
  return {
    whenToMake: guide?.whenToMake || null,
    hasGuide: Boolean(raw.hasGuide),
    key: raw.id,
    id: raw.id,
    name: raw.name ?? '',
    anomalies: [],
    slug: raw.slug,
    description: raw.description,
    difficulty: formatDifficultyItem(raw.difficulty),
    patch: raw.patch,
    guide,
    owner: raw.owner ? formatOwner(raw.owner) : null,
    isExported: raw.isExported,
    isPublished: state ? state === TftCompositionState.TFT_COMPOSITION_STATE_PUBLIC : null,
    isMeta: state === TftCompositionState.TFT_COMPOSITION_STATE_META,
    gameSet,
    userVote: raw.userVote,
    rating: raw.rating,
    playstyle: raw.playstyle
      ? { slug: raw.playstyle, description: style?.description ?? null, label: style?.name || raw.playstyle }
      : null,
    carouselPriority: guide?.carousel?.items ?? generateCarouselPriority(board.compChampions),
    compBuilderState: board.compBuilderState,
    ...champions,
    championsWithAlternativeItems: formatChampionsWithAlternativeItems(guide?.alternatives?.items, input),
    formationHash: '',
    compSynergies: getSynergiesFromMapState(board.compBuilderState),
    lastModified: secondsOf(raw.updatedAt) ?? secondsOf(raw.createdAt),
    titleImage: (titleSlug && getTitleImage?.(gameSet, titleSlug)) ?? null,
    tier: raw.tier,
    championsOptions: formatChampionsOptions(guide?.alternatives?.champions, input),
    compTips: null,
    levelingGuide: null,
    levelling: style?.levelling ?? [],
    updatedForPatch: null,
    hextechAugments: formatHextechAugmentsForTeamComp(guide?.augments?.augments, hextechAugmentsDict),
    expertVideoGuide: formatVideo(guide?.video) ?? formatVideo(raw.video),
    expertVideoGuideItems: null,
    expertVideoGuideTimestamps: null,
    earlyGamePlan: formatGamePlan(guide?.early, input),
    midGamePlan: formatGamePlan(guide?.mid, input),
  };
}

/** The champion whose picture stands for the composition. */
export function getTitleChampionSlug({
  coreChampions,
  carryChampions,
  compChampions,
}: ChampionLists): string | null {
  // Core champions go first, then carries, then anyone on the team. With || an empty slug is
  // passed over like a missing one, so the search moves on to the next list, but only the first
  // entry of each list is tried.
  return coreChampions?.[0]?.slug || carryChampions?.[0]?.slug || compChampions?.[0]?.slug || null;
}

export interface SelectorComp<Type> extends Pick<
  TeamComposition,
  'name' | 'id' | 'slug' | 'difficulty' | 'whenToMake'
> {
  /**
   * Chosen by the caller and passed through untouched, so one selector can mix compositions of
   * several kinds.
   */
  type: Type;
}

export function mapCompToSelectorComp<Type>(
  { name, id, slug, difficulty, whenToMake }: TeamComposition,
  type: Type,
): SelectorComp<Type> {
  // Names the fields one by one so that the board and the guide are left behind; a spread would
  // carry them along.
  return { name, id, slug, difficulty, whenToMake, type };
}

function formatOwner({ name, id, summoner, profile }: RawOwner): CompositionOwner {
  // Name and id pass as they are, while empty texts in the other fields become null. A missing
  // summoner or profile gives null fields and not an error.
  return {
    name,
    id,
    region: summoner?.region || null,
    gameName: summoner?.gameName || null,
    tagLine: summoner?.tagLine || null,
    rank: profile?.rank ? { tier: profile.rank.tier || null, division: profile.rank.division || null } : null,
  };
}

function formatVideo(video: RawGuide['video']): ExpertVideoGuide | null {
  // The address decides: a preview image alone gives null, which lets the caller's ?? go on to the
  // next video.
  return video?.videoURL ? { placeholderImage: video.previewURL, videoUrl: video.videoURL } : null;
}

function secondsOf(date: Nullable<string>): number | null {
  // Zero milliseconds counts as no date, just like null. Otherwise 1500 gives 1.5, as the fraction
  // is kept.
  const ms = processTimestamp(date);
  return ms ? toSeconds(ms) : null;
}
