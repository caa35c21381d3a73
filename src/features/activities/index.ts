import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { takeActivityState } from './state-push';

export default feature({
  pushes: {
    pushActivityTaskDetail: takeActivityState,
    pushActivityDetail: ({ activityId = 0, msg = '' }) =>
      overallEventTarget.emit('PushActivityDetail', { activityId, msg }),
  },
});
