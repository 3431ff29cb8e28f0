/*
 * Lists the feature flags that are on and shows what became of a tracked event. The update
 * listener is registered before the first list is requested, so a change during that wait still
 * shows.
 */
import type { FeaturesMap } from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { Received } from '@corvantile/framework/bridge/remote';
import { bridge, globals } from '../bridge';
import type { Panel } from '../panel';

/**
 * `flatMap` keeps a returned key and drops an empty array: the entries ['a', true] and ['b',
 * false] give 'a'.
 */
const listed = (features: Received<FeaturesMap>) =>
  [...features].flatMap(([key, variant]) => (variant ? key : [])).join(', ') || 'none';

export const panel: Panel = {
  title: 'Flags and analytics',
  order: 40,
  async fill(card) {
    const showFlags = card.fact('feature-flags', 'Flags');
    const showEvent = card.fact('analytics-event', 'Event');
    card.button('track-event', 'Track an event', () => {
      // Stands until the callback replaces it with 'sent' or 'dropped'.
      showEvent('queued');
      return globals.__MIXPANEL__.trackEvent('Stand-in button clicked', { Path: location.pathname }, (sent) =>
        showEvent(sent ? 'sent' : 'dropped'),
      );
    });
    bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.FEATURE_FLAG_UPDATED_ELECTRON, (features) =>
      showFlags(listed(features)),
    );
    showFlags(listed(await bridge.featureFlagsService.getAllFeatures()));
  },
};
