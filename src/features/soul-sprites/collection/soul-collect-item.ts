/*
 * Draws one sprite of the collection by what the player's data say of it. No entry means that it
 * isn't owned, status 0 that its reward waits, and any other status that it is owned and claimed.
 * The same getter decides whether the reward is shown and whether a tap claims it or explains the
 * sprite.
 */
import { Component } from '#engine/component';
import type { SpineView } from '#engine/motion/spine';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { MISSING } from '#ui/kit/niche';
import { qualities } from '#ui/theme';
import { setItemIcon } from '#ui/widgets/item-icon';
import { showSprite } from '../cells/show-sprite';
import { explainSprite } from '../details/explain-sprite';
import type { SoulQualityRow, SoulSpriteRow } from '../rows';

/**
 * `seat` tints the sprite under the model, `spine` the model itself; white leaves the colours as
 * they are.
 */
const Look = { owned: { seat: '#ffffff', spine: '#ffffff' }, others: { seat: '#969696', spine: '#696969' } };

/** A sprite of the collection, with its reward as long as that waits. */
export class SoulCollectItem extends Component {
  /** In the colour of the quality. */
  wall = ref(Sprite);
  seat = ref(Sprite);
  sName = ref(Label);
  rewardNode = ref(Node);
  rewardTips = ref(Node);
  rewardIcon = ref(Sprite);
  num = ref(Label);
  model = ref(Node);
  spine: SpineView | null = null;
  idx = 0;
  soulId = 0;

  /**
   * Looked up anew on each read, so a tap goes by the present status and not by the one that was
   * drawn.
   */
  get #isWaiting(): boolean {
    return playerData.soulSpriteData.getSoulActiveStatus(this.soulId)?.status === 0;
  }

  init(idx: number, row: SoulSpriteRow, { reward: [itemId, amount] }: SoulQualityRow): void {
    this.idx = idx;
    // Comes before the reads of `#isWaiting`, which finds the status by this id.
    this.soulId = row.id;
    this.sName.text = row.name;
    this.sName.color = sysData.sysEquip.color_list[row.quality - 1] ?? '#ffffff';
    setItemIcon(this.rewardIcon, itemId);
    this.num.text = String(amount);
    this.rewardNode.active = this.#isWaiting;
    this.rewardTips.active = this.#isWaiting;
    // A sprite whose reward still waits has an entry but keeps the grey look until the reward is
    // claimed.
    const isOwned = playerData.soulSpriteData.getSoulActiveStatus(row.id) !== undefined && !this.#isWaiting;
    const look = isOwned ? Look.owned : Look.others;
    this.seat.color = look.seat;
    this.wall.color = isOwned ? (qualities[row.quality - 1] ?? qualities[0]).plate[1] : MISSING.wall;
    void this.#load(row, look.spine);
  }

  async #load(row: SoulSpriteRow, color: string): Promise<void> {
    this.spine = await showSprite(this.model, row);
    // There is no spine when another load has overtaken this one; the tint of the older call is
    // then dropped with it.
    if (this.spine) this.spine.color = color;
  }

  /** One tap claims all rewards that wait. */
  async onclickGetReward(): Promise<void> {
    if (this.#isWaiting) await playerData.soulSpriteData.onActiveCollect(0);
    else explainSprite(this.soulId);
  }
}
