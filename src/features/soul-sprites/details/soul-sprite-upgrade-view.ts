/*
 * Shows the sprite in one of the player's slots and offers to level, reset, replace, lock or share
 * it. Only the slot is kept; `updateInfo` reads the seat and its table row anew and sets texts and
 * buttons from them. Levelling and resetting go through the player data, and the events that
 * `onLoad` listens to bring the redraw, while the lock redraws directly.
 */
import { SpriteFrame } from '#engine/asset';
import { SpineView } from '#engine/motion/spine';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { showPropSourceView, showRedPoint } from '#state/utils';
import { Price } from '#ui/kit/price';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { playOnce } from '../cells/show-sprite';
import { isLocked, setLocked } from '../locks';
import { levelPrice, spentOn } from '../seats';
import { SpriteDetails } from './sprite-details';

const sys = () => sysData.sysSoulSprite;

/** One of the player's own sprites: its level, its lock, and what else can be done with it. */
export class SoulSpriteUpgradeView extends HalfFullScreenView {
  details = ref(SpriteDetails);
  btn_lvUp = ref(Price);
  btn_reset = ref(Node);
  btn_replace = ref(Node);
  maxTips = ref(Node);
  txtDetail = ref(Label);
  lock = ref(Sprite);
  lockImg = ref(SpriteFrame);
  unlockImg = ref(SpriteFrame);
  levelUpEffect = refs(SpineView);
  slot = 0;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('SoulSpriteUpLv', ({ level }) => {
      // A reset leaves the sprite at level 1, which is redrawn but not celebrated.
      if (level > 1) this.#celebrate();
      this.updateInfo();
    });
    // `ChangeFuncIcon` comes when the sprite has turned into another.
    for (const event of ['BagItemChange', 'ChangeFuncIcon'] as const)
      on(event, () => this.scheduleOnce(this.updateInfo));
  }

  get #seat() {
    return playerData.soulSpriteData.seatAt(this.slot);
  }

  initView(slot: number): void {
    this.slot = slot;
    this.updateInfo();
  }

  updateInfo = (): void => {
    const seat = this.#seat;
    const row = sys().getSoulSpriteCfg(seat.soulId);
    // Without a row the view keeps what it last showed.
    if (!row) return;
    const best = sys().getSoulSpriteLvMax(row.quality);
    // At a limit of 50, level 49 still shows the next values and the price; level 50 shows the
    // note on the limit instead.
    const isBest = seat.level >= best;
    this.details.show(seat.soulId, seat.level, !isBest);
    this.maxTips.active = isBest;
    this.btn_lvUp.node.active = !isBest;
    // No price counts as 0, here as in `onclickLevelUp`.
    this.btn_lvUp.show(sys().soulSpriteParametersRef.levelUpItem, levelPrice(seat, sys()) ?? 0);
    showRedPoint(this.btn_lvUp.node, playerData.soulSpriteData.getFightOnRed(this.slot));
    this.txtDetail.text = `等级上限：${best}级`;
    // A sprite that has cost nothing has nothing to give back, so the button is hidden.
    this.btn_reset.active = spentOn(seat, sys()) > 0;
    // Slots above 0 are the ones that the replace view takes as seats of the bag. A sprite with
    // `exp` cannot be turned, just as it is not offered there to be given up.
    this.btn_replace.active = this.slot > 0 && row.exp === 0;
    this.lock.frame = isLocked(this.slot) ? this.lockImg : this.unlockImg;
  };

  #celebrate(): void {
    void audioManage.playOneShot('sound/sound_6');
    for (const effect of this.levelUpEffect) playOnce(effect);
  }

  async onclickLevelUp(): Promise<void> {
    const { levelUpItem } = sys().soulSpriteParametersRef;
    // With 12 of the item at a price of 15, the player sees where to get more and nothing is sent;
    // with 15 the level is asked for.
    if (playerData.bag.getAmount(levelUpItem) < (levelPrice(this.#seat, sys()) ?? 0))
      showPropSourceView(levelUpItem);
    else await playerData.soulSpriteData.onUpLvSoulSprite(this.slot);
  }

  /** All that it has cost comes back. */
  onclickReset(): void {
    // Worked out when the question opens and used only in its text; the reset itself is given
    // nothing but the slot.
    const spent = spentOn(this.#seat, sys());
    this.viewManage.open(DRD.viewObject.commonMessageBox, view => {
      const reset = () => void playerData.soulSpriteData.onResetSoulSpriteLv(this.slot);
      view.init(`重置后等级变为1级，返还${spent}个魂玉。是否重置？`, reset, '重置魂灵');
    });
  }

  onclickLock(): void {
    setLocked(this.slot, !isLocked(this.slot));
    this.updateInfo();
    // Tells other listeners of the lock. This view hears it too and redraws once more, later,
    // through `scheduleOnce`.
    overallEventTarget.emit('ChangeFuncIcon');
  }

  onclickShare(): void {
    const { soulId, level } = this.#seat;
    sysData.sysChat.openShareModeChatView(ChatMsgType.SOUL_SPRITE, { soulId, level });
  }

  onclickReplace(): void {
    this.viewManage.shortLoad('view/soul/soul_replace', view => {
      void view.show(this);
      view.initView(this.slot);
    });
  }
}
