import { ads } from './ads';
import { banners } from './banners';
import { buttons } from './buttons';
import { controls } from './controls';
import { elements } from './elements';
import { event } from './event';
import { filters } from './filters';
import { search } from './search';
import { tab } from './tab';
import { video } from './video';
import { widgets } from './widgets';

/** The common analytics events by family, for the main process and the pages alike. */
export const Analytics = {
  elements,
  controls,
  widgets,
  video,
  buttons,
  event,
  search,
  filters,
  banners,
  tab,
  ads,
} as const;
