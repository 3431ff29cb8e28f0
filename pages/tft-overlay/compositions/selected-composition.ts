import { ownValue } from '@corvantile/corv-shared/common/utils/object';

/** The entry of a dictionary by slug, or null. */
export const getSelectedComposition = ownValue;
