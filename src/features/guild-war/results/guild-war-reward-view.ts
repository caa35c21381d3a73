/*
 * Explains what the war pays out, in three panels that share one kind of row: by the score of a
 * member, by the place of his guild and by the outcome of a day. The amounts come from the
 * configuration, and two of the panels also ask the server for the score or the ranking. The score
 * panel can draw before its answer is there, while the ranking panel draws with the answer. The
 * view around them sets the title and the checked tab.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { GuildFlagItem } from '#features/guild/flag/guild-flag-item';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK, openHelpWindow } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import type { WarRankRewardRow } from '../rows';
import { GuildFlagRankItem } from './guild-rows';

type Amounts = readonly ItemPair[];

/** For a place of the guild, or for how a day has ended. */
const RowMode = { place: 1, day: 2 } as const;

/** What is given, and what for. */
export class GuildWarRewardItem extends Component {
  txtRank = ref(Label);
  imgRank = refs(Node);
  nodeState = ref(Node);
  imgSuc = ref(Node);
  imgPass = ref(Node);
  imgFail = ref(Node);
  content = ref(Node);
  reached = ref(Node);

  /**
   * `mode` decides how `data` is read, and the casts below do not check it: a place needs a reward
   * row with a `section`, a day needs the bare amounts.
   */
  setData(mode: number, index: number, data?: WarRankRewardRow | Amounts): void {
    if (!data) return;
    const isPlace = mode === RowMode.place;
    const row = isPlace ? (data as WarRankRewardRow) : undefined;
    // With 3 medals, the rows at index 0 to 2 show a medal and the later ones a text.
    const hasMedal = isPlace && index < this.imgRank.length;
    for (const [i, medal] of this.imgRank.entries()) medal.active = hasMedal && i === index;
    this.txtRank.node.active = isPlace && !hasMedal;
    // A section of 4 and 10 reads "4-10", and one with a single number shows just that number.
    if (row) this.txtRank.text = row.section.join('-');
    this.nodeState.active = !isPlace;
    // The marks are ordered won, passed, lost. An index above 2 counts as lost, so one mark is on
    // whatever the index.
    for (const [i, mark] of [this.imgSuc, this.imgPass, this.imgFail].entries())
      mark.active = i === Math.min(index, 2);
    this.createRewardItem(row ? row.reward : (data as Amounts));
  }

  /** For a score that members reach. */
  setScore(score: number, isReached: boolean, reward: Amounts): void {
    // A score has neither medal nor outcome, so both are switched off, and the label for the place
    // carries the score instead.
    for (const node of [...this.imgRank, this.nodeState]) node.active = false;
    this.txtRank.node.active = true;
    this.txtRank.text = `${score}分`;
    this.reached.active = isReached;
    this.createRewardItem(reward);
  }

  createRewardItem(reward: Amounts): void {
    PropItem.showItems(this.content, reward);
  }
}

/** What the score of a member brings him at the end of the week, and how he gets it. */
export class WarScoreRewardPanel extends Component {
  ownScore = ref(Label);
  rule = ref(Label);
  rows = ref(RowList);

  override async start(): Promise<void> {
    const { sysGuildWar } = sysData;
    // Outcomes that bring a member no points are left out of the rule text.
    const points = sysGuildWar.battlePoints.filter(({ member }) => member > 0);
    this.rule.text = points.map(({ name, member }) => `${name}+${member}`).join('  ');
    // The first drawing does not wait for the server, so the rewards can be read even if no answer
    // comes.
    this.#show();
    const reply = await gameApi.ask(GameRoute.area_guildWarHandler_onScoreRank, {});
    // An answer without a score means 0 and is shown as such, unlike the blank of an unknown
    // score.
    if (reply && this.valid) this.#show(reply.score ?? 0);
  }

  /** Without a score until it is known. */
  #show(score?: number): void {
    this.ownScore.text = score === undefined ? '' : `本周积分：${score}`;
    // The rows depend on the current reward group, which is read anew at each drawing.
    const rows = sysData.sysGuildWar.getGuildWarScoreReward(playerData.guildWar.getCurRewardGroup());
    // An unknown score is compared as 0, so a row that asks for 100 is not marked as reached until
    // the answer says so.
    this.rows.showRows(rows, GuildWarRewardItem, (item, row) =>
      item.setScore(row.score, (score ?? 0) >= row.score, row.reward),
    );
  }
}

/** What the places of guilds bring, with the best three and the own one. */
export class GuildWarRankRewardPanel extends Component {
  top_list = refs(GuildFlagRankItem);
  txtRank = ref(Label);
  guildName = ref(Label);
  severName = ref(Label);
  score = ref(Label);
  flagBg = ref(GuildFlagItem);
  /** The own guild, once the server has told its place. */
  known = ref(Node);
  scrView = ref(ScrollView);
  prefItem = ref(Prefab);
  /**
   * Made in `onLoad` and used by `initView` without a check, so `initView` must not run earlier.
   */
  #list!: XScrollView;

  override onLoad(): void {
    this.#list = new XScrollView(this.scrView);
  }

  override async start(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onRankList, {});
    // The reward rows are filled in `initView` too, so without an answer they are missing along
    // with the ranking.
    if (reply && this.valid) this.initView(reply);
  }

  initView({ list = [], myRank = 0, score = 0 }: ReplyOf<'cross.crossGuildWarHandler.onRankList'>): void {
    const { guild, guildWar } = playerData;
    const { l_serverName } = guildWar.guildWarEmbattle;
    this.known.active = true;
    for (const [place, cell] of this.top_list.entries()) cell.setData(place, list[place]);
    this.txtRank.text = myRank ? String(myRank) : '未上榜';
    this.score.text = `积分：${changeNumToK(score, 1)}`;
    this.severName.text = l_serverName ? `[${l_serverName}]` : '';
    // Name and flag are those in the player's own guild data, while place and score come from the
    // answer. Without guild data the name is blank and both flag parts are 0.
    const { name = '', flag1 = 0, flag2 = 0 } = guild.guilddata ?? {};
    this.guildName.text = name;
    this.flagBg.init(flag1, flag2);
    const rows = sysData.sysGuildWar.getGuildWarReward(guildWar.getCurRewardGroup());
    this.#list.showRows(rows, this.prefItem, GuildWarRewardItem, (item, row, i) =>
      item.setData(RowMode.place, i, row),
    );
  }
}

/** What a day brings that was won, lost, or passed without an opponent. */
export class VictoryFailRewardPanel extends Component {
  content = ref(RowList);

  override start(): void {
    const { VictoryReward, SingleDayByeBonus, FailureReward } = sysData.sysGuildWar.guilWardParameter;
    // The order must match the marks in `GuildWarRewardItem.setData`, where index 1 is the day
    // without an opponent. It is not the order of the day status in the result view, where that
    // day comes last.
    this.content.showRows(
      [VictoryReward, SingleDayByeBonus, FailureReward],
      GuildWarRewardItem,
      (item, row, i) => item.setData(RowMode.day, i, row),
    );
  }
}

const titles = ['个人奖励', '公会奖励', '胜负奖励'];

/** All that the war brings. */
export class GuildWarRewardView extends ViewObject {
  title = ref(Label);
  tabs = refs(Toggle);

  override start(): void {
    // Pages count from 1.
    this.showPage(1);
  }

  /**
   * The scene passes the page as text.
   */
  onclickButton(_event: unknown, page: string): void {
    this.showPage(Number(page));
  }

  showPage(page: number): void {
    this.title.text = titles[page - 1] ?? this.title.text;
    // The page must have a tab, as the `!` only silences the compiler: a number outside the tabs
    // would throw here. An unknown title, by contrast, keeps the former one.
    this.tabs[page - 1]!.checked = true;
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.guildWar);
  }
}
