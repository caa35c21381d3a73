import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { getNextSomeDay, setLocalStorage } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem, type PropRecord } from '#ui/widgets/prop-item';

/** In the device store: the second from which on the window comes again. */
export const HIDDEN_UNTIL = 'collect_characters_tips';

/** The characters that the player has. */
export class CollectCharactersView extends HalfFullScreenView {
  content = ref(Node);
  todayNoTipsToggle = ref(Toggle);

  init(items: readonly PropRecord[]): void {
    PropItem.showItems(this.content, items);
  }

  override close(): void {
    if (this.todayNoTipsToggle.checked) setLocalStorage(HIDDEN_UNTIL, String(getNextSomeDay(1)));
    super.close();
  }
}
