import { AppPath } from '@corvantile/corv-shared/common/types/url';
import { buildPath, buildRoute } from '@corvantile/corv-shared/common/utils/url';

/** The pattern of a route with a `:set` segment, which the default set's pages leave out. */
export function buildTftSetRoute(route: string): string {
  return buildRoute(route.replace(':set', ':set(set[0-9-]+)?'));
}

// @unused
export function buildTftLiveCompanionSetupFinishedRoute(): string {
  return buildPath(AppPath.TFT_LIVE_COMPANION_SETUP_FINISHED);
}

// @unused
export function buildTftCompPath(comp: string): string {
  return buildPath(buildTftSetRoute(AppPath.TFT_COMPOSITION_GUIDE), { compositionSlug: comp });
}
