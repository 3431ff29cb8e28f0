import { formatAnalyticsBool } from '../format/analytics';
import { EventProp } from '../types/analytics.types';
import { Mixpanel } from '../utils/mixpanel';

/** The event that ends a state is timed from the one that begins it, for each slot by itself. */
function slotEvent(name: string, endingName?: string) {
  return (
    adId: string,
    isFocused: boolean,
    appSize: string,
    screenSize: string,
    monitorsCount: number,
  ): void => {
    if (endingName) Mixpanel.timeEvent(`${endingName} ${adId}`);
    Mixpanel.trackEvent(`${name} ${adId}`, {
      [EventProp.AdId]: adId,
      [EventProp.IsFocused]: formatAnalyticsBool(isFocused),
      [EventProp.ScreenSize]: screenSize,
      [EventProp.AppSize]: appSize,
      [EventProp.MonitorsCount]: monitorsCount,
    });
  };
}

export const ads = {
  adSlotShowed: slotEvent('Ad slot showed', 'Ad slot hidden'),
  adSlotHidden: slotEvent('Ad slot hidden'),
  adSlotFocused: slotEvent('Ad slot focused', 'Ad slot unfocused'),
  adSlotUnfocused: slotEvent('Ad slot unfocused'),
};
