// Where the game draws its ability slots. It doesn't tell: the figures were measured on its HUD.

import { createDict } from '@corvantile/corv-shared/common/utils/object';
import type { Rect, Size } from '@corvantile/framework/geometry';
import { SkillKey } from '../../api/dynamic/enums.generated';
import { SkillKeyOrder } from '../champions/skill-keys';
import type { HighlighterLog } from './skill-to-learn';

/** In pixels of a screen 1080 high. `Min` holds at HUD scale 0, `Max` at 1. */
export interface SkillBoxConfig {
  skillCount: number;
  /** A slot's side. */
  sMin: number;
  sMax: number;
  /** From the middle of the screen leftwards to the bar's left edge. */
  xMin: number;
  xMax: number;
  /** From the bottom of the screen up to the slots' top edge. */
  yMin: number;
  yMax: number;
  /** Between two slots, at HUD scale 1. */
  gap: number;
}

export interface SkillSlotInfo {
  /** From 1. */
  slot: number;
  /** From the bar's left edge. */
  x: number;
  size: number;
  hudScale: number;
  /** The whole bar, on the screen. */
  clickArea: Rect;
}

export interface SkillHighlighterPosition {
  /** Relative to `clickArea`. */
  skillBox: Rect;
  clickArea: Rect;
}

export interface SkillHighlighterParams {
  championSlug: string;
  skillToLearn: SkillKey;
  hudScale?: number;
  overlaySize: Size;
  overlayScale: number;
}

const MEASURED_HEIGHT = 1080;

export const DefaultSkillBoxConfig: SkillBoxConfig = {
  skillCount: 4,
  sMin: 36,
  sMax: 54,
  xMin: 151,
  xMax: 227,
  yMin: 124,
  yMax: 186,
  gap: 12,
};

export const ApheliosSkillBoxConfig: SkillBoxConfig = {
  skillCount: 3,
  sMin: 26,
  sMax: 44,
  xMin: 469,
  xMax: 227,
  yMin: 162,
  yMax: 186,
  gap: 4,
};

const ChampionsWithUncommonSkillsBox = createDict({ aphelios: ApheliosSkillBoxConfig });

export function getChampionSkillBoxConfig(championSlug: string): SkillBoxConfig {
  return ChampionsWithUncommonSkillsBox[championSlug.toLowerCase()] ?? DefaultSkillBoxConfig;
}

/** Null for the passive, which has no slot. `width` and `height` are the screen's. */
export function getSkillSlot(
  skillKey: SkillKey,
  config: SkillBoxConfig,
  hudScale: number = 1,
  width: number,
  height: number,
): SkillSlotInfo | null {
  if (skillKey === SkillKey.PASSIVE) return null;
  const slot = SkillKeyOrder[skillKey];
  const scaled = (min: number, max: number) => ((min + hudScale * (max - min)) / MEASURED_HEIGHT) * height;
  const exactSize = scaled(config.sMin, config.sMax);
  const pitch = ((config.gap + config.sMax) / config.sMax) * exactSize;
  const size = Math.round(exactSize);
  const clickArea = {
    x: Math.round(width / 2 - scaled(config.xMin, config.xMax)),
    y: Math.round(height - scaled(config.yMin, config.yMax)),
    width: Math.round(pitch * config.skillCount),
    height: size,
  };
  return { slot, x: Math.round((slot - 1) * pitch), size, hudScale, clickArea };
}

export function getSkillHighlighterPosition({ x, size, clickArea }: SkillSlotInfo): SkillHighlighterPosition {
  return { skillBox: { x: x - 1, y: 0, width: size - 2, height: size - 1 }, clickArea };
}

// @unused
export async function calcSkillHighlighterPosition(
  {
    championSlug,
    skillToLearn,
    hudScale,
    overlaySize: { width, height },
    overlayScale,
  }: SkillHighlighterParams,
  log?: HighlighterLog,
): Promise<SkillHighlighterPosition | null> {
  const config = getChampionSkillBoxConfig(championSlug);
  const slot = getSkillSlot(skillToLearn, config, hudScale, width / overlayScale, height / overlayScale);
  if (slot) return getSkillHighlighterPosition(slot);
  log?.("Game info store | can't calculate skill box", {
    championSlug,
    overlayWidth: width,
    overlayHeight: height,
    overlayScale,
  });
  return null;
}
