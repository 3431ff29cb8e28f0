import fs from 'node:fs';
import { basename } from 'node:path';
import { spyOnNode } from './spy-on-node';

/** As on Windows while another program has a file of this name open for itself. Gives the function that ends it. */
export function holdFile(name: string): () => void {
  const { readFileSync: read } = fs;
  const held = spyOnNode(fs, 'readFileSync').mockImplementation((...args) => {
    if (basename(String(args[0])) === name) throw Object.assign(new Error('held'), { code: 'EBUSY' });
    return read(...args);
  });
  return () => held.mockRestore();
}
