import { onTestFinished } from 'vitest';
import { Story, type StoryOptions } from './story';

const TOLD_LOGS = ['bootstrap', 'common'];

/** A story that ends with its test. When the test fails, the end of the app's logs is printed. */
export async function beginStory(options?: StoryOptions): Promise<Story> {
  const story = await Story.create(options);
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') {
      const tails = TOLD_LOGS.map((name) => `--- ${name}.log\n${story.log(name).slice(-4000)}`);
      console.error([...tails, `--- console\n${story.output.slice(-2000)}`].join('\n'));
    }
    await story[Symbol.asyncDispose]();
  });
  return story;
}
