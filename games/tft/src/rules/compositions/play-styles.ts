/*
 * Turns the backend's composition tags into play styles with their levelling steps. genPlayStyles
 * drops the tags that public compositions may not use or that lack a slug, label or description,
 * and passes the steps of the others to processLevelling, which fills their gaps. A composition
 * later finds its style by slug.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { TeamCompTagsFragment } from '../../api/static/operations.generated';
import type { MaybeList } from '../content';

type RawTag = Received<TeamCompTagsFragment>;

/** How a composition spends its gold: on levels, or on the shop. */
export interface PlayStyle {
  slug: string;
  name: string;
  description: string;
  levelling: LevellingStep[];
}

/** Reach `level` at `stage` ("3-2"), and keep `preserveMoney` gold. */
export interface LevellingStep {
  level: number;
  stage: string;
  preserveMoney: number;
  description: string;
  highlighted: boolean;
}

export function genPlayStyles(tags: MaybeList<RawTag>): PlayStyle[] | null {
  // Only a missing or empty input gives null; if every tag is dropped, the result is an empty
  // list.
  if (!tags?.length) return null;
  return tags
    .filter(isDef)
    .flatMap(({ slug, label, description, isAllowedInPublicComps, levelling }) =>
      isAllowedInPublicComps && isDef(slug) && isDef(label) && isDef(description)
        ? { slug, name: label, description, levelling: processLevelling(levelling) }
        : [],
    );
}

function processLevelling(steps: RawTag['levelling']): LevellingStep[] {
  // An incomplete step is kept, not dropped: one with only level 8 gets no stage text, 0 gold and
  // no highlight.
  return (steps ?? []).filter(isDef).map((step) => ({
    level: step.level ?? 0,
    stage: step.stage ?? '',
    preserveMoney: step.preserveMoney ?? 0,
    description: step.description ?? '',
    highlighted: step.highlighted ?? false,
  }));
}
