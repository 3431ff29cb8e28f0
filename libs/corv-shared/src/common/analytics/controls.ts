/*
 * Reports clicks on vertical and horizontal sliders through one function, so an event carries the
 * given type but not the orientation.
 */
import { EventProp } from '../types/analytics.types';
import { trackElementClick } from './event';

function arrowClicked(type: string): void {
  trackElementClick('Arrow', { [EventProp.Type]: type });
}

export const controls = {
  verticalSliderClick: arrowClicked,
  horizontalSliderClick: arrowClicked,
};
