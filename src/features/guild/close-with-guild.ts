import { overallEventTarget } from '#state/overall-event-target';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';

/** Who loses his guild has no use for its windows, nor for what was opened from them. */
export function closeWithGuild(view: ViewObject): void {
  const close = () => {
    viewManage.closeAbove(view);
    view.close();
  };
  for (const event of ['DissolveGuild', 'KickOutGuild'] as const) overallEventTarget.on(event, close, view);
}
