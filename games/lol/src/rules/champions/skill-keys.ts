import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { swapKeysAndValues } from '@corvantile/corv-shared/common/utils/object';
import { SkillKey } from '../../api/dynamic/enums.generated';
import { NEUTRAL_COLOR, SkillKeyColor } from '../../format/colors';
import { SkillKeyLetter } from '../../format/labels';

/** The numbers by which a build's skill order names the abilities; also their places in a champion's list. */
export const SkillKeyOrder: Readonly<Record<SkillKey, number>> = { PASSIVE: 0, Q: 1, W: 2, E: 3, R: 4 };

const KEY_BY_NUMBER = swapKeysAndValues(SkillKeyOrder);

/** An unknown number leaves a gap, so that the later entries stay at their champion levels. */
export function mapSkillOrderIds(skillOrder: readonly Nullable<number>[]): (SkillKey | undefined)[] {
  return skillOrder.map((id) => KEY_BY_NUMBER[id ?? '']);
}

export function isUltimateSkill(key: SkillKey): boolean {
  return key === SkillKey.R;
}

export function isSkillKey(value: unknown): value is SkillKey {
  return isStrEnumValue(SkillKey, value);
}

/** A text that names no ability is its own label. */
export function getChampionAbilityLabelAndColor(key: string): [color: string, label: string] {
  return isSkillKey(key) ? [SkillKeyColor[key], SkillKeyLetter[key]] : [NEUTRAL_COLOR, key];
}
