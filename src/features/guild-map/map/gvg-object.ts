/*
 * Shows one place of the map with what stands over it, and settles which colour a guild gets. The
 * table row decides the look once; after that, states come in through the two setters, which make
 * their marker on first use and feed the same one from then on. The city marker calls back into
 * showOwner, which colours the castle and the island together. While the map scrolls, the place
 * compares its box with the map's window and hides by opacity when outside.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { Rect } from '#engine/vec3';
import type { MapGuild } from '#messages/records/guild-map';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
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

/** The colour of a guild, by what it is to the player's own. */
export function colorOf(occState: number, guildId = 0): Owner {
  if (occState === GvgCwOccupyState.NONE) return 'none';
  if (occState === GvgCwOccupyState.OUR_OCC) return 'blue';
  if (occState === GvgCwOccupyState.ALLY_OCC) return 'green';
  // Guilds that are neither the own nor allied share three colours by remainder: guild 7 gives 7 %
  // 3 = 1, violet, and guild 10 gets the same.
  return rivals[guildId % rivals.length]!;
}

export const ownerOf = ({ occState, guildData }: CityState): Owner => colorOf(occState, guildData?.guildId);

/** What a guild has on its flag. */
export function signOf({ guildFlag2 = 0 }: MapGuild = {}): string | undefined {
  // Flag 0 stands for no flag and skips the table; it ends in undefined, as does a flag without an
  // image.
  const image = guildFlag2 && sysData.sysGuild.findFlagById(guildFlag2)?.image;
  return image ? DRD.icon.guildflagIcon + image : undefined;
}

/** A place on the map that can be tapped. */
export class GvgObject extends Component {
  castle = ref(Castle);
  /** In place of a castle. */
  other = ref(Node);
  camp = ref(Node);
  mine = ref(Node);
  /** Also while its beast is away. */
  lair = ref(Node);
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
    // Without a row the place keeps the look of its prefab, and showOwner must not be called on
    // it, as that needs the row's id.
    if (!row) return;
    const { type, name, level } = row;
    const isCity = type === GvgObjectType.CITY_WALL;
    this.node.name = name;
    this.castle.node.active = isCity;
    this.other.active = type === GvgObjectType.BORN || type === GvgObjectType.MINE;
    this.castle.label.text = name;
    this.label.text = name;
    if (level === CAPITAL) this.castle.node.setScale(1.35);
    // Names are to be read from afar.
    else this.castle.label.node.parent!.setScale(1.2);
    this.camp.active = type === GvgObjectType.BORN;
    this.lair.active = type === GvgObjectType.BOSS;
    this.mine.active = type === GvgObjectType.MINE;
    // update looks at the window only during a scroll, so this one call settles what is in sight
    // before the first scroll.
    this.scheduleOnce(() => this.updateItem(), 0.1);
  }

  onclick(): void {
    // GvgBossItem turns canClick off while its beast is away, so the empty lair gives no tap.
    if (this.canClick) this.clickCb?.(this);
  }

  // Only what is in sight is drawn

  override update(): void {
    // gvgMap is set by initGvgObject; a frame before that finds nothing here and does no work.
    const { mainScrollView } = this.gvgMap ?? {};
    if (mainScrollView?.isScrolling() || mainScrollView?.isAutoScrolling()) this.updateItem();
  }

  getRect(): Rect {
    return this.node.worldBox;
  }

  updateItem(): void {
    const [own, seen] = [this.getRect(), this.gvgMap.getRect()];
    // The boxes must overlap, not just touch: a place from x 100 to 150 is hidden when the window
    // begins at 150.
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
    // init calls showOwner on this object, so a new state also recolours the castle and the
    // island.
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
    const sign = signOf(state.guildData);
    if (sign) this.castle.showSign(sign);
  }
}
