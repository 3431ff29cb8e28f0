import { mkdirSync, readdirSync, readFileSync, rmdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test, vi } from 'vitest';
import { StoredRecord } from './stored-record';

function setUp(content?: string) {
  const folder = tempFolder();
  const path = join(folder, 'state');
  if (content !== undefined) writeFileSync(path, content);
  const { clock, own } = testBed();
  const encode = vi.fn((json: string) => json);
  const onWriteFailed = vi.fn();
  const record = own(
    new StoredRecord({ path, clock, codec: { encode, decode: (text) => text }, onWriteFailed }),
  );
  const change = (key: string, value: unknown) => {
    record.entries.set(key, value);
    record.save();
  };
  const files = () =>
    Object.fromEntries(readdirSync(folder).map((name) => [name, readFileSync(join(folder, name), 'utf8')]));
  return {
    record,
    path,
    clock,
    change,
    encode,
    onWriteFailed,
    files,
    end: () => record[Symbol.asyncDispose](),
  };
}

test('a burst of changes costs one write, 300 ms after the last', async () => {
  const { clock, change, encode, files, end } = setUp();
  for (let step = 1; step <= 3; step++) {
    change('step', step);
    await clock.advance(299);
  }
  expect(encode).not.toHaveBeenCalled();
  await clock.advance(1);
  expect(encode).toHaveBeenCalledOnce();
  await end();
  expect(encode).toHaveBeenCalledOnce();
  expect(files()).toEqual({ state: '{"step":3}' });
});

test('changes that never pause are written every second', async () => {
  const { clock, change, files } = setUp();
  for (let step = 1; step <= 10; step++) {
    change('step', step);
    await clock.advance(200);
    if (step % 5 === 0) await expect.poll(files).toEqual({ state: `{"step":${step}}` });
  }
});

test('a write under way gives way to a synchronous one that overtook it', async () => {
  const { record, clock, change, encode, files, end } = setUp();
  change('age', 'old');
  encode.mockImplementationOnce((json) => {
    queueMicrotask(() => {
      record.entries.set('age', 'new');
      record.saveSync();
    });
    return json;
  });
  await clock.advance(300);
  await end();
  expect(encode).toHaveBeenCalledTimes(2);
  expect(files()).toEqual({ state: '{"age":"new"}' });
});

test('what is unwritten at the end is written, and so is a change after it', async () => {
  const { record, change, files, end } = setUp('{"kept":1}');
  await record.load();
  change('late', 2);
  await end();
  expect(files()).toEqual({ state: '{"kept":1,"late":2}' });
  change('later', 3);
  expect(files().state).toContain('"later":3');
});

test.each(['{"token":"secret', '["secret"]'])(
  'the unusable file %s is copied aside before the first write',
  async (content) => {
    const { record, clock, change, files, end } = setUp(content);
    const failure = await record.load().catch(String);
    expect(failure).toContain('SyntaxError');
    expect(failure).not.toContain('secret');
    expect(files()).toEqual({ state: content });

    record.saveSync();
    change('fresh', true);
    await end();
    expect(files()).toEqual({ state: '{"fresh":true}', [`state.unreadable-${clock.now()}`]: content });
  },
);

test('an unusable file stays as it is when it cannot be copied', async () => {
  const { record, path, clock, onWriteFailed } = setUp('damaged');
  await record.load().catch(() => {});
  mkdirSync(`${path}.unreadable-${clock.now()}`);
  record.saveSync();
  expect(onWriteFailed).toHaveBeenCalledOnce();
  expect(readFileSync(path, 'utf8')).toBe('damaged');
});

test('a failed write is told, and made up for at the end', async () => {
  const { record, path, onWriteFailed, files, end } = setUp();
  mkdirSync(path);
  record.entries.set('key', 1);
  record.saveSync();
  expect(onWriteFailed).toHaveBeenCalledOnce();
  rmdirSync(path);
  await end();
  expect(files()).toEqual({ state: '{"key":1}' });
});
