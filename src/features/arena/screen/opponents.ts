/*
 * Lists a handful of opponents for the arena and starts the duel against the one picked. The
 * screen asks the server for the list, builds one row per opponent and hands the row the player's
 * own entry and a reference to the screen, so a tap on a row comes back to `challenge`. That
 * method checks for a ticket, sends the fight, books what it used and brought into the bag, and
 * closes the screen before the duel plays. After the duel the result opens and the ladder given in
 * `view` loads again.
 */
import { showDuel } from '#battle/field/duel';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import type { ArenaEntry } from '#messages/records/arena';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { scoreText, showPropSourceView } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { RowList, showPlaces, showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { ArenaTopItem } from './arena-item';
import type { ArenaNode } from './arena-view';
import { GuideJJC } from './guide-jjc';
import { showResult } from './result-view';

const { ItemIdArena } = ItemIdStatic;

const WEAKER = '#8DDB85';
const STRONGER = '#EF695B';

/** So many opponents at a time. */
const OFFERED = 5;

/** Cells beside the name are smaller. */
const SMALL = 0.8;

/** Whom the player can challenge now. */
export class ArenaViewXzds extends FullScreenView {
  own = ref(ArenaTopItem);
  tickets = ref(Label);
  list = ref(RowList);
  guide = ref(GuideJJC);
  /** Set by the opener: the ladder, and the player's place on it. */
  view: ArenaNode | null = null;
  selfInfo: ArenaEntry = {};

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.#showTickets, this);
  }

  #showTickets = (): void => {
    this.tickets.text = String(playerData.bag.getAmount(ItemIdArena));
  };

  /** The server offers others each time. */
  init = oneAtATime(async (): Promise<void> => {
    this.#showTickets();
    // When the entry is filled already, the player's own row is drawn before the request, so it
    // need not wait for the answer.
    if (this.selfInfo.showInfo) this.own.init(this.selfInfo);
    const hidePlaces = showPlaces(this.list.content, this.list.row, OFFERED);
    const reply = await gameApi.ask(GameRoute.area_arenaHandler_arenaEnemyList, {});
    // The placeholders go before the reply is looked at, so they do not stay behind when none has
    // come.
    hidePlaces();
    // The screen may have been closed during the wait; its labels and rows must not be touched
    // then.
    if (!reply || !this.valid) return;
    this.selfInfo = reply.selfInfo ?? this.selfInfo;
    this.own.init(this.selfInfo);
    this.list.showRows(reply.list ?? [], ArenaViewXzdsItem, (row, opponent, position) => {
      // `row.init` works out the gain from the player's own score, so the entry has to be in the
      // row first.
      row.selfInfo = this.selfInfo;
      row.view = this;
      row.init(opponent, position);
    });
    // An empty list leaves no row to point at, and the guide gets null.
    this.guide.pointAtFirst(this.node.getComponentInChildren(ArenaViewXzdsItem)?.fightBtn ?? null);
  });

  override refresh(): void {
    void this.init();
  }

  challenge = oneAtATime(async (enemyPos: number, enemyId: number): Promise<void> => {
    this.guide.nextGuide();
    if (playerData.bag.getAmount(ItemIdArena) < 1) {
      viewManage.showTips('挑战券不足');
      showPropSourceView(ItemIdArena, false);
      return;
    }
    const result = await gameApi.requestOnce(GameRoute.area_arenaHandler_arenaFight, { enemyPos, enemyId });
    // Without an answer this unpacks an empty object: `rewards` is an empty list and `record`
    // stays undefined, which leads into the branch below. What is left beside the three named
    // fields goes on to `showResult` as the scores.
    const { record, consumeItems, rewards = [], ...scores } = replyOf(result) ?? {};
    void playerData.bag.resultData(consumeItems);
    void playerData.bag.resultData(rewards);
    if (!record) {
      // After a refusal the screen stays open and loads a new list, since the one on it no longer
      // holds.
      if (outcomeOf(result) === 'refused') {
        viewManage.showTips('对手已变化，请重新选择');
        if (this.valid) void this.init();
      } else if (this.valid) {
        // It may have been fought and paid for: the ladder shows what has come of it.
        this.close();
      }
      return;
    }
    if (this.valid) this.close();
    // The callback runs when this screen has closed, so it holds the ladder in a constant of its
    // own and asks whether that is still there.
    const panel = this.view;
    await showDuel(record, '竞技场', winSide => {
      // Not awaited: the result opens without waiting for the server to take note of the end.
      gameApi.request(GameRoute.area_arenaHandler_arenaFightEnd, { winSide });
      showResult(record, rewards, scores);
      if (panel?.valid) void panel.init();
    });
  });
}

/** An opponent, and what a victory over him brings. */
export class ArenaViewXzdsItem extends Component {
  namelabel = ref(Label);
  cplabel = ref(Label);
  pointslabel = ref(Label);
  head = ref(CommonHead);
  rewarditem = ref(Prefab);
  content = ref(Node);
  addScore = ref(Label);
  fightBtn = ref(Node);
  data: ArenaEntry = {};
  enemyPos = 0;
  /** Set before `init`. */
  selfInfo: ArenaEntry = {};
  view: ArenaViewXzds | null = null;

  init(opponent: ArenaEntry, position: number): void {
    this.data = opponent;
    this.enemyPos = position;
    const { score = 0, showInfo = {} } = opponent;
    const { id, name = '', head, role_type, serverId, fightScore } = showInfo;
    this.namelabel.text = plainText(name);
    this.cplabel.text = scoreText(fightScore);
    // Equal strength gets the colour for stronger ones. So does a missing `fightScore`: it becomes
    // NaN, and a comparison with NaN is false.
    this.cplabel.color = playerData.attr.getFightScore() > Number(fightScore) ? WEAKER : STRONGER;
    this.pointslabel.text = String(score);
    this.head.init(id, head, 0, role_type, true, serverId);
    const { arenaData } = sysData.sysArena;
    showRows(this.content, this.rewarditem, arenaData.challengeAward, PropItem, (cell, reward) => {
      cell.node.setScale(SMALL, SMALL);
      cell.setData(reward);
    });
    // Only the distance counts, not who is ahead: against 1120 points, both 1200 and 1040 give 80.
    // A missing score counts as 0.
    const difference = Math.abs(score - (this.selfInfo.score ?? 0));
    this.addScore.text = `+${sysData.sysArena.getAreanWinScore(difference)}`;
  }

  onclickFight(): Promise<void> | undefined {
    return this.view?.challenge(this.enemyPos, this.data.showInfo?.id ?? 0);
  }
}
