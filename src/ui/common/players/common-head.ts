/*
 * Draws a head picture with a frame around it and opens the player's details on a tap. `init`
 * serves players, `initMonster` and `initSpecialHead` serve pictures without a frame or a tap, and
 * `initFighter` picks between them by `role_type`. Still pictures go into the sprites, while
 * animated ones become children of the same nodes, so each drawing first removes the children.
 * `init` stores the id, server and clickability that `onclickButton` reads later.
 */
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { FighterRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { sysData } from '#state/sys-data';
import { setLayer, setPrefab, setSprite } from '#state/utils';

/** Ids up to here are no players. */
const LAST_RESERVED = 100;
/** Stands for players who fight by themselves. */
const ROBOT = 9999;
const ANIMATED = 1;
/** Monsters of this kind look like players. */
const PLAYER_LIKE = 5;

/** The head that a player has chosen. */
export function drawHead(icon: Sprite, headId: number, roleType: number): void {
  const row = sysData.sysSet.getHeadRefById(headId, roleType);
  if (row) drawPicture(icon, DRD.icon.headIcon + row.picture, row.hType === ANIMATED);
}

function drawPicture(icon: Sprite, path: string, isAnimated: boolean): void {
  // An animated head is a child of the icon, so it would stay on top of the next picture if it
  // were not removed here.
  icon.node.destroyAllChildren();
  if (isAnimated) {
    icon.frame = null;
    void setPrefab(icon.node, path);
  } else void setSprite(icon, path);
}

/** A player's head in its frame. A tap shows who it is. */
export class CommonHead extends Component {
  iconbg = ref(Sprite);
  icon = ref(Sprite);
  uid = 0;
  head = 0;
  headF = 0;
  clicktype = false;
  /** No duel can be asked for from the player's details. */
  cutBattle = false;
  server_id = 0;

  init(
    playerId: number | undefined,
    head: string | number | undefined,
    frame = 0,
    roleType = 1,
    isClickable = true,
    serverId = 0,
  ): void {
    // Clears the old frame before the id is checked, so a reused head without a player shows none.
    this.showFrame(0);
    this.server_id = serverId;
    if (!playerId) {
      CCError('头像参数错误-', playerId, head, frame);
      return;
    }
    this.uid = playerId;
    this.headF = frame;
    this.clicktype = isClickable;
    // A missing or empty head becomes 1 and '2' becomes 2, while 0 or text without a leading
    // number draws no picture.
    this.head = Number.parseInt(String(head ?? '') || '1', 10);
    if (this.head) drawHead(this.icon, this.head, roleType);
    const isOwn = playerId === playerData.getPlayerId();
    // For the own player the `frame` argument is ignored in favour of the one that is worn, though
    // `headF` keeps the argument.
    this.showFrame(isOwn ? playerData.getHeadF(playerData.role?._roleData.equipSkinSet) : frame);
  }

  /** A player or a monster. */
  initFighter({ id = 0, head, skins, role_type }: FighterRecord): void {
    if (role_type) this.init(id, head, playerData.getHeadF(skins), role_type);
    else this.initMonster(id);
  }

  initMonster(monsterId: number): void {
    const monster = sysData.sysMonster?.findMonsterById(monsterId);
    const folder = monster?.monsterType === PLAYER_LIKE ? DRD.icon.headIcon : DRD.icon.bossIcon;
    this.initSpecialHead(monster ? folder + monster.icon : '');
  }

  initSpecialHead(picture: string): void {
    this.showFrame(0);
    this.clicktype = false;
    if (picture) drawPicture(this.icon, picture, false);
  }

  onclickButton(): void {
    const { uid, clicktype } = this;
    // Id 100 is still refused and 101 is the first that opens details, apart from the robot and
    // the player's own id.
    if (!clicktype || uid <= LAST_RESERVED || uid === ROBOT || uid === playerData.getPlayerId()) return;
    gameApi.setApi.getPlayerDetailInfo(uid, this.server_id, this.cutBattle);
  }

  /** Another one than the player wears, such as one that he tries on. */
  showFrame(id: number): void {
    const row = id ? sysData.sysSet.findByIdSumRef(id) : undefined;
    const { node } = this.iconbg;
    node.active = !!row;
    node.destroyAllChildren();
    // Whatever is still loading belongs to the frame before.
    const isWanted = beginLoad(node);
    if (!row) return;
    const hasLight = row.effects === '1';
    // Effects '0' and '1' are still pictures for the sprite; any other value names a prefab, so
    // the sprite is switched off while its node stays active to show the child.
    this.iconbg.enabled = hasLight || row.effects === '0';
    if (this.iconbg.enabled) void setSprite(this.iconbg, DRD.icon.aspect + row.icon, null, hasLight);
    else void this.#animateFrame(row.effects, isWanted);
  }

  async #animateFrame(name: string, isWanted: () => boolean): Promise<void> {
    const { node } = this.iconbg;
    const prefab = await resources.load('prefab', DRD.spine.boaderAni + name);
    if (prefab instanceof Error) {
      CCError(prefab.message, name);
      return;
    }
    // During the load the node may have ended or another `showFrame` may have run; adding the
    // child then would put an outdated frame on it.
    if (node.ending || !isWanted()) return;
    const frame = instanceOf(prefab);
    node.addChild(frame);
    setLayer(frame, node);
  }
}
