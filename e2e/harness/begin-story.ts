import { cp } from 'node:fs/promises';
import { join } from 'node:path';
import { USER_AGENT_FILE } from '@corvantile/platform/runtime/browser-host/browser/user-agent';
import { fromRoot } from '@corvantile/tools/project';
import { onTestFinished } from 'vitest';
import { Story, type StoryOptions } from './story';

/** Handed from story to story, which saves each a start of the browser. The app checks it, and does without. */
const KNOWN_USER_AGENT = fromRoot('dist/stories', USER_AGENT_FILE);

/**
 * A story that ends with its test. When the test fails, the end of the app's logs is printed. Concurrent
 * tests hand in the `onTestFinished` of their context.
 */
export async function beginStory(options?: StoryOptions, whenFinished = onTestFinished): Promise<Story> {
  const story = await Story.create(options);
  const userAgent = join(story.userData, USER_AGENT_FILE);
  await cp(KNOWN_USER_AGENT, userAgent).catch(() => {});
  whenFinished(async ({ task }) => {
    if (task.result?.state === 'fail') {
      const tails = story.logNames().map((name) => `--- ${name}.log\n${story.log(name).slice(-4000)}`);
      console.error([...tails, `--- console\n${story.output.slice(-2000)}`].join('\n'));
    }
    await cp(userAgent, KNOWN_USER_AGENT).catch(() => {});
    await story[Symbol.asyncDispose]();
  });
  return story;
}

/** At the most talkative log level, where a secret would show if anywhere. */
export const beginTalkativeStory = ({ isPackaged = false } = {}) =>
  beginStory({ isPackaged, envTable: { APP_LOGGING_LEVEL: 'silly' } });
