import { isAdmitted } from '#startup/admission';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import type { WebReply } from '#startup/web-server/http-util';
import { type Area, playerData } from '#state/player-data';
import { viewManage } from '../views/view-manage';
import { findAreaData, isClosed, readAreaList, withPort } from './areas';

/** The area as the web server tells of it now: the list may be hours old. */
async function areaNow(area: Area): Promise<Area> {
  cvSdk.peApi._getServerListCache = undefined;
  const { code, data } = await new Promise<WebReply>(resolve => cvSdk.getServerList(resolve));
  if (code !== HttpCode.OK) return area;
  const list = readAreaList(data ?? {});
  const found = findAreaData(area.serverId, list.areas);
  if (!found) return area;
  playerData.currentAreaList = list;
  return withPort(found, list);
}

/** The area, unless it does not let the player in: then he hears of it. The server knows better than the list. */
export async function openAreaNow(area: Area): Promise<Area | undefined> {
  const now = await areaNow(area);
  if (!isClosed(now)) return now;
  viewManage.netLoad();
  const isOpen = await isAdmitted(now);
  viewManage.endShortLoad();
  if (isOpen) return now;
  cvSdk.showTips('该服务器正在维护或尚未开放，请稍后再试');
  return undefined;
}
