/*
 * Draws the stamps around the hero, activates and raises them, and leads on to the next career
 * once all are active. onEnable and the bag and attribute events end in #show, which sets the
 * family, feeds each seat and finishes with setSelect; that redraws details, prices and dots for
 * the chosen stamp. The lasting state lives in playerData: a server answer is written there first,
 * then the fight value is adjusted, and #changed announces it and redraws.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { openHelpWindow, revealNum, setSprite, showRedPoint } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { Price } from '#ui/kit/price';
import { viewManage } from '#ui/views/view-manage';
import { pointAt } from '../../guide/guide-mask';
import { RoleModuleView } from '../hero/role-module-view';
import { nextCareers } from '../sys-hero';
import { ActivityTitlesGuide, titleGuide } from '../title-guide';
import { showCareerModel } from './career-view';
import { canLeaveCareer } from './role-career';

const UpgradeMode = { one: 1, many: 2 } as const;

/** The plates of closed and of active stamps, and that of a stamp at its highest level. */
const ACTIVE = 5;
const HIGHEST = 6;

/** The seat of a stamp. */
export class AwakenItem extends Component {
  medallion = ref(Medallion);
  idx = 0;
  lv = 0;
  refId = 1;
  selectCallback: ((slot: number) => void) | null = null;

  /**
   * Level 0 means a closed stamp: locked and without a level text. Seats count from 0 and
   * positions in the tables from 1, so seat 0 asks for position 1.
   */
  setData(slot: number, level: number, family: number): void {
    const { sysCareer } = sysData;
    this.idx = slot;
    this.lv = level;
    this.refId = sysCareer.getStampIdByPos(slot + 1, family);
    const isActive = level > 0;
    this.medallion.locked = !isActive;
    this.medallion.quality = level >= sysCareer.getStampMaxLv(this.refId) ? HIGHEST : ACTIVE;
    this.medallion.label.text = isActive ? `Lv.${level}` : '';
    void setSprite(this.medallion.icon, DRD.icon.career + (sysCareer.getStampCfg(this.refId)?.icon ?? ''));
  }

  onClickSelect(): void {
    this.selectCallback?.(this.idx);
  }

  /**
   * The dot is worked out from refId and lv, so setData has to run before this.
   */
  setSelect(isSelected: boolean): void {
    this.medallion.chosen = isSelected;
    showRedPoint(this.node, playerData.awakenData.getStampUpLvRedPoint(this.refId, this.lv));
  }
}

/** The stamps around the hero. With all of them he awakens. */
export class CareerAwaken extends RoleModuleView {
  node_list = refs(AwakenItem);
  hero_node = ref(Node);
  touch_node = ref(Node);
  hero_name = ref(Label);
  /** How the awakening is reached. */
  desc = ref(Node);
  awake_name = ref(Label);
  attr = ref(RichText);
  btn_awake = ref(Price);
  btn_goto = ref(Node);
  /** All that raises the chosen stamp. */
  sub_bg2 = ref(Node);
  unActive_tips = ref(Label);
  btn_oneLev = ref(Price);
  btn_multiLev = ref(Price);

  idx = 0;
  /** The family of the player's career. */
  roleId = 1;
  /** All stamps are active, so that stones are only worth what they can be turned into. */
  isNeedTransform = false;
  #shownCareer = 0;
  /** By which the player has turned the hero, in degrees. */
  #angle = 0;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    // The same function goes to scheduleOnce from both events, and the drawing waits until after
    // the event itself.
    on('BagItemChange', () => this.scheduleOnce(this.#refresh));
    on('AttrChange', () => this.scheduleOnce(this.#refresh));
    this.touch_node.on('touch-first', this.onTouchMove);
  }

  override onEnable(): void {
    this.initView(this.idx);
    // Comes after initView, because setGuide looks for a button that is visible, and initView
    // decides which ones are.
    this.setGuide();
  }

  onTouchMove = (event: TouchEvent): void => {
    if (event.phase === 'move') this.#turn(this.#angle + event.dx);
  };

  /** Figures are flat: turned about their height, they get narrow and show their other side. */
  #turn(angle: number): void {
    this.#angle = angle;
    const { scaleY } = this.hero_node;
    // scaleY is the full size, since the turning never changes it; starting from the current
    // scaleX would shrink the figure further with each move. At 60 degrees the width is half, at
    // 90 nothing, and at 120 minus a half, which mirrors the figure.
    this.hero_node.setScale(scaleY * Math.cos((angle * Math.PI) / 180), scaleY);
  }

  #refresh = (): void => {
    // A change that comes while the page is hidden can be dropped, because onEnable draws
    // everything again.
    if (this.node.activeInScene) this.#show(this.idx);
  };

  /**
   * Depends on roleId, which #show sets before anything here is read for the drawing.
   */
  get #stamp(): number {
    return sysData.sysCareer.getStampIdByPos(this.idx + 1, this.roleId);
  }

  initView(selected = 0): void {
    this.#turn(0);
    this.#show(selected);
  }

  #show(selected: number): void {
    const career = playerData.getRoleId();
    const row = sysData.sysHero.findByIdList(career);
    const { awakenData } = playerData;
    this.roleId = row?.roleCareerRfid ?? 1;
    // Bag and attribute events come here too, so the model is loaded only when the career differs
    // from the one shown. The career is noted at once, without waiting for the load, so a redraw
    // in between does not start a second one.
    if (this.#shownCareer !== career) void showCareerModel(career, this.hero_node);
    this.#shownCareer = career;
    for (const [slot, item] of this.node_list.entries()) {
      const stamp = sysData.sysCareer.getStampIdByPos(slot + 1, this.roleId);
      item.setData(slot, awakenData.findStampLv(stamp), this.roleId);
      item.selectCallback = this.setSelect;
    }
    const isAwakened = row?.awakening === 1;
    this.desc.active = !isAwakened;
    // While a stamp is still closed, btn_awake shows. With all active it gives way to btn_goto
    // until the hero has awakened; after that it returns and serves to turn stones into something
    // else.
    this.btn_goto.active = awakenData.isAllStampActive() && !isAwakened;
    this.btn_awake.node.active = !this.btn_goto.active;
    // Last, because the seats need their stamp and level before their dots can be drawn.
    this.setSelect(selected);
  }

  setSelect = (slot: number): void => {
    this.idx = slot;
    for (const [i, item] of this.node_list.entries()) item.setSelect(i === slot);
    this.updateInfo();
  };

  updateInfo(): void {
    const { sysCareer, sysEquip, sysHero } = sysData;
    const stamp = this.#stamp;
    const level = playerData.awakenData.findStampLv(stamp);
    this.hero_name.text = sysHero.findByIdList(playerData.getRoleId())?.name ?? '';
    this.awake_name.text = `${sysCareer.getStampCfg(stamp)?.name ?? ''} Lv.${level}`;
    // A closed stamp shows what its first level would give. Without a row both id and value are 0.
    const [id = 0, value = 0] = sysCareer.getStampLvCfg(stamp, Math.max(1, level))?.attr ?? [];
    const gain = `<color=#2f9e44>+${revealNum(id, value)}</color>`;
    this.attr.text = `<b>${sysEquip.attrName(id)}${gain}</b>`;
    this.updateConsume(stamp, level);
    this.updateRedPoint(stamp, level);
  }

  updateConsume(stamp: number, level: number): void {
    this.#showActivation();
    const { sysCareer } = sysData;
    const [item] = sysCareer.getStampLvCfg(stamp, level)?.consume ?? [0];
    // How many levels the held stones allow from here; the second button offers that many at once.
    const count = sysCareer.getCanUpLv(stamp, level, playerData.bag.getAmount(item));
    this.btn_oneLev.show(item, sysCareer.priceOf(stamp, level, 1));
    this.btn_multiLev.show(item, sysCareer.priceOf(stamp, level, count));
    const highest = sysCareer.getStampMaxLv(stamp);
    const isHighest = level >= highest;
    // With a highest level of 10, the raising part shows for levels 1 to 9. At 0 and at 10 the
    // text takes its place and tells which of the two cases it is.
    this.sub_bg2.active = level > 0 && !isHighest;
    this.unActive_tips.node.active = !this.sub_bg2.active;
    this.unActive_tips.text = isHighest ? '该印记已满级' : '激活后开启印记升级';
    // A count of 3 reads 升3级; at 1 the button would do the same as its neighbour, so it is hidden.
    this.btn_multiLev.node.active = count > 1;
    this.btn_multiLev.label.text = `升${count}级`;
  }

  /**
   * The same button has two uses. While stamps are closed it shows the price of a random
   * activation; once all are active, the amount of stones held.
   */
  #showActivation(): void {
    const [item, amount] = sysData.sysCareer.getActiveStampConsume();
    this.isNeedTransform = playerData.awakenData.isAllStampActive();
    this.btn_awake.show(item, this.isNeedTransform ? 0 : amount);
    // Has to follow show, so that the held amount stands in place of the price of 0.
    if (this.isNeedTransform) this.btn_awake.num.text = String(playerData.bag.getAmount(item));
    this.btn_awake.label.text = this.isNeedTransform ? '转换觉醒道具' : '随机觉醒';
  }

  updateRedPoint(stamp: number, level: number): void {
    const { awakenData } = playerData;
    showRedPoint(this.btn_awake.node, awakenData.getUnLockStampRedPoint());
    const canRise = awakenData.getStampUpLvRedPoint(stamp, level);
    for (const button of [this.btn_oneLev, this.btn_multiLev]) showRedPoint(button.node, canRise);
  }

  // Raising a stamp

  onClickUpLv(_event: unknown, mode: string): Promise<void> {
    // The button passes its mode as text: '1' for one level, '2' for as many as the stones allow.
    return this.onUpgrade(Number(mode));
  }

  /** Both buttons lead here, and the second tap waits for the first answer. */
  onUpgrade = oneAtATime(async (mode: number): Promise<void> => {
    const { sysCareer } = sysData;
    const { awakenData, bag } = playerData;
    const stamp = this.#stamp;
    const level = awakenData.findStampLv(stamp) || 1;
    const consume = sysCareer.getStampLvCfg(stamp, level)?.consume;
    if (!consume) return;
    const [item, price] = consume;
    const held = bag.getAmount(item);
    // Counted again from the bag at the tap, not taken from the label, since the stones may have
    // changed after the last drawing.
    const count = mode === UpgradeMode.one ? 1 : sysCareer.getCanUpLv(stamp, level, held);
    if (mode === UpgradeMode.one && held < price) viewManage.showTips('材料不足无法升级！');
    else if (level >= sysCareer.getStampMaxLv(stamp) || (mode === UpgradeMode.many && count <= 1))
      viewManage.showTips('当前印记已满级！');
    else await this.#raise(stamp, level, count);
  });

  /**
   * Takes the level from before the request, because awakenData holds the new one by the time the
   * fight value is worked out. After a refusal bag, stamps and fight value stay as they were.
   */
  async #raise(stamp: number, level: number, by: number): Promise<void> {
    const result = await gameApi.careerApi.requestAwakenUpgrade(stamp, by);
    if (result.code !== MsgCode.OK) {
      CCError('印记升级失败:', result.msg ?? result.data?.errorCode);
      return;
    }
    const { costList = [], infos } = result.data;
    void playerData.bag.resultData(costList);
    playerData.awakenData.updateStampLv(infos);
    this.addFight(stamp, level);
    this.#changed(RedPointType.role);
  }

  /**
   * Needs updateStampLv to have run. A stamp raised by 2 from level 3 is found at 5 here, and the
   * gain between 3 and 5 is added; run earlier, both levels would be 3.
   */
  addFight(stamp: number, before: number): void {
    const now = playerData.awakenData.findStampLv(stamp);
    playerData.attr.addOrreduce(sysData.sysCareer.addUpLvTotalFight(stamp, before, now));
  }

  #changed(...types: RedPointType[]): void {
    void audioManage.playOneShot('sound/sound_11');
    overallEventTarget.emit('AttrChange');
    tellRed(...types);
    // The player may have closed the view during the request; sound, event and dots go out all the
    // same.
    if (this.valid) this.initView(this.idx);
  }

  // Activating one

  async onClickAwaken(_event: unknown, action: string): Promise<void> {
    // '2' goes on to the choice of a career. Any other action turns stones or activates a stamp,
    // as isNeedTransform was left by the last drawing.
    if (action === '2') this.careerEvolve();
    else if (this.isNeedTransform) this.#openTransform();
    else await this.#activate();
  }

  #openTransform(): void {
    viewManage.open(DRD.viewObject.commonTransformItem, view => {
      view.initData(sysData.sysCareer.getActiveStampConsume()[0]);
      // Stones may have been used there, so the amount on the button is drawn anew if this view
      // still exists.
      view.useCallback = () => this.valid && this.initView(this.idx);
    });
  }

  async #activate(): Promise<void> {
    const [item, amount] = sysData.sysCareer.getActiveStampConsume();
    // Checked before the request, so that a shortage is told by the item's name and nothing is
    // sent.
    if (playerData.bag.getAmount(item) < amount) {
      viewManage.showTips(`${sysData.sysItem.getItemCfg(item)?.name}不足，无法激活`);
      return;
    }
    const result = await gameApi.careerApi.requestUnlockStamp();
    if (result.code !== MsgCode.OK) return;
    const { status, costList = [], infos = [] } = result.data;
    const { awakenData } = playerData;
    // The inner record can be absent; the new status is then not kept, while stones and stamps are
    // still updated below.
    if (awakenData.awakenData) awakenData.awakenData.status = status;
    void playerData.bag.resultData(costList);
    awakenData.updateStampLv(infos);
    this.addUnlockStampFight(infos);
    this.#changed(RedPointType.role, RedPointType.career);
  }

  /**
   * Reads only the first entry, the stamp that was opened. It counts with the whole ComatRef of
   * its row, where a raise adds a difference; an empty list adds nothing.
   */
  addUnlockStampFight([first]: readonly { id?: number; iLv?: number }[]): void {
    if (!first) return;
    const row = sysData.sysCareer.getStampLvCfg(first.id ?? 0, first.iLv ?? 0);
    playerData.attr.addOrreduce(row?.ComatRef ?? 0);
  }

  careerEvolve(): void {
    if (!canLeaveCareer()) {
      viewManage.showTips('未达到进阶等级');
      return;
    }
    // Worked out before the view loads, from the career the player has at the tap.
    const careers = nextCareers(sysData.sysHero.findByIdList(playerData.getRoleId()));
    viewManage.shortLoad(DRD.viewObject.careerEvolve, view => {
      view.initData(careers, this.petView);
      // The hero view comes back when it closes.
      view.show(this.petView);
    });
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.juexin);
  }

  /** A task of the titles has led here. */
  setGuide(): void {
    // Runs whenever the page is enabled, but acts only while the titles point to this page.
    if (titleGuide.guideId !== ActivityTitlesGuide.juexing) return;
    // In order of preference: the activation button wins when both are visible.
    const buttons = [this.btn_awake.node, this.btn_oneLev.node];
    const target = buttons.find(({ activeInScene }) => activeInScene);
    if (!target) return;
    // Cleared only once a button was found, so the hint is given a single time; without a visible
    // button it stays pending until the page is enabled again.
    titleGuide.guideId = 0;
    pointAt(target, { view: this.petView, force: false });
  }
}
