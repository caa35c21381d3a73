/*
 * Copies an id as text on WeChat; other hosts show a tip.
 */
import { host } from '#host/current';
import { viewManage } from '../../views/view-manage';

export async function copyId(id: number): Promise<void> {
  if (host.kind === 'wechat') await host.clipboard?.write(String(id));
  else viewManage.showTips('浏览器暂未实现复制');
}
