// An activity that asks for the player's opinion. On the screen: 问卷调查.

import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.QUESTION_SURVEY]: { view: 'view/questionnaireView', button: { needsDot: true } },
  },
});
