/*
 * Letter case is free, but the version digit, the variant digit and the full length are enforced.
 */
import { cases } from '../cases.fixture';
import { isValidUUID } from './uuid';

cases(
  isValidUUID,
  [['123E4567-E89B-42D3-A456-426614174000'], true],
  [['FFFFFFFF-FFFF-FFFF-FFFF-FFFFFFFFFFFF'], true],
  [['123e4567-e89b-02d3-a456-426614174000'], false],
  [['123e4567-e89b-42d3-c456-426614174000'], false],
  [['123e4567-e89b-42d3-a456-426614174000x'], false],
);
