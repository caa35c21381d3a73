/*
 * Opens the shop by its path and runs init on its view.
 */
import { viewManage } from '#ui/views/view-manage';

export const openShop = () => viewManage.open('view/cross_arena/shop', view => view.init());
