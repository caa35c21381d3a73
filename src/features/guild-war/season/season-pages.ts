/*
 * Draws the pages that belong to one season record: the neighbouring guilds, the progress with its
 * grades, and the best fighters. The opener assigns the record, then start calls initView, which a
 * page uses to fill its labels and lists. The pages send no request of their own, so they show the
 * state of the moment when the record was fetched. Long lists go through a RowList, which passes
 * its rows on to the setData of an item component.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { GuildFlagItem } from '#features/guild/flag/guild-flag-item';
import type { WarLegend } from '#messages/records/guild-war';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK, openHelpWindow, setSprite } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { SEASON_WEEKS } from '../timetable';
import { gradeIcon, gradeName, type Season } from './grades';

/** A page of the season, which its opener has fetched. */
export abstract class SeasonPage extends HalfFullScreenView {
  /**
   * Starts empty so that the defaults in initView apply when a field, or the whole record, has not
   * been given.
   */
  season: Season = {};

  override start(): void {
    this.initView();
  }

  abstract initView(): void;

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.guildWar);
  }
}

/** The guilds around the own one. */
export class GuildGradeGroupView extends SeasonPage {
  gradeLv = ref(Label);
  icon = ref(Sprite);
  /**
   * Runs parallel to sName and scores: the same index in all three belongs to one guild, so they
   * need equal length and order.
   */
  flagBg = refs(GuildFlagItem);
  sName = refs(Label);
  scores = refs(Label);
  groups = ref(Node);
  empty = ref(Node);

  initView(): void {
    const { grade = 1, guilds = [] } = this.season;
    this.gradeLv.text = gradeName(grade);
    void setSprite(this.icon, gradeIcon(grade));
    this.groups.active = guilds.length > 0;
    this.empty.active = guilds.length === 0;
    // The flags decide how many guilds fit. Guilds beyond the last flag are left out, and a flag
    // without a guild has its parent node hidden.
    for (const [i, flag] of this.flagBg.entries()) {
      const guild = guilds[i];
      flag.node.parent!.active = !!guild;
      if (!guild) continue;
      flag.init(guild.flag1 ?? 0, guild.flag2 ?? 0);
      this.sName[i]!.text = guild.name ?? '';
      this.scores[i]!.text = `第${guild.rank}名 积分${guild.score ?? 0}`;
    }
  }
}

/** How far the season is, and what its grades bring. */
export class GuildSeasonDetails extends SeasonPage {
  scrView = ref(RowList);
  proBar = ref(ProgressBar);

  initView(): void {
    const { day = 0, score = 0 } = this.season;
    // Days are measured against the whole season and capped at a full bar. If a season had four
    // weeks, day 14 would fill half of it and day 30 would still give 1.
    this.proBar.progress = Math.min(1, day / (7 * SEASON_WEEKS));
    // A score equal to that of the row already counts as reached.
    this.scrView.showRows(sysData.sysGuildWar.guildWarDan, WarGradeItem, (item, row) =>
      item.setData(row.grade, row.score, score >= row.score, row.reward),
    );
  }
}

export class WarGradeItem extends Component {
  icon = ref(Sprite);
  grade = ref(Label);
  need = ref(Label);
  content = ref(Node);

  setData(grade: number, score: number, isReached: boolean, reward: readonly ItemPair[]): void {
    void setSprite(this.icon, gradeIcon(grade));
    this.grade.text = gradeName(grade);
    // The score that is needed is of interest only until the guild has it.
    this.need.text = isReached ? '已达到' : `积分${score}`;
    PropItem.showItems(this.content, reward);
  }
}

/** The best fighters of past weeks. */
export class GuildHallFameView extends SeasonPage {
  scrView = ref(RowList);
  empty = ref(Node);

  initView(): void {
    const { fame = [] } = this.season;
    // Shown in place of rows when the record names no fighters.
    this.empty.active = fame.length === 0;
    this.scrView.showRows(fame, HallFameItem, (row, legend) => row.setData(legend));
  }
}

export class HallFameItem extends Component {
  title = ref(Label);
  sName = ref(Label);
  fight = ref(Label);
  score = ref(Label);
  head = ref(CommonHead);

  setData(legend?: WarLegend): void {
    // Without a legend the row keeps what it showed before.
    if (!legend) return;
    const { season = 1, round = 1, uid, head, roleType, serverId } = legend;
    this.title.text = `第${season}赛季-第${round}场`;
    this.sName.text = legend.sName ?? '';
    this.fight.text = changeNumToK(legend.fight ?? 0, 1);
    this.score.text = changeNumToK(legend.score ?? 0, 1);
    this.head.init(uid, head, 0, roleType, false, serverId);
  }
}
