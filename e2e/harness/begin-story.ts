import { onTestFinished } from 'vitest';
import { Story, type StoryOptions } from './story';

const TOLD_LOGS = ['bootstrap', 'common', 'watchdog'];

/**
 * A story that ends with its test. When the test fails, the end of the app's logs is printed. Concurrent
 * tests hand in the `onTestFinished` of their context.
 */
export async function beginStory(options?: StoryOptions, whenFinished = onTestFinished): Promise<Story> {
  const story = await Story.create(options);
  whenFinished(async ({ task }) => {
    if (task.result?.state === 'fail') {
      const tails = TOLD_LOGS.map((name) => `--- ${name}.log\n${story.log(name).slice(-4000)}`);
      console.error([...tails, `--- console\n${story.output.slice(-2000)}`].join('\n'));
    }
    await story[Symbol.asyncDispose]();
  });
  return story;
}
