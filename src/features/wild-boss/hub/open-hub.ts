import { viewManage } from '#ui/views/view-manage';
import type { WildBossViewType } from './wild-boss-view-type';

/** The way to all bosses, with one of them or a tab in front. */
export function openBossHub(bossId = 0, tab?: WildBossViewType): void {
  viewManage.open('view/wild_boss/hub', view => view.init(bossId, tab));
}
