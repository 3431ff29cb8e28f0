// Events of the web app's champion, player index and skill pages.

import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import { trackElementClick } from '@corvantile/corv-shared/common/analytics/event';
import { ActionType, ElementTypes, EventProp } from '@corvantile/corv-shared/common/types/analytics.types';

export const champions = {
  // The text passed is the element's name, not the full event name: trackElementClick adds the
  // ending, as in 'Highlight element clicked'.
  counterSearchClicked(championName: string): void {
    trackElementClick('Champion counter searched', { [EventProp.Value]: championName });
  },
};

/**
 * The first three differ only in the element's name, which tells where on the page a skill was
 * clicked.
 */
export const vrx = {
  skillToFocusClick: (skill: string) => trackElementClick('Skill to focus', { [EventProp.Skill]: skill }),
  otherSkillClick: (skill: string) => trackElementClick('Other skill', { [EventProp.Skill]: skill }),
  radarChartSkillClick: (skill: string) => trackElementClick('Chart skill', { [EventProp.Skill]: skill }),
  performanceOverviewSwipe(type: string): void {
    // A swipe is no click, so the element and action are given here; together they make
    // 'Performance overview slider swapped'.
    Analytics.event.trackEvent('Performance overview', ElementTypes.SLIDER, ActionType.SWAPPED, {
      [EventProp.Type]: type,
    });
  },
};

export const skillDetails = {
  skillClick: (skill: string) => trackElementClick('Metric', { [EventProp.Skill]: skill }),
  // The metric goes under Type beside its skill.
  metricClick(skill: string, metric: string): void {
    trackElementClick('Metric', { [EventProp.Skill]: skill, [EventProp.Type]: metric });
  },
  skillTabClick(skill: string): void {
    // Names the element as a tab, which trackElementClick cannot do.
    Analytics.event.trackEvent('Skill', ElementTypes.TAB, ActionType.CLICKED, { [EventProp.Skill]: skill });
  },
  guideClick: () => trackElementClick('Guides'),
};
