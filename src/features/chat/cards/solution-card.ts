import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { CardOf } from '#state/chat-cards';
import type { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { PropItem } from '#ui/widgets/prop-item';
import { CardPanel } from './card-panel';

/** What is shared is a group of skills. */
const SKILLS = 1;

/** The skills or pets that somebody fights with. */
export class ChatSolutionItem extends CardPanel<typeof ChatMsgType.SOLUTION> {
  solutionName = ref(Label);
  items = refs(PropItem);

  draw({ data: { ids = [], name = '', soluType } = {} }: CardOf<typeof ChatMsgType.SOLUTION>): void {
    // Pets are items themselves; skills have items that stand for them.
    const itemOf = (id: number) => sysData.sysSkill.findById(id)?.item ?? 0;
    this.init(soluType === SKILLS ? ids.map(itemOf) : ids, name);
  }

  /** By items; 0 is an empty place. */
  init(ids: readonly number[], name: string): void {
    this.solutionName.text = name;
    for (const [i, cell] of this.items.entries()) {
      const itemId = ids[i] ?? 0;
      cell.setData({ itemId, amount: 1 }, false, itemId !== 0);
      cell.setLockIcon(i >= ids.length);
    }
  }
}
