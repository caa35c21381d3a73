// An activity that asks for the player's opinion. On the screen: 问卷调查.

import { groupOf } from '#state/activities';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { isAnswered } from './answered';

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.QUESTION_SURVEY]: {
      view: 'view/questionnaireView',
      button: { needsDot: true },
      isRed: ({ actId }) => (isAnswered(groupOf(actId)) ? false : undefined),
      ignoresFlag: true,
    },
  },
});
