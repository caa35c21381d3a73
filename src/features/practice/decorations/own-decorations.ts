import type { PracticeDecoration } from '#messages/records/practice';
import { gameApi, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { pratice_deco_type } from '../rows';
import { areas } from '../rules';
import type { RoomKind } from '../shown-room';

/** What the player has to dress his room with, and what stands in others. */
export class OwnDecorations {
  getDecoInfo(decoration: number): PracticeDecoration | undefined {
    return playerData.pratice.sPraticeData?.deco.find(({ id }) => id === decoration);
  }

  getAllDecoStarById(id: number): number {
    return this.getDecoInfo(id)?.star ?? 0;
  }

  /** Free ones in an area, from 1 on. */
  getDecoByPos(spot: number, kind: RoomKind | 0): PracticeDecoration[] {
    const { deco = [] } = playerData.pratice.roomOf(kind) ?? {};
    const isFree = (id = 0) => sysData.sysHome.getPratiseDecoraConf(id)?.type === pratice_deco_type.deco;
    return deco.filter(({ id, pos }) => pos === spot && isFree(id));
  }

  /** The same for the whole room. */
  standingIn(kind: RoomKind | 0): PracticeDecoration[] {
    return areas.flatMap((_, i) => this.getDecoByPos(i + 1, kind));
  }

  /** What is in use on a fixed place: the one that everybody has, unless another one has taken its place. */
  getCurShowDeco(type: pratice_deco_type): PracticeDecoration {
    const rows = sysData.sysHome.getPratiseDecoraConfByType(type);
    const own = rows.map(({ id }) => this.getDecoInfo(id)).find(each => (each?.pos ?? 0) > 0);
    return own ?? { id: rows.find(({ tacitly }) => tacitly)?.id, pos: 1 };
  }

  /** Whether it can be seen in his room. */
  isShown(id: number): boolean {
    const type = sysData.sysHome.getPratiseDecoraConf(id)?.type;
    if (!type || type === pratice_deco_type.deco) return (this.getDecoInfo(id)?.pos ?? 0) > 0;
    return this.getCurShowDeco(type).id === id;
  }

  /** Before the first answer nobody knows which of them he has. */
  canRaise(id: number): boolean {
    if (!playerData.pratice.sPraticeData) return false;
    const row = sysData.sysHome.getPratiseDecoraStarConf(id, this.getAllDecoStarById(id) + 1);
    return !!row && playerData.bag.getAmount(row.consume[0]) >= row.consume[1];
  }

  /** Kinds of decorations of which one could be unlocked or raised. */
  getDecoRed(): boolean[] {
    return Object.values(pratice_deco_type).map(type =>
      sysData.sysHome.getPratiseDecoraConfByType(type).some(({ id }) => this.canRaise(id)),
    );
  }

  // What has changed

  #change(decoration: PracticeDecoration): void {
    const { sPraticeData: self } = playerData.pratice;
    if (!self) return;
    const others = self.deco.filter(({ id }) => id !== decoration.id);
    self.deco = [...others, { ...this.getDecoInfo(decoration.id!), ...decoration }];
    overallEventTarget.emit('PraticeChangeRoom');
  }

  updateDecoStar(id: number, star: number): void {
    this.#change({ id, star });
  }

  /** So far from the middle of an area; nowhere for 0. */
  setDecoShow(id: number, pos: number, x: number, y: number): void {
    this.#change({ id, pos, x, y });
  }

  /** One has taken the fixed place of another. */
  changeKeepDecoId(id: number, previous: number, pos: number): void {
    const row = sysData.sysHome.getPratiseDecoraConf(id);
    const { sPraticeData: self } = playerData.pratice;
    if (!row || !self) return;
    const pictures = [...self.ndeco];
    pictures[row.type - 1] = row.mapIcon;
    self.ndeco = pictures;
    // Those that everybody has are no property.
    if (this.getDecoInfo(previous)) this.#change({ id: previous, pos: 0 });
    if (this.getDecoInfo(id)) this.#change({ id, pos });
    overallEventTarget.emit('PraticeChangeRoom');
  }

  // Requests

  async upgradeDeco(id: number): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDecoUpgrade(id));
    if (!reply) return false;
    const { costList, star = 1 } = reply;
    void playerData.bag.resultData(costList);
    const worthAt = (level: number) => sysData.sysHome.getPratiseDecorateAttrConf(level)?.strength ?? 0;
    playerData.attr.addOrreduce(worthAt(star) - worthAt(star - 1));
    this.updateDecoStar(id, star);
    tellRed(RedPointType.home);
    return true;
  }

  /** On its fixed place. */
  async showDefaultDeco(id: number): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDefaultDeco(id));
    if (!reply) return false;
    this.changeKeepDecoId(id, reply.lastid ?? 0, 1);
    this.#askYields();
    return true;
  }

  /** So far from the middle of an area; away with it for 0. */
  async placeDecoration(id: number, pos: number, x = 0, y = 0): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDecoChange(pos, id, x, y));
    if (!reply) return false;
    this.setDecoShow(id, reply.pos ?? 0, reply.x ?? 0, reply.y ?? 0);
    this.#askYields();
    return true;
  }

  /** Only the server knows what the decorations that are shown do together. */
  #askYields(): void {
    void playerData.pratice.goHomeById(true);
  }
}
