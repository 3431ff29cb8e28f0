/*
 * Registers `recordOutput` as a hook that runs before each test.
 */
import { beforeEach } from 'vitest';
import { recordOutput } from './recorded-output';

beforeEach(recordOutput);
