import { createContext } from 'react';
import type { TftLiveCompanionAnalyticsTracker } from '../analytics/trackers';

/** Badges and archetypes report that they are shown. */
export const ScoutingTracker = createContext<TftLiveCompanionAnalyticsTracker | null>(null);
