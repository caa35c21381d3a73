import { viewManage } from '#ui/views/view-manage';

export const openShop = (): void => viewManage.open('view/cross_arena/shop', view => view.init());
