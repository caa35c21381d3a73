/*
 * Sends out change events though nothing has changed, and reports which lines of the topmost
 * view's picture vanish. Lists are first scrolled and numbers typed, so a redraw that loses the
 * player's place shows up in `look`. Suspicious lines are tried again before they are reported,
 * and at the end the lists and inputs that still exist get back their former offsets and numbers.
 */
import type { Node } from '#engine/node';
import { ScrollView } from '#engine/ui/scroll-view';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { CommonNumberInput } from '#ui/common/quantity/common-number-input';
import { viewManage } from '#ui/views/view-manage';
import type { Play } from '../bench';
import { pictureOf } from '../explorer';

/** All of them, though nothing has changed. */
function tellNews(): void {
  const { bag, activityData } = playerData;
  for (const { id } of sysData.sysItem.getAllItems())
    overallEventTarget.emit('BagItemChange', { id, num: bag.getAmount(id) });
  for (const id of activityData.activityMap.keys()) overallEventTarget.emit('ActivityRecordChange', id);
  overallEventTarget.emit('CycleTimeChange', 0);
  overallEventTarget.emit('TaskUpdate');
  for (const event of ['AttrChange', 'ChangeFuncIcon', 'ShopInfoUpdate', 'UpdateActivityRecharge'] as const)
    overallEventTarget.emit(event);
  tellRed(...Object.values(RedPointType));
}

const partsOf = <T extends ScrollView | CommonNumberInput>(view: Node, type: new () => T): T[] =>
  view.getComponentsInChildren(type).filter(({ node }) => node.activeInScene);

/** What shows, and where the lists stand. */
const look = (view: Node): string[] => [
  ...pictureOf(view),
  ...partsOf(view, ScrollView).map(({ node, offset: { x, y } }) =>
    [node.parent?.name, node.name, 'at', Math.round(x), Math.round(y)].join(' '),
  ),
];

/** Scrolls all lists of the topmost view and types into its number inputs. Answers what is gone once news have come. */
export async function hearNews(play: Play): Promise<string[]> {
  const view = viewManage.getTopView()!.node;
  // On the home screen things move by themselves.
  if (view.name === 'homeView') return [];
  const scrolled = partsOf(view, ScrollView).map(scroll => ({ scroll, before: scroll.offset }));
  const typed = partsOf(view, CommonNumberInput).map(input => ({ input, before: input.getNum() }));
  const missing = async (tell: () => void): Promise<string[]> => {
    for (const { scroll } of scrolled) {
      // Halfway, so that a jump back to the start shows. A largest offset of 301 gives 151.
      const { x, y } = scroll.maxOffset;
      scroll.scrollToOffset({ x: Math.round(x / 2), y: Math.round(y / 2) });
    }
    // Rounded up, so that an own number of 1 gives 1 and not 0.
    for (const { input } of typed) input.edit.typed(String(Math.ceil(input.ownNum / 2)));
    await play.run(0.1);
    const right = look(view);
    tell();
    await play.run(0.2);
    // A view that closes on the news counts as unchanged.
    const shown = view.ending || !view.parent ? right : look(view);
    return right.filter(line => !shown.includes(line));
  };
  let moved = await missing(tellNews);
  // Clocks and effects move without news, and not each time alike.
  for (let i = 0; i < 2 && moved.length > 0; i++) {
    // A line stays suspect only if it vanishes with the news again and not without them. If `a`
    // and `b` were gone, and `a` goes in silence too, only `b` is left.
    const restless = await missing(() => {});
    const again = await missing(tellNews);
    moved = moved.filter(line => again.includes(line) && !restless.includes(line));
  }
  if (view.ending) return [];
  for (const { scroll, before } of scrolled) if (scroll.valid) scroll.scrollToOffset(before);
  for (const { input, before } of typed) if (input.valid) input.edit.typed(String(before));
  return moved;
}
