// The player's own name, sex, head and looks. On the screen: 角色.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';

declare module '#state/event-payloads' {
  interface EventPayloads {
    ChangePlayerSex: [];
  }
}

/** Of the settings window. */
const FASHIONS = 1;

/** Views that show the player hear of it once his role is as the server has it. */
function tellAll(): void {
  for (const event of ['ChangePlayerName', 'ChangePlayerSex', 'ChangeHeadIcon', 'SkinSetChange'] as const)
    overallEventTarget.emit(event);
}

export default feature({
  returned: () => viewManage.scheduleOnce(tellAll),
  opens: {
    [Functions.LOOKS]: () => viewManage.open('view/set/set_main_view', view => view.initOpenInd(FASHIONS)),
  },
});
