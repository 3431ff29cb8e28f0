import { answerConsent } from '@corvantile/stand-ins/sign-in/consent';
import type { Stage } from './stage';
import type { Story } from './story';
import { until } from './until';

/** Does something that opens the user's browser, and gives the address that it opened. */
export async function addressOpenedBy({ standIns }: Stage, action: () => Promise<unknown>): Promise<string> {
  const opened = () => standIns.desk.notices<string>('desktop.opened');
  const before = opened().length;
  await action();
  return until('the browser to be opened', () => opened()[before]);
}

/**
 * Takes the authorisation server's answer to the app as a browser would. Stories run side by side and compete
 * for the ten callback ports, so the answer may be a link as well as a loopback address.
 */
export async function deliverAnswer(story: Story, answer: URL): Promise<void> {
  if (answer.protocol === 'http:') await (await fetch(answer)).text();
  else await story.launch(`--parameters=${answer.href}`).exited;
}

/** For stories that need a signed-in user and don't care how. */
export async function signIn(story: Story): Promise<void> {
  const address = await addressOpenedBy(story, () => story.callService('auth-service', 'startAuth'));
  await deliverAnswer(story, await answerConsent(address));
  await until('the sign-in', () => story.callService<boolean>('auth-service', 'isAuthorized'));
}
