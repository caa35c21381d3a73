import { AreaStatus } from '#startup/web-server/enums';
import type { Area, AreaList } from '#state/player-data';

/** One of the player's roles with the area it lives in. */
export interface RoleArea extends Area {
  lv: number;
  /** Of the last login, in milliseconds. */
  time: number;
}

/** Under this key a choice of the player outlasts one restart. "0" after a start that failed. */
export const CHOSEN_SERVER = '__temp_select_server_id';

/** "1" once the player has accepted the agreement. */
export const AGREED = 'agree_game_user_link';

/** Of all areas but the recommended one, whose port comes with the list. */
const USUAL_PORT = 3010;

/** Of the web server's reply, in which a new player may have no `roles` at all. */
export function readAreaList({ areas, roles, recommend, connPort }: Partial<AreaList>): AreaList {
  return {
    areas: areas ?? [],
    roles: roles ?? [],
    recommend: recommend ?? 0,
    connPort: connPort ?? USUAL_PORT,
  };
}

export function findAreaData(serverId: number, areas: readonly Area[]): Area | undefined {
  return areas.find(area => area.serverId === serverId);
}

/** As the game connection needs it. */
export function withPort(area: Area, { recommend, connPort }: AreaList): Area {
  return { ...area, connPort: area.serverId === recommend ? connPort : USUAL_PORT };
}

/** The last login first. Roles whose area is gone are left out. */
export function findRoleAreas(list: AreaList): RoleArea[] {
  return list.roles
    .toSorted((a, b) => b.time - a.time)
    .flatMap(({ serverId, lv, time }) => {
      const area = findAreaData(serverId, list.areas);
      return area ? [{ ...withPort(area, list), lv, time }] : [];
    });
}

export function findMyRole(serverId: number, roles: readonly RoleArea[]): RoleArea | undefined {
  return roles.find(role => role.serverId === serverId);
}

/** Under maintenance or before its opening, as the list tells: its server may let players in all the same. */
export function isClosed({ status }: Area): boolean {
  return status === AreaStatus.Under || status === AreaStatus.Wait;
}

/** A full area lets in only those who have a role there. */
export function hasNoRoom(area: Area, roles: readonly RoleArea[]): boolean {
  return area.status === AreaStatus.Full && !findMyRole(area.serverId, roles);
}
