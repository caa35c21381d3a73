import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { cvSdk } from '#startup/platform/cv-sdk';
import { AreaStatus } from '#startup/web-server/enums';
import { type Area, playerData } from '#state/player-data';
import { getSecond, setLocalStorage, timeFormat } from '#state/utils';
import { openAreaNow } from './area-now';
import { CHOSEN_SERVER, findMyRole, hasNoRoom, isClosed, type RoleArea, withPort } from './areas';

/** Tells the maker's platform that the player leaves this run of the game. */
const RESTARTED = 7;

/** What a row asks of the list that holds it. */
interface ServerList {
  /** Before the game, where a choice only fills in the start screen. */
  isLogin: boolean;
  close(): void;
}

/** A row of the recent logins. */
export const RECENT = 1;

/** An area that the player can go to. */
export class ServerItem extends Component {
  /** Marks areas where the player has a role. */
  node_exist = ref(Node);
  img_full = ref(Node);
  img_new = ref(Node);
  /** Under maintenance, or before its opening. */
  img_closed = ref(Node);
  txt_server_num = ref(Label);
  txt_time = ref(Label);
  txt_level = ref(Label);
  data: Area | null = null;
  type = 0;
  role_list: readonly RoleArea[] = [];
  view: ServerList | null = null;

  setData(_index: number, type: number, data: Area | RoleArea, roles: readonly RoleArea[]): void {
    this.data = data;
    this.type = type;
    this.role_list = roles;
    this.txt_server_num.text = data.name;
    const isFull = data.status === AreaStatus.Full;
    this.img_full.active = isFull;
    this.img_closed.active = isClosed(data);
    this.img_new.active = !isFull && !isClosed(data);
    const role = type === RECENT ? (data as RoleArea) : findMyRole(data.serverId, roles);
    this.node_exist.active = role !== undefined;
    this.txt_time.node.active = role !== undefined;
    this.txt_level.text = role ? String(role.lv) : '无';
    if (role) this.txt_time.text = timeFormat(getSecond() - Math.floor(role.time / 1000));
  }

  async onClickLogin(): Promise<void> {
    const { data, view } = this;
    const { currentAreaList } = playerData;
    if (!data || !view || !currentAreaList) return;
    if (view.isLogin) {
      playerData.currentArea = withPort(data, currentAreaList);
      view.close();
      return;
    }
    if (hasNoRoom(data, this.role_list)) {
      cvSdk.showTips('服务器已爆满，请选择其他服务器');
      return;
    }
    // The running game is given up only for one that can begin.
    if (!(await openAreaNow(data))) return;
    cvSdk.upploadRoleData(RESTARTED);
    setLocalStorage(CHOSEN_SERVER, String(data.serverId));
    void playerData.restart();
  }
}
