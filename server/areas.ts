import { DAY, dayNumber, dayStart } from '#startup/game-calendar';
import { AreaStatus } from '#startup/web-server/enums';

const names = [
  '晨光草原',
  '星落湖畔',
  '风语峡谷',
  '翡翠森林',
  '银月港湾',
  '落日沙丘',
  '云上之城',
  '水晶洞窟',
  '红枫小镇',
  '雷鸣高地',
  '霜雪边境',
  '蔷薇庄园',
  '古树之心',
  '珊瑚海岸',
  '萤火沼泽',
  '巨石平原',
  '彩虹瀑布',
  '极光冰原',
  '麦浪田野',
  '龙眠山谷',
  '琥珀街市',
  '迷雾群岛',
  '灯塔海角',
  '勇者广场',
];

/** One that players can only stay in, one under maintenance, one that has yet to open. */
const special = new Map<number, AreaStatus>([
  [3, AreaStatus.Full],
  [5, AreaStatus.Under],
  [9, AreaStatus.Wait],
]);

export interface Area {
  serverId: number;
  name: string;
  host: string;
  gatePort: number;
  /** Server seconds. */
  openDt: number;
  status: AreaStatus;
}

export const RECOMMENDED = names.length;
export const CONNECT_PORT = 3010;

/** 1 on the day on which the player's area opened. */
export function serverDay(
  { serverId }: { serverId: number },
  { now, areas }: { now: number; areas: readonly Area[] },
) {
  const opening = areas.find(area => area.serverId === serverId)?.openDt ?? now;
  return dayNumber(now) - dayNumber(opening) + 1;
}

/** Newest first. The newest opened when this server was first started, each older one a week earlier. */
export function areas(firstStart: number): Area[] {
  const opening = dayStart(dayNumber(firstStart));
  return names
    .map((name, index) => ({
      serverId: index + 1,
      name: `${index + 1}服 ${name}`,
      host: '',
      gatePort: 0,
      openDt: opening - (names.length - index - 1) * 7 * DAY,
      status: special.get(index + 1) ?? AreaStatus.OK,
    }))
    .reverse();
}
