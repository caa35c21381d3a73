import type { ManorThief } from '#messages/records/manor';
import { viewManage } from '#ui/views/view-manage';
import type { ManorOwner } from '../screen/manor-field';

/** Who he is, and what can be done about him. */
export function openRepellInfoView(owner: ManorOwner, thief: ManorThief): void {
  viewManage.open('view/home/park/manor/repell_again_view', view => view.init(owner, thief));
}
