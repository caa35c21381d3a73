/*
 * Shows the war building with its level, its bonuses now and on the next level, the progress
 * towards that level and the history of gifts. The state is kept in playerData.guildWar: replies
 * are stored there first, and the view is then drawn from it. Opening the view draws what is
 * already known before it asks the server for the building and the records together. A gift of
 * material takes the same path as a fresh answer about the building, and then loads the records
 * again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import type { AttrPair } from '#features/equipment/rows';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { openHelpWindow, showPropSourceView, showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { swell } from '#ui/kit/swell';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import { Side } from '../kinds';
import { BuildRecordItem } from './build-record-item';

/** What the building raises. */
const raised = [AttrNames.hp_bonus1, AttrNames.atk_bonus1, AttrNames.def_bonus1];

/** An attribute that the building raises, now and on its next level. */
export class GuildBuildAttrItem extends Component {
  attr_name = ref(Label);
  attr_val = ref(Label);
  next_val = ref(Label);
  next_node = ref(Node);

  /** Values are in thousandths of a percent. */
  initData(_index: number, now?: AttrPair, next?: AttrPair, isMax = false): void {
    // Either pair may be missing, and its text then stays as it was.
    if (now) {
      this.attr_name.text = sysData.sysEquip.fingAttrId(now[0])?.name ?? '';
      this.attr_val.text = `${now[1] / 1000}%`;
    }
    if (next) this.next_val.text = `${next[1] / 1000}%`;
    this.next_node.active = !isMax;
  }
}

/** The building that a guild raises for the war of a week, with what its members give. */
export class GuildWarBuildView extends HalfFullScreenView {
  /** By how it looks, from the first levels to the last. */
  looks = refs(Node);
  curLv = ref(Label);
  attrItems = refs(GuildBuildAttrItem);
  next_node = ref(Node);
  cur_stage = ref(Label);
  pro_bar = ref(ProgressBar);
  pro_txt = ref(Label);
  cost_icon = ref(Sprite);
  cost_num = ref(Label);
  btn_build = ref(Node);
  max_node = ref(Node);
  scrView = ref(RowList);

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.#showMaterial, this);
  }

  async initView(): Promise<void> {
    this.#show();
    await this.refresh();
  }

  override async refresh(): Promise<void> {
    const { guildWar } = playerData;
    const guildId = guildWar.guildOf(Side.own);
    // Both requests run side by side. The records are stored and drawn by their own method, so
    // only the building's info is taken from the result.
    const [info] = await Promise.all([
      gameApi.ask(GameRoute.cross_crossGuildWarHandler_onBuildInfo, { guildId }),
      this.#fetchRecords(),
    ]);
    if (info) this.#take(info);
  }

  async #fetchRecords(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onBuildRecord, {});
    if (!reply) return;
    // Stored even if the view has closed meanwhile; only the drawing below needs it to be valid.
    playerData.guildWar.recordList = reply.list ?? [];
    if (!this.valid) return;
    this.scrView.showRows(playerData.guildWar.recordList, BuildRecordItem, (row, text, i) =>
      row.setData(i, text),
    );
  }

  #take({ level = 0, exp = 0 }: { level?: number; exp?: number }): void {
    const { guildWar } = playerData;
    // Read before setBuilding overwrites it, otherwise a rise could not be noticed below.
    const before = guildWar.buildLv;
    guildWar.setBuilding({ level, exp });
    if (!this.valid) return;
    this.#show();
    if (level > before) for (const look of this.looks) swell(look);
  }

  // What it shows

  #show(): void {
    const { sysGuildWar } = sysData;
    const { buildLv: level, buildExp } = playerData.guildWar;
    const now = sysGuildWar.getGuildWarBuildCfg(level);
    const next = sysGuildWar.getGuildWarBuildCfg(level + 1);
    // The building is finished when the table has no row for the next level.
    const isMax = !next;
    // The table counts looks from 1 and the array from 0, so a show of 2 turns on the second node
    // and turns the others off. A level without a row gets the first look.
    for (const [i, look] of this.looks.entries()) look.active = i + 1 === (now?.show ?? 1);
    this.curLv.text = `Lv.${level}`;
    this.cur_stage.text = isMax ? '已建成' : `第${level + 1}层建造中`;
    for (const [i, line] of this.attrItems.entries()) {
      // All lines share the level's single attr value and differ only in the attribute, which is
      // found by position. There must be no more lines than entries in `raised`.
      const pairOf = (value: number): AttrPair => [raised[i]!, value];
      line.initData(i, pairOf(now?.attr ?? 0), next && pairOf(next.attr), isMax);
    }
    // The amount in the first cost pair of the next level. The fallback of 1 keeps the division
    // below from failing; on the last level neither the bar nor the text uses it. With 75 given of
    // 150 the bar stands at 0.5 and the text reads 75/150.
    const cost = next?.cost[0]?.[1] ?? 1;
    this.next_node.active = !isMax;
    this.pro_bar.progress = isMax ? 1 : buildExp / cost;
    this.pro_txt.text = isMax ? '' : `${buildExp}/${cost}`;
    this.btn_build.active = !isMax;
    this.max_node.active = isMax;
    this.#showMaterial();
  }

  /**
   * The item id comes from the cost of level 1, so the view relies on every level asking for the
   * same material. It is 0 when there is no such row.
   */
  get #material(): number {
    return sysData.sysGuildWar.getGuildWarBuildCfg(1)?.cost[0]?.[0] ?? 0;
  }

  /**
   * An arrow function in a field keeps its `this`, so it can be registered as a listener and also
   * be called from #show.
   */
  #showMaterial = (): void => {
    setItemIcon(this.cost_icon, this.#material);
    this.cost_num.text = String(playerData.bag.getAmount(this.#material));
    showRedPoint(this.btn_build, playerData.guildWar.getGuildWarBuildRed());
  };

  // Buttons

  /** Gives all that the player has, as far as the building needs it. */
  async onClickBuild(): Promise<void> {
    const costNum = playerData.bag.getAmount(this.#material);
    // With nothing to give, the player sees where the material comes from and no request is sent.
    if (costNum === 0) {
      showPropSourceView(this.#material);
      return;
    }
    const reply = await gameApi.askOnce(GameRoute.cross_crossGuildWarHandler_onBuildCost, { costNum });
    if (!reply) return;
    void playerData.bag.resultData(reply.consumeItems);
    // The reply carries level and exp like the answer about the building, so no second request for
    // them is needed. The records are not read from it and are fetched separately.
    this.#take(reply);
    await this.#fetchRecords();
  }

  onClickRank(): void {
    viewManage.shortLoad('view/guildWarBuildRankView', view => {
      void view.show();
      void view.initView();
    });
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.guildWar);
  }

  onClose(): void {
    this.close();
    // The guild's red point is told on closing, while the one on the build button is set again
    // with each redraw of the material.
    tellRed(RedPointType.guild);
  }
}
