/*
 * Sends the events of a registration to Mixpanel, with the caller's details packed as JSON into
 * one property beside the state of the sign-in.
 */
import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';

/**
 * Without details the property stays undefined, as nothing is there to stringify.
 */
function details(info?: object, state?: string) {
  return { [EventProp.AdditionalInfo]: info && JSON.stringify(info), [EventProp.AuthState]: state };
}

export function trackRegistration(step: 'started' | 'success', info: object, state: string): void {
  Mixpanel.trackEvent(`Registration ${step}`, details(info, state));
}

export function trackRegistrationError(error: string, info?: object, state?: string): void {
  Mixpanel.trackEvent('Registration error', { [EventProp.Error]: error, ...details(info, state) });
}
