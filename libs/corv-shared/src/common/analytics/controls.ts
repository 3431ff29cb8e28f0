import { ActionType, ElementTypes, EventProp } from '../types/analytics.types';
import { event } from './event';

function arrowClicked(type: string): void {
  event.trackEvent('Arrow', ElementTypes.ELEMENT, ActionType.CLICKED, { [EventProp.Type]: type });
}

export const controls = {
  verticalSliderClick: arrowClicked,
  horizontalSliderClick: arrowClicked,
};
