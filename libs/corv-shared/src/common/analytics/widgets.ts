/*
 * Reports the use of individual widgets to Mixpanel, each under a fixed event name.
 */
import { EventProp } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

export const widgets = {
  // The slug is sent under the champion name key, so reports show slugs there.
  tierListChampionsClicked(championSlug: string): void {
    Mixpanel.trackEvent('Tier list champion clicked', { [EventProp.ChampionName]: championSlug });
  },
  myChampionsClicked(championSlug: string): void {
    Mixpanel.trackEvent('My champions clicked', { [EventProp.ChampionName]: championSlug });
  },
  // The three numbers are sent as given, without a check of their order or range.
  combosPaginationUsed(from: number, to: number, total: number): void {
    Mixpanel.trackEvent('Combos pagination used', {
      [EventProp.From]: from,
      [EventProp.To]: to,
      [EventProp.Total]: total,
    });
  },
  // The switch events carry no properties, so they don't tell which side was chosen.
  gankWidgetSwitched: () => Mixpanel.trackEvent('Gank widget switched'),
  damageWidgetSwitched: () => Mixpanel.trackEvent('Damage widget switched'),
  incomeWidgetSwitched: () => Mixpanel.trackEvent('Income widget switched'),
  wardWidgetSwitched: () => Mixpanel.trackEvent('Ward widget switched'),
};
