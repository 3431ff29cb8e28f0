import type { BridgeReading } from '../../src/start/bridge-readings';
import type { Story } from './story';

/** The members of every game bridge that is bound now, and what those answer that only read. */
export function readGameBridges(story: Story): Promise<BridgeReading[]> {
  return story.desk.call('bridge.read');
}

/**
 * The members whose answer holds a secret of the deployment, or one of `more`. Pages may have the access token.
 * A story that plays a match should ask this in the middle of it.
 */
export async function bridgeMembersWithSecrets(story: Story, more: string[] = []): Promise<string[]> {
  const { signIn, lol, env } = story.standIns;
  const bridges = await readGameBridges(story);
  const issued = [...signIn.tokens.secrets].filter((secret) => !secret.startsWith('access-'));
  const secrets = [...issued, ...lol.client.secrets, env.ITERABLE_JWT_PRIVATE_KEY!, ...more];
  return bridges.flatMap(({ name, answers }) =>
    Object.entries(answers)
      .filter(([, text]) => secrets.some((secret) => text.includes(secret)))
      .map(([member]) => `${name} ${member}`),
  );
}
