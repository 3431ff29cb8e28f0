/*
 * Reads the selection of GEP features and keys from loosely typed manifest config, and turns
 * reported values into comparable strings. Both readers rely on namesIn, which keeps non-empty
 * strings and gives an empty set for anything but an array, so malformed lists do not throw.
 */
import type { NGFFeatureConfig } from '@corvantile/corv-shared/desktop/manifest/manifest.types';

export interface GepKeyFilters {
  /** A feature without an entry passes every key. */
  keysByFeature: ReadonlyMap<string, ReadonlySet<string>>;
  /** What could not be read as a filter. */
  ignored: string[];
}

export function getConfiguredGepFeatures({ features }: NGFFeatureConfig): ReadonlySet<string> {
  return namesIn(features);
}

export function getConfiguredGepKeys({ keys }: NGFFeatureConfig): GepKeyFilters {
  const keysByFeature = new Map<string, ReadonlySet<string>>();
  if (keys === undefined || keys === null) return { keysByFeature, ignored: [] };
  if (typeof keys !== 'object' || Array.isArray(keys)) return { keysByFeature, ignored: ['keys'] };

  const ignored: string[] = [];
  for (const [feature, list] of Object.entries(keys)) {
    const names = namesIn(list);
    // An empty set would block every key; listed as ignored instead, the feature stays unfiltered.
    if (names.size > 0) keysByFeature.set(feature, names);
    else ignored.push(feature);
  }
  return { keysByFeature, ignored };
}

export function getGepValueSignature(value: unknown): string {
  // The number 1 and the string '1' both give '1', and undefined gives 'undefined'.
  return typeof value === 'string' ? value : String(JSON.stringify(value));
}

function namesIn(list: unknown): Set<string> {
  return new Set(Array.isArray(list) ? list.filter((name) => typeof name === 'string' && name) : []);
}
