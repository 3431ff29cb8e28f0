/*
 * Works out which ability the next skill point should go to, from the champion data of the game
 * and from the player's key presses. Both feed one store that is shared by the whole page: data
 * replaces the champion, while a press raises a rank ahead of the game's report. When a press
 * spends the last free point, a pause hides the highlight until the hook's timer ends it.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import type { SkillKey } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { type SkillHighlighterData, WidgetDataEvent } from '@corvantile/game-lol/overlay/widget-data';
import { mapSkillOrderIds } from '@corvantile/game-lol/rules/champions/skill-keys';
import { getFreeAbilitiesPoints } from '@corvantile/game-lol/rules/skill-highlighter/ability-points';
import {
  getSkillToLearn,
  type SkillToLearnParams,
} from '@corvantile/game-lol/rules/skill-highlighter/skill-to-learn';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { useTimeout } from '@corvantile/kit/store/time';
import { askForWidgetData } from '../../state/widget-data';

interface State {
  champion: SkillToLearnParams | null;
  /** The last point was just spent, and the game's data may still show it as free. */
  isPaused: boolean;
}

const PAUSE_MS = 1000;

/**
 * Null during the pause as well, which `withLevelUp` relies on to ignore further presses in that
 * time.
 */
const skillOf = ({ champion, isPaused }: State) => (champion && !isPaused ? getSkillToLearn(champion) : null);

/**
 * Without data the state stays as it was. `isPaused` is carried over, so a late report with the
 * old ranks cannot end the pause early.
 */
function withData(state: State, data: Nullable<SkillHighlighterData>): State {
  if (!data) return state;
  const { build, level, abilities } = data;
  const skillOrder = mapSkillOrderIds(build.skillOrder ?? []);
  return { ...state, champion: { championSlug: build.championSlug ?? '', skillOrder, level, abilities } };
}

/** The highlight moves on at the key press, up to a second before the game reports the new rank. */
function withLevelUp(state: State, skillKey: SkillKey): State {
  const { champion } = state;
  // A press counts if it is the highlighted ability; another key, or one during the pause, returns
  // the same state.
  if (!champion || skillKey !== skillOf(state)) return state;
  const abilityLevel = (champion.abilities[skillKey]?.abilityLevel ?? 0) + 1;
  const abilities = { ...champion.abilities, [skillKey]: { abilityLevel } };
  // Counted with the raised rank: at level 6 with ranks 3, 1, 1, 0, a press of R makes 6 points
  // spent and 0 free, so the pause begins. With points left over, the next ability shows at once.
  const isPaused = getFreeAbilitiesPoints(champion.championSlug, champion.level, abilities) === 0;
  return { champion: { ...champion, abilities }, isPaused };
}

const skills = createStore<State>({
  first: () => ({ champion: null, isPaused: false }),
  follow({ on, ask, get, set }) {
    on(WidgetDataEvent.skillHighlighterData, (data) => set(withData(get(), data)));
    on(Event.SKILL_LEVEL_UP, ({ skillKey }) => set(withLevelUp(get(), skillKey)));
    ask(async () => withData(get(), await askForWidgetData('skillHighlighterData')));
  },
});

/** The ability that the build wants the next point in; null without a point to spend. */
export function useSkillToLearn(): { skill: SkillKey; championSlug: string } | null {
  const isPaused = useStore(skills, (state) => state.isPaused);
  // The timer lives in this hook, not in the store, so a pause ends only while a component that
  // uses the hook is mounted. If the game has ignored the key, its data has put the old rank back
  // by then, and the same ability shows again.
  useTimeout(() => skills.set({ ...skills.get(), isPaused: false }), isPaused ? PAUSE_MS : null);
  return useStore(skills, (state) => {
    const skill = skillOf(state);
    return skill && state.champion && { skill, championSlug: state.champion.championSlug };
  });
}
