/*
 * Turns the toggles of an Unleash answer into a map with one entry for each `FeatureKey`, and that
 * map into strings for analytics. A toggle that is absent or has no variant becomes null, and a
 * toggle outside `FeatureKey` is dropped.
 */
import {
  FeatureKey,
  type FeaturesMap,
  type FeatureVariant,
} from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import type { IToggle, IVariant } from 'unleash-proxy-client';
import { jsonParseSafe } from '../../utils/encoding';

export function toFeatureVariant(variant: IVariant | undefined): FeatureVariant | null {
  return variant ? { name: variant.name, payload: payloadValue(variant.payload) } : null;
}

function payloadValue(payload: IVariant['payload']): unknown {
  if (payload?.type === 'json') return jsonParseSafe(payload.value);
  return payload?.type === 'string' ? payload.value : null;
}

export function toFeaturesMap(toggles: IToggle[]): FeaturesMap {
  const variants = new Map(toggles.map(({ name, variant }) => [name, variant]));
  return new Map(Object.values(FeatureKey).map((key) => [key, toFeatureVariant(variants.get(key))]));
}

/** The value of the super property `Experiments`. */
export function toExperiments(features: FeaturesMap): string[] {
  // An empty array adds nothing to the list. A key `a` with variant `b` gives `a.b`, or just `a`
  // if its payload is null.
  return [...features].flatMap(([key, variant]) => {
    if (!variant) return [];
    return variant.payload === null ? key : `${key}.${variant.name}`;
  });
}
