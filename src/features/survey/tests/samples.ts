/*
 * Shows the survey's view with a fixed activity id, for debugging.
 */
import type { Samples } from '#debug/samples';
import type { QuestionnaireView } from '../questionnaire-view';

export default {
  'view/questionnaireView': (view: QuestionnaireView) => {
    view.init(1_200_001);
    view.show();
  },
} satisfies Samples;
