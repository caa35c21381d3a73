/*
 * Opens the survey of an activity on the platform and records the answer on the device. The
 * survey's id is the activity's group, the same key by which isAnswered later looks it up.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import { groupOf } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { sysData } from '#state/sys-data';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { viewManage } from '#ui/views/view-manage';
import { noteAnswer } from './answered';

/** Leads to a survey, which the platform shows. */
export class QuestionnaireView extends ActivityViewObject {
  text = ref(Label);

  override init(activityId: number): void {
    super.init(activityId);
    this.text.text = sysData.sysActivity.activityConfigs.get(activityId)?.iconText ?? '';
  }

  onclickSurvey(): Promise<void> {
    const survey = groupOf(this._activityId);
    // Resolves whatever code comes back, so a failed survey doesn't keep the caller waiting.
    return new Promise(done => {
      cvSdk.toServey({ survey_id: survey }, ({ code, msg }) => {
        if (msg) viewManage.showTips(msg);
        // Once is enough: without its dot the button goes.
        if (code === HttpCode.OK) {
          // Noted before the dot is put out, so that isAnswered already agrees when the dot is
          // worked out anew.
          noteAnswer(survey);
          tellActivityRed(this._activityId, false);
        }
        done();
      });
    });
  }
}
