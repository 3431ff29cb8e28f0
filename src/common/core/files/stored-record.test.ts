/*
 * Drives a `StoredRecord` against real files in a temporary folder, while the test moves the clock
 * by hand. `setUp` builds the record and gives two views of the result: `files` shows what is on
 * disk now, and `nextEntries` loads a second record from the same path, as after a restart. Disk
 * work doesn't follow the test's clock, so results that come without an awaited `end` are polled.
 * Failures come from mocked file calls or from folders that stand where a file should go.
 */
import fs, { mkdirSync, readdirSync, readFileSync, rmdirSync, utimesSync, writeFileSync } from 'node:fs';
import promises from 'node:fs/promises';
import { join } from 'node:path';
import { holdFile } from '@corvantile/testing/hold-file';
import { spyOnNode } from '@corvantile/testing/spy-on-node';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test, vi } from 'vitest';
import { StoredRecord } from './stored-record';

/** As Windows does while another program has the file open. Gives the function that ends it. */
function holdFiles(): () => void {
  // `EPERM` is among the codes that `isHeld` accepts, so the record waits and tries again before
  // it reports a failure.
  const rename = spyOnNode(fs, 'renameSync').mockImplementation(() => {
    throw Object.assign(new Error('held'), { code: 'EPERM' });
  });
  return () => void rename.mockReset();
}

/**
 * Without `content` there is no file, as at a first start. Nothing is loaded here, so a test that
 * counts on what the file has must call `load` itself.
 */
function setUp(content?: string) {
  const folder = tempFolder();
  const path = join(folder, 'state');
  if (content !== undefined) writeFileSync(path, content);
  const { clock, own } = testBed();
  // The text passes through unchanged, so files stay readable JSON, while the calls count how
  // often content was taken for a write.
  const encode = vi.fn((json: string) => json);
  const onWriteFailed = vi.fn();
  const record = own(
    new StoredRecord({ path, clock, codec: { encode, decode: (text) => text }, onWriteFailed }),
  );
  const change = (key: string, value: unknown) => {
    record.set(key, value);
    record.save();
  };
  const files = () =>
    Object.fromEntries(readdirSync(folder).map((name) => [name, readFileSync(join(folder, name), 'utf8')]));
  /** What the next start finds. */
  const nextEntries = async () => {
    // This record needs no codec, because the one above leaves the text as it is.
    const next = own(new StoredRecord({ path, clock, onWriteFailed }));
    await next.load();
    return Object.fromEntries(next.entries);
  };
  return {
    record,
    path,
    clock,
    change,
    encode,
    onWriteFailed,
    files,
    nextEntries,
    end: () => record[Symbol.asyncDispose](),
  };
}

test('a burst of changes costs one write, 300 ms after the last', async () => {
  const { clock, change, encode, files, end } = setUp();
  // The changes fall at 0, 299 and 598 ms, and each restarts the delay of 300 ms. The write is due
  // at 898 ms, before the limit of 1000 ms could force it.
  for (let step = 1; step <= 3; step++) {
    change('step', step);
    await clock.advance(299);
  }
  expect(encode).not.toHaveBeenCalled();
  await clock.advance(1);
  expect(encode).toHaveBeenCalledOnce();
  // Nothing is unwritten by now, so disposal must not encode again.
  await end();
  expect(encode).toHaveBeenCalledOnce();
  expect(files()).toEqual({ state: '{"step":3}' });
});

test('changes that never pause are written every second', async () => {
  const { clock, change, files } = setUp();
  // With 200 ms between changes the delay of 300 ms never runs out. Only the limit of 1000 ms
  // brings a write, after steps 5 and 10.
  for (let step = 1; step <= 10; step++) {
    change('step', step);
    await clock.advance(200);
    if (step % 5 === 0) await expect.poll(files).toEqual({ state: `{"step":${step}}` });
  }
});

test('a write under way gives way to a synchronous one that overtook it', async () => {
  const { record, clock, change, encode, files, end } = setUp();
  change('age', 'old');
  // The microtask runs once the write has taken the old content and yields, so `saveSync`
  // overtakes it and its `isNewest` turns false. Only the first encoding does this, as `saveSync`
  // encodes too and would queue itself without end.
  encode.mockImplementationOnce((json) => {
    queueMicrotask(() => {
      record.set('age', 'new');
      record.saveSync();
    });
    return json;
  });
  await clock.advance(300);
  await end();
  expect(files()).toEqual({ state: '{"age":"new"}' });
});

test('what is unwritten at the end is written, and so is a change after it', async () => {
  const { record, change, files, nextEntries, end } = setUp('{"kept":1}');
  await record.load();
  change('late', 2);
  await end();
  expect(files()).toEqual({ state: '{"kept":1,"late":2}' });
  // After disposal `save` acts as `saveSync`, so the change is on disk when the call returns.
  change('later', 3);
  expect(await nextEntries()).toEqual({ kept: 1, late: 2, later: 3 });
});

test('a synchronous save neither waits for a busy disk nor is lost with the process', async () => {
  const { record, change, files, nextEntries, end } = setUp('{"age":"old"}');
  await record.load();
  const isAnswering = Promise.withResolvers<void>();
  const { writeFile } = promises;
  spyOnNode(promises, 'writeFile').mockImplementation(async (...args) => {
    await isAnswering.promise;
    await writeFile(...args);
  });
  const write = spyOnNode(fs, 'writeFileSync');
  record.set('age', 'new');
  record.saveSync();
  // One synchronous write without options, so none such as `flush` makes it wait for the disk.
  expect(write.mock.calls.map(([, , options]) => options)).toEqual([undefined]);
  expect(files()).toMatchObject({ state: '{"age":"old"}' });
  expect(await nextEntries()).toEqual({ age: 'new' });

  change('age', 'newest');
  // Not awaited, because the write inside is still blocked. Disposal calls `saveSync` before its
  // first wait, so the next record already finds the change.
  const ended = end();
  expect(await nextEntries()).toEqual({ age: 'newest' });
  isAnswering.resolve();
  await ended;
  expect(files()).toEqual({ state: '{"age":"newest"}' });
});

// With 1 the `.newest` file is the younger one and has to fail by its content. With -1 its content
// is sound, but its age rules it out.
test.each([
  ['empty', '', 1],
  ['cut short', '{"age":"ne', 1],
  ['outdated', '{"age":"older"}', -1],
])('a newest state that is %s leaves the one before', async (_, content, secondsLater) => {
  const { path, nextEntries } = setUp('{"age":"old"}');
  writeFileSync(`${path}.newest`, content);
  const changedAt = Date.now() / 1000 + secondsLater;
  utimesSync(`${path}.newest`, changedAt, changedAt);
  expect(await nextEntries()).toEqual({ age: 'old' });
});

test.each(['{"token":"secret', '["secret"]'])(
  'the unusable file %s is copied aside before the first write',
  async (content) => {
    const { record, clock, change, files, end } = setUp(content);
    const failure = await record.load().catch(String);
    expect(failure).toContain('SyntaxError');
    expect(failure).not.toContain('secret');
    expect(files()).toEqual({ state: content });

    // The copy is made here, when content is first taken, and the record then counts as read. A
    // second copy at the same clock time would fail, as its name is taken.
    record.saveSync();
    change('fresh', true);
    await end();
    expect(files()).toEqual({ state: '{"fresh":true}', [`state.unreadable-${clock.now()}`]: content });
  },
);

test('an unusable file stays as it is when it cannot be copied', async () => {
  const { record, path, clock, onWriteFailed } = setUp('damaged');
  await record.load().catch(() => {});
  // A folder under the copy's name makes the copying fail. `saveSync` keeps that to itself, and
  // the queued write meets it again and reports it.
  mkdirSync(`${path}.unreadable-${clock.now()}`);
  record.saveSync();
  await expect.poll(() => onWriteFailed.mock.calls).toHaveLength(1);
  expect(readFileSync(path, 'utf8')).toBe('damaged');
});

test('a write waits for the program that holds the file', async () => {
  const { record, clock, onWriteFailed, files } = setUp('{"age":"old"}');
  await record.load();
  const release = holdFiles();
  record.set('age', 'new');
  record.saveSync();
  // This stays within the 4000 ms of patience in `outwaitHolder`, so no failure is due yet.
  await clock.advance(3000);
  expect(files().state).toBe('{"age":"old"}');

  release();
  await clock.advance(1000);
  await expect.poll(files).toEqual({ state: '{"age":"new"}' });
  expect(onWriteFailed).not.toHaveBeenCalled();
});

test('what a held file kept from the last write is written at the end, if it is let go in time', async () => {
  const { clock, change, files, end } = setUp('{}');
  const release = holdFiles();
  change('last', 'word');
  // Disposal waits for the held file, and that wait goes on only as the clock moves, so awaiting
  // it here would hang the test.
  const ended = end();
  await clock.advance(2000);
  release();
  await clock.advance(1000);
  await ended;
  expect(files()).toEqual({ state: '{"last":"word"}' });
});

test('a failed write is told once, and repeated until it succeeds', async () => {
  const { path, clock, change, encode, onWriteFailed, files } = setUp();
  mkdirSync(path);
  change('key', 1);
  // The retries follow the test's clock, so each look has to move it first.
  const afterAWhile = <T>(look: () => T) =>
    expect.poll(async () => {
      await clock.advance(10_000);
      return look();
    });
  // That is the first attempt and two repeats, yet the callback has run once, since `hasFailed` is
  // reset only by success.
  await afterAWhile(() => encode.mock.calls.length).toBe(3);
  expect(onWriteFailed).toHaveBeenCalledOnce();
  rmdirSync(path);
  await afterAWhile(files).toEqual({ state: '{"key":1}' });
});

// What is changed before the late read enters the map first, so `age` comes before `kept` although
// the file has them the other way round.
test.each<[string, (record: StoredRecord) => void, string]>([
  ['newer', (record) => record.set('age', 'new'), '{"age":"new","kept":1}'],
  ['assumed', (record) => record.assume('age', 'new'), '{"age":"old","kept":1}'],
  ['deleted', (record) => record.delete('age'), '{"kept":1}'],
  ['all deleted', (record) => record.clear(), '{}'],
])(
  'a file that was held throughout the start is added before it is replaced: what is %s',
  async (_, change, expected) => {
    const { record, clock, files, end } = setUp('{"kept":1,"age":"old"}');
    const release = holdFile('state');
    // The expectation is attached before the clock moves, or the rejection could count as
    // unhandled.
    const loading = expect(record.load()).rejects.toThrow('held');
    await clock.advance(10_000);
    await loading;
    change(record);
    record.save();
    release();
    // Taking the content reads the file first, now that it is free, and merges it with the change.
    await end();
    expect(files()).toEqual({ state: expected });
  },
);
