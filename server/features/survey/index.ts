import type { Feature } from '#server/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

/** The platform shows the survey, and nothing is kept of it here. */
export default {
  activities: { [ACTIVITY_MODE_TYPE.QUESTION_SURVEY]: { begin: () => ({}), isRed: () => true } },
} satisfies Feature;
