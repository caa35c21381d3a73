/*
 * Fills a panel with one caught fish, lets it swell and hides it after three seconds, then tells
 * the caller through an optional callback. A new fish may arrive while the panel is showing: it
 * replaces the old one, along with its callback, and the time starts afresh.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { FishInfo } from '#messages/records/fish';
import { sysData } from '#state/sys-data';
import { swell } from '#ui/kit/swell';
import { qualities } from '#ui/theme';
import { FishingPropItem } from './fishing-prop-item';

/** Seconds. */
const SHOWN = 3;
const RAREST = 2;

/** Shows a fish that was caught, for a moment. */
export class FishingUpView extends Component {
  comItem = ref(FishingPropItem);
  iconRarity = ref(Sprite);
  /** The usual one, and that of the rarest fish. */
  frameRarity = refs(SpriteFrame);
  txtRarity = ref(Node);
  txtName = ref(Label);
  txtWeight = ref(Label);
  #hidden: (() => void) | null = null;

  setData(fish: FishInfo, hidden: (() => void) | null = null): void {
    const { fishId = 0, fishWeight = 0 } = fish;
    // A fish without a table row appears nameless, with the lowest quality and no rarity.
    const { name = '', quality = 1, rarity = 0 } = sysData.sysFishing.fish.get(fishId) ?? {};
    this.#hidden = hidden;
    this.node.active = true;
    this.comItem.setData({ fishId, fishCount: 1 });
    this.txtName.text = name;
    // Qualities count from 1, so quality 4 takes the fourth colour; one beyond the list takes the
    // last.
    this.txtName.color = (qualities[quality - 1] ?? qualities.at(-1)!).light;
    this.txtWeight.text = `重量：${sysData.sysFishing.txtWeightUnit(fishWeight)}`;
    this.iconRarity.frame = this.frameRarity[rarity === RAREST ? 1 : 0] ?? null;
    this.txtRarity.active = rarity !== 0;
    swell(this.node);
    // Without this, the earlier timer could cut the new fish short: one set 2 seconds after
    // another stays until second 5.
    this.unschedule(this.#hide);
    this.scheduleOnce(this.#hide, SHOWN);
  }

  #hide = (): void => {
    // Hidden before the callback runs, so a callback that shows the next fish is not undone.
    this.node.active = false;
    this.#hidden?.();
  };
}
