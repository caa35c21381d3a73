/*
 * Lets the player buy levels with experience and shows where he stands. A tap and each beat of a
 * long press go through checkLevelUp: allowLevelUp refuses at the cap or when experience is short,
 * otherwise a request is sent. Its reply writes bag, level and attributes into the shared player
 * data, then plays the effect and the labels. The events of that data call refresh, which redraws
 * from levelState and the bag.
 */
import { SpriteFrame } from '#engine/asset';
import { ClickBinding } from '#engine/click-binding';
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { loadUIRole, pairsOf, revealNum, showPropSourceView } from '#state/utils';
import { CommonLongClick } from '#ui/common/controls/common-long-click';
import { CommonTittle } from '#ui/common/controls/common-tittle';
import { ViewObject } from '#ui/views/view-object';
import { GrowthRow } from '#ui/widgets/growth-row';
import { worthOf } from '../../equipment/equip-data';
import { GainLabel } from './gain-label';
import { levelState } from './title-cap';

const { ItemIdExp } = ItemIdStatic;

/** Seconds between two levels while the button is held. */
const REPEAT = 0.3;
/** Seconds between the labels of one level. */
const GAIN_DELAY = 0.1;
/**
 * Seconds until the effect removes its own node, however long the clip is.
 */
const EFFECT_TIME = 2;
/** Of the effect, under the middle of the hero. */
const EFFECT_DEPTH = 20;

/**
 * Pairs a field of the hero table with the attribute it raises. The order also decides which row
 * shows the attribute and when its label starts.
 */
const raised = [
  ['hp', AttrNames.hp],
  ['atk', AttrNames.atk],
  ['def', AttrNames.def],
] as const;

/** Light and stars around the hero. */
export class LevelUpEffect extends Component {
  figure = ref(ModelView);

  override start(): void {
    this.figure.clips.play('play');
    this.scheduleOnce(() => this.node.destroy(), EFFECT_TIME);
  }
}

/** Experience turns into levels here, one by one or, with the button held, in a row. */
export class PlayerLevelUpView extends ViewObject {
  /** Over the hero and over the way to the next title. */
  comTitle = ref(CommonTittle);
  comTitleBottom = ref(CommonTittle);
  txtTitle = ref(Label);
  txtLevel = ref(Label);
  txtProgress = ref(Label);
  pbProgress = ref(ProgressBar);
  txtExp = ref(RichText);
  txtBtnLevelUp = ref(Label);
  levelGround = ref(Sprite);
  titleGround = ref(Sprite);
  gold = ref(SpriteFrame);
  blue = ref(SpriteFrame);
  nodeLevelItem = ref(GrowthRow);
  nodeAttrs = refs(GrowthRow);
  nodeAttrUps = refs(GainLabel);
  nodeModel = ref(Node);
  pfLevelUp = ref(Prefab);
  /** Holds the effect. */
  nodeObject = ref(Node);
  nodeBreakTips = ref(Node);
  nodeLongClickTips = ref(Node);
  nodeRPBreak = ref(Node);
  nodeRPLevelUp = ref(Node);
  longClick = ref(CommonLongClick);
  /**
   * True from the first repeat until just after the release, so that the click ending a long press
   * does not ask for one more level.
   */
  isLongClick = false;
  /** The player has seen what he lacks since he pressed the button. */
  #isTold = false;
  /** The labels take turns. */
  playAttrUpIndex = 0;

  override onLoad(): void {
    // The methods are bound by name: renaming this class or one of the two handlers means changing
    // the strings here as well.
    const handler = (method: string) => new ClickBinding(this.node, 'PlayerLevelUpView', method);
    this.longClick.longClickHandler = [handler('btnLevelUpLongClick')];
    this.longClick.releaseHandler = [handler('btnLevelUpCancelLongClick')];
    for (const label of this.nodeAttrUps) label.node.active = false;
  }

  override start(): void {
    for (const event of ['LevelUp', 'AttrChange', 'RED_TITLE_CHANGE'] as const) {
      overallEventTarget.on(event, this.refresh, this);
    }
    // The fight under the view goes on.
    overallEventTarget.on('BagItemChange', ({ id }) => id === ItemIdExp && this.refresh(), this);
    const { roleType = 0, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), this.nodeModel);
    this.refresh();
  }

  override refresh = (): void => {
    this.#showTitle();
    this.#showExperience();
    const { isCapped, isTop, need } = levelState();
    this.nodeRPBreak.active = playerData.role.getTittleRed();
    this.nodeRPLevelUp.active = !isTop && !isCapped && playerData.bag.getAmount(ItemIdExp) >= need;
  };

  #showTitle(): void {
    const { titleLevel, titleName, cap, isTop, isCapped, need } = levelState();
    const owned = playerData.bag.getAmount(ItemIdExp);
    for (const title of [this.comTitle, this.comTitleBottom]) title.setData(titleLevel);
    this.txtTitle.text = isTop ? titleName : `${titleName}：`;
    this.txtLevel.text = `上限${cap}级`;
    this.txtLevel.node.active = !isTop;
    this.txtProgress.text = `${owned}/${need}`;
    // need is 0 where the table has no row or no price; the bar is then full instead of dividing
    // by zero. 30 of 120 gives 0.25, and a surplus stops at 1.
    this.pbProgress.progress = need > 0 ? Math.min(1, owned / need) : 1;
    this.txtBtnLevelUp.text = isCapped ? '已满级' : '升级';
    this.nodeBreakTips.active = !isTop && isCapped;
    // Gold marks what helps him on.
    this.levelGround.grey = isCapped;
    this.titleGround.frame = !isTop && isCapped ? this.gold : this.blue;
    this.nodeLongClickTips.active = !isCapped;
  }

  #showExperience(): void {
    const { level, isTop, need } = levelState();
    const owned = playerData.bag.getAmount(ItemIdExp);
    this.txtExp.text = `<color=#${owned >= need ? '659737' : 'F74343'}>${owned}</color>/${need}`;
    this.nodeLevelItem.init('等级', `Lv.${level}`, isTop ? '' : `Lv.${level + 1}`);
    for (const [i, row] of this.nodeAttrs.entries()) {
      // The scene may hold more rows than there are attributes; the rest are hidden.
      row.node.active = i < raised.length;
      if (!raised[i]) continue;
      const [field, id] = raised[i];
      // Without a table row for the next level this is 0, and the row shows no gain.
      const gain = gainOf(level + 1, field);
      const value = revealNum(id, playerData.attr.getStatsData(id));
      row.init(sysData.sysEquip.attrName(id), value, gain > 0 ? `+${revealNum(id, gain)}` : '');
    }
  }

  // Levels

  get #canLevelUp(): boolean {
    // The same conditions as in allowLevelUp, but without tips or views, so that a held button can
    // ask quietly.
    const { isCapped, need } = levelState();
    return !isCapped && playerData.bag.getAmount(ItemIdExp) >= need;
  }

  /** Otherwise the player sees what he lacks. */
  allowLevelUp(): boolean {
    const { isCapped, need } = levelState();
    // Experience would not help him there.
    if (isCapped) {
      this.viewManage.showTips('已达头衔等级上限');
      // A higher title is what raises the cap, so the player is led there at once.
      this.btnBreakClick();
      return false;
    }
    if (playerData.bag.getAmount(ItemIdExp) < need) {
      showPropSourceView(ItemIdExp);
      return false;
    }
    return true;
  }

  /** False when nothing could be asked for. */
  checkLevelUp(): boolean {
    if (!this.allowLevelUp()) return false;
    // The true returned below says only that a request was sent; the level rises later, with the
    // reply, or not at all.
    gameApi.playerApi.reqOnLevelUp(({ code, data, msg }) => {
      // The first item carries both results: itemId and newAmount for the bag, newAmountEx for the
      // new level. Without it nothing is changed.
      const [change] = data?.items ?? [];
      if (code !== MsgCode.OK || !change) {
        CCWarn('reqOnLevelUp:', msg);
        return;
      }
      const { itemId = 0, newAmount = 0, newAmountEx = 0 } = change;
      // The bag comes before the level: setLv emits LevelUp, and the refresh it sets off reads the
      // amount of experience.
      playerData.bag.setPopNum(itemId, newAmount);
      playerData.role.setLv(newAmountEx);
      // Counted for the level that the server names: a reply with level 8 brings what row 8 has
      // over row 7.
      const gains = raised.map(([field, id]) => ({ id, num: gainOf(newAmountEx, field) }));
      playerData.attr.setStatsList(gains);
      playerData.attr.addOrreduce(worthOf(pairsOf(gains)), false);
      void audioManage.playOneShot('sound/sound_12');
      // The view may have been closed while the request ran. The player data must change even so;
      // only what follows needs the view.
      if (!this.valid) return;
      this.#playEffect();
      this.#playGains(newAmountEx);
    });
    return true;
  }

  btnLevelUpClick(): void {
    if (!this.isLongClick) this.checkLevelUp();
  }

  btnLevelUpLongClick(): void {
    this.#isTold = false;
    this.schedule(this.#levelOn, REPEAT);
  }

  btnLevelUpCancelLongClick(): void {
    // This must be the very function that was scheduled, which is why #levelOn is a field and not
    // a new closure for each press.
    this.unschedule(this.#levelOn);
    // The tap that ends the press comes in this frame.
    this.scheduleOnce(this.#release, 0);
  }

  btnBreakClick(): void {
    this.viewManage.open(DRD.viewObject.tittleView);
  }

  #levelOn = (): void => {
    this.isLongClick = true;
    // What he lacks is shown once, not with each repeat. The fight may bring it while he holds on.
    if (this.#isTold && !this.#canLevelUp) return;
    // The refusal has just opened a tip or a view, so further repeats stay quiet until a level can
    // be paid again.
    if (!this.checkLevelUp()) this.#isTold = true;
  };

  #release = (): void => {
    this.isLongClick = false;
  };

  // What a level looks like

  #playEffect(): void {
    const effect = instantiate(this.pfLevelUp);
    this.nodeObject.addChild(effect);
    // The effect is a child of nodeObject, so the model's place has to be converted into that
    // node's space before it is lowered.
    const { x, y } = this.nodeObject.fromWorld(this.nodeModel.worldPosition);
    effect.setPosition(x, y - EFFECT_DEPTH);
  }

  #playGains(level: number): void {
    for (const [i, [field, id]] of raised.entries()) {
      const gain = gainOf(level, field);
      if (gain <= 0) continue;
      // The counter runs on from level to level. With 4 labels the counts 3, 4 and 5 pick labels
      // 3, 0 and 1, so quick levels reuse the one that started longest ago.
      const label = this.nodeAttrUps[this.playAttrUpIndex++ % this.nodeAttrUps.length]!;
      // The delay follows the place in raised: hp at once, atk after 0.1 and def after 0.2
      // seconds, even if one before it brought nothing.
      label.scheduleOnce(
        () => label.play(sysData.sysEquip.attrName(id), `+${revealNum(id, gain)}`),
        GAIN_DELAY * i,
      );
    }
  }
}

/** What a level adds to the one before. */
function gainOf(level: number, field: 'hp' | 'atk' | 'def'): number {
  const { sysHero } = sysData;
  const row = sysHero.findByExpLevelRef(level);
  // The rows hold totals, so a gain is a difference: 120 at level 5 and 100 at level 4 give 20. An
  // unknown level gives 0; with no row before it, a level counts in full.
  return row ? row[field] - (sysHero.findByExpLevelRef(level - 1)?.[field] ?? 0) : 0;
}
