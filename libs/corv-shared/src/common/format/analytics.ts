import { AnalyticsBool, CorvantileMode } from '../types/analytics.types';

/** The common three-word event name: subject, element word, action word. */
export function formatEventName(name: string, type: string, action: string): string {
  return `${name} ${type} ${action}`.trim();
}

/** How the player runs the app during a match. */
export function formatCorvantileMode(
  isOverlayEnabled?: boolean,
  isSecondScreenEnabled?: boolean,
): CorvantileMode {
  if (isOverlayEnabled) {
    return isSecondScreenEnabled ? CorvantileMode.OverlayAndSecondScreen : CorvantileMode.Overlay;
  }
  return isSecondScreenEnabled ? CorvantileMode.SecondScreen : CorvantileMode.DesktopApp;
}

/** A flag as analytics events carry it. */
export function formatAnalyticsBool(flag: boolean | null | undefined): AnalyticsBool {
  return flag ? AnalyticsBool.YES : AnalyticsBool.NO;
}
