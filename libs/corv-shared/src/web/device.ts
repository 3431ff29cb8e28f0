/*
 * Reads the browser's navigator to tell whether the device is an Apple one or a mobile one.
 * Without a window the facts are empty and both answers come out false. Only the mobile answer is
 * remembered, in a module variable.
 */
import { getConfig } from '../common/utils/config/config';
import { getWindow } from '../common/utils/dom';

interface DeviceFacts {
  userAgent?: string;
  userAgentData?: { platform?: string; mobile?: boolean };
}

const APPLE_HANDHELD = /iPhone|iPad|iPod/i;
const MOBILE_AGENT = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i;

let isMobileDevice: boolean | undefined;

function getDeviceFacts(): DeviceFacts {
  return getWindow()?.navigator ?? {};
}

export function isApple(): boolean {
  const { userAgent, userAgentData } = getDeviceFacts();
  return userAgentData
    ? Boolean(userAgentData.platform?.includes('mac'))
    : APPLE_HANDHELD.test(userAgent ?? '');
}

/** The first answer holds for the life of the page. */
export function getIsMobileDevice(): boolean {
  // A `false` is kept too, since `??=` only replaces null and undefined.
  return (isMobileDevice ??= detectIsMobileDevice());
}

export function detectIsMobileDevice(): boolean {
  if (getConfig().IS_DESKTOP) return false;
  const { userAgent, userAgentData } = getDeviceFacts();
  return userAgent ? MOBILE_AGENT.test(userAgent) : Boolean(userAgentData?.mobile);
}
