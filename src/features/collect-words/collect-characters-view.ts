import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { markForToday } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem, type PropRecord } from '#ui/widgets/prop-item';

/** In the device store: the player wants to see no more of the window today. */
export const QUIET_TODAY = 'collect_characters_tips';

/** The characters that the player has. */
export class CollectCharactersView extends HalfFullScreenView {
  content = ref(Node);
  todayNoTipsToggle = ref(Toggle);

  init(items: readonly PropRecord[]): void {
    PropItem.showItems(this.content, items);
  }

  override close(): void {
    if (this.todayNoTipsToggle.checked) markForToday(QUIET_TODAY);
    super.close();
  }
}
