/*
 * Prints how long the app takes to start, beside the bare host, and then what its main process
 * uses while idle. The idle share is the difference of two readings of a running total: 300 ms
 * over 60,000 ms are 0.5 %.
 */
import { setTimeout as delay } from 'node:timers/promises';
import { Story } from '../e2e/harness/story';
import { printFigure, printRatio } from './figures';
import { timeStarts } from './start-time';

const SETTLE_MS = 10_000;
const IDLE_MS = 60_000;

await using story = await Story.create();
const { app, bare, webApp } = await timeStarts(story);
const floor = { name: 'the bare host with one page', value: bare };
printRatio('process start to "App started"', 'ms', app, { ...floor, aim: 1.5 });
printRatio('process start to the loaded web app', 'ms', webApp, floor);

await story.start();
await story.window();
await delay(SETTLE_MS);
const cpuBefore = await story.desk.call<number>('app.cpuMs');
await delay(IDLE_MS);
const cpuMs = (await story.desk.call<number>('app.cpuMs')) - cpuBefore;
printFigure(
  'the main process with a window open and nothing to do',
  '% of one core',
  (100 * cpuMs) / IDLE_MS,
  'under 0.5',
);
