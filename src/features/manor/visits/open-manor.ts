import { viewManage } from '#ui/views/view-manage';
import { openManorShop } from '../goods/manor-shop-view';
import type { ManorView } from '../screen/manor-view';

/** The player's manor and, over it, the one that he wants to visit; for one of its goods the shop alone. */
export function openManor(argument?: unknown): void {
  if (typeof argument === 'number') {
    openManorShop();
    return;
  }
  const { id, name } = (argument ?? {}) as { id?: number; name?: string };
  const visit = (view: ManorView) => {
    if (id) view.visitOtherManor(id, name);
  };
  const path = 'view/home/park/manor/manor_view';
  const open = viewManage.bringToFront<ManorView>(path, () => true);
  if (open) visit(open);
  else viewManage.open(path, visit);
}
