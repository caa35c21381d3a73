import { clipsOf } from '#engine/motion/node-animation';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { Vec3 } from '#engine/vec3';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { BattleStrip } from '#ui/home/slots';
import { HomeMapView } from '#ui/home/town/home-map-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { LevelSkill } from './level-skill';

const { ItemIdCoin, ItemIdExp } = ItemIdStatic;

/** What the home screen lends to the fight in its upper half. */
export class LevelInHome extends BattleStrip {
  ff = ref(Prefab);
  /** Where coins and experience land. */
  goldNode = ref(QuantityItem);
  expNode = ref(Node);
  bossbtNode = ref(Node);
  /** The same in the town, beside the button that sends the hero out. */
  townBossNode = ref(Node);
  /** Lets the hero fight by himself, or stops that. */
  autoNode = ref(Node);
  autoLabel = ref(Label);
  buffBar = ref(Node);
  buffTips = ref(Node);
  homeMapView = ref(HomeMapView);
  override levelSkill: LevelSkill | null = ref(LevelSkill);
  autoCb: (() => void) | null = null;
  tzCb: (() => void) | null = null;

  /** By item. Read anew, as the screen can be resized. */
  get flyWPos(): ReadonlyMap<number, Vec3> {
    return new Map([
      [ItemIdExp, this.expNode.worldPosition],
      [ItemIdCoin, this.goldNode.icon.node.worldPosition],
    ]);
  }

  onclickAuto(): void {
    this.autoCb?.();
  }

  onclickTz(): void {
    this.tzCb?.();
  }

  /** Shows in the fight that boxes are opened automatically. */
  playani(isOn: boolean): void {
    for (const node of this.auto_ani) play(node, isOn);
  }

  /** The same on the button that switches it. */
  playani1(isOn: boolean): void {
    if (this.auto_ani1) play(this.auto_ani1, isOn);
  }
}

function play(node: Node, isOn: boolean): void {
  if (isOn && !sysData.sysFuncOpen.IsOpenFunction(Functions.AUTO_OPENING)) return;
  node.active = isOn;
  const clips = clipsOf(node);
  if (isOn) clips?.play();
  else clips?.stop();
}
