import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Rect } from '#engine/vec3';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Castle } from '#ui/map/castle';
import type { Owner } from '#ui/theme';
import type { CityState } from '../gvg-data';
import { GvgCwOccupyState, GvgObjectType } from '../kinds';
import type { MapPlaceRow } from '../rows';
import type { GvgMap } from './gvg-map';
import { GvgBossItem, GvgStateItem } from './gvg-markers';

/** Colours of other guilds. */
const rivals: readonly Owner[] = ['red', 'violet', 'gold'];

const CAPITAL = 4;

export function ownerOf({ occState, guildData }: CityState): Owner {
  if (occState === GvgCwOccupyState.NONE) return 'none';
  if (occState === GvgCwOccupyState.OUR_OCC) return 'blue';
  if (occState === GvgCwOccupyState.ALLY_OCC) return 'green';
  return rivals[(guildData?.guildId ?? 0) % rivals.length]!;
}

/** A place on the map that can be tapped. */
export class GvgObject extends Component {
  castle = ref(Castle);
  /** In place of a castle. */
  other = ref(Node);
  picture = ref(Sprite);
  label = ref(Label);
  gvgMap!: GvgMap;
  __crossGVGArchConfig: MapPlaceRow | undefined;
  gvgStateItem: GvgStateItem | null = null;
  gvgBossItem: GvgBossItem | null = null;
  clickCb: ((object: GvgObject) => void) | null = null;
  canClick = true;

  initGvgObject(id: number, map: GvgMap): void {
    this.gvgMap = map;
    const row = sysData.sysCrossGVG.getBuilderById(id);
    this.__crossGVGArchConfig = row;
    if (!row) return;
    const { type, name, level, model } = row;
    const isCity = type === GvgObjectType.CITY_WALL;
    this.node.name = name;
    this.castle.node.active = isCity;
    this.other.active = type === GvgObjectType.BORN || type === GvgObjectType.MINE;
    this.castle.label.text = name;
    this.label.text = name;
    if (level === CAPITAL) this.castle.node.setScale(1.3);
    if (this.other.active) void setSprite(this.picture, DRD.icon.gvgArch + model);
    this.scheduleOnce(() => this.updateItem(), 0.1);
  }

  onclick(): void {
    if (this.canClick) this.clickCb?.(this);
  }

  // Only what is in sight is drawn

  override update(): void {
    const { mainScrollView } = this.gvgMap ?? {};
    if (mainScrollView?.isScrolling() || mainScrollView?.isAutoScrolling()) this.updateItem();
  }

  getRect(): Rect {
    return this.node.worldBox;
  }

  updateItem(): void {
    const [own, seen] = [this.getRect(), this.gvgMap.getRect()];
    const isSeen =
      own.x < seen.x + seen.width &&
      own.x + own.width > seen.x &&
      own.y < seen.y + seen.height &&
      own.y + own.height > seen.y;
    this.node.opacity = isSeen ? 255 : 0;
  }

  // What stands over it

  setState(state: CityState): void {
    this.gvgStateItem ??= this.#mark(this.gvgMap.statePrefab).getComponent(GvgStateItem)!;
    this.gvgStateItem.init(state, this);
  }

  setBossState(state: CityState): void {
    this.gvgBossItem ??= this.#mark(this.gvgMap.bossStatePrefab).getComponent(GvgBossItem)!;
    void this.gvgBossItem.init(this, state);
  }

  #mark(prefab: Parameters<typeof instantiate>[0]): Node {
    const node = instantiate(prefab);
    this.node.addChild(node);
    return node;
  }

  showOwner(state: CityState): void {
    const owner = ownerOf(state);
    this.castle.owner = owner;
    this.gvgMap.island.setOwner(this.__crossGVGArchConfig!.id, owner);
    const { guildFlag2 } = state.guildData ?? {};
    const sign = guildFlag2 && sysData.sysGuild.findFlagById(guildFlag2)?.image;
    if (sign) this.castle.showSign(DRD.icon.guildflagIcon + sign);
  }
}
