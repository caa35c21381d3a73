import { refusesAll } from '#server/testing/dishonest';

const BADGE = 8001;
const ROLE = 'connector.roleHandler';

refusesAll([
  ['a career before its time', `${ROLE}.onCareerAdvance`, { iCareer: 13 }],
  ['a career that does not exist', `${ROLE}.onCareerAdvance`, { iCareer: 99 }],
  ['a way back to where he is', `${ROLE}.onCareerReset`, {}],
  ['a talent of another career', `${ROLE}.onTalantAllot`, { iTalentType: 3, iTalentPos: 1 }],
  ['a talent that is still closed', `${ROLE}.onTalantAllot`, { iTalentType: 1, iTalentPos: 6 }],
  ['levels of a stamp that he lacks', `${ROLE}.onAwakenUpgrade`, { iStampId: 2, iLv: 1 }],
  ['more levels than a stamp has', `${ROLE}.onAwakenUpgrade`, { iStampId: 1, iLv: 99 }],
  ['no levels at all', `${ROLE}.onAwakenUpgrade`, { iStampId: 1, iLv: 0 }],
  ['a look where another kind belongs', 'connector.equipHandler.skinSortSet', { typeToSort: { 1: BADGE } }],
  ['a kind of look that does not exist', 'connector.equipHandler.skinSortSet', { typeToSort: { 99: 1 } }],
  [
    'equipment that he never held as a look',
    'connector.equipHandler.skinSortSet',
    { typeToSort: { 1: 106 } },
  ],
  ['the look of a later career', 'connector.equipHandler.skinSortSet', { typeToSort: { 12: 9 } }],
]);
