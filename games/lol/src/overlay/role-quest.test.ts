/*
 * Checks that a line counts only with both a quest phrase and the given name, whatever their case.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { isAdcQuestCompleteChatLine } from './role-quest';

cases(
  isAdcQuestCompleteChatLine,
  [['Other hat die Unten-Quest abgeschlossen', 'other'], true],
  [['[All] Some Player: Bot Quest Complete', 'Other'], false],
  [['Other: on my way', 'Other'], false],
  [['Some Player: Bot Quest Complete', ''], false],
);
