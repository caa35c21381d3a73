import { overallEventTarget } from '#state/overall-event-target';
import type { ViewObject } from '#ui/views/view-object';

/** Who loses his guild has no use for its windows. */
export function closeWithGuild(view: ViewObject): void {
  for (const event of ['DissolveGuild', 'KickOutGuild'] as const)
    overallEventTarget.on(event, view.close, view);
}
