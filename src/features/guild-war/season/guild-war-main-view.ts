/*
 * Shows whether the guild has enough members, its season and grade, and a countdown, and leads
 * from its buttons to the other war views. On start it fills in what the client knows and at the
 * same time asks the server for the season. The reply is kept, because the season pages are opened
 * with it instead of asking for it themselves.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { closeWithGuild } from '#features/guild/close-with-guild';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import {
  getDateOfCurrentWeekDay,
  getSecond,
  getSecondOfCurrentWeekDay,
  openHelpWindow,
  setSprite,
  timeConvert,
} from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { Side } from '../kinds';
import { LEAST_MEMBERS } from '../timetable';
import { gradeIcon, gradeName, type Season } from './grades';

const dayText = (weekday: number): string => {
  const { year, month, day } = getDateOfCurrentWeekDay(weekday);
  return `${year}-${month}-${day}`;
};

/** The season of the guild: whether it takes part, its grade, and the ways to all that belongs to it. */
export class GuildWarMainView extends FullScreenView {
  lblTime = ref(Label);
  /** Until the war begins. */
  countdown = ref(Node);
  lblDesc = ref(Label);
  leftTime = ref(Label);
  lblTips = ref(Label);
  lblSeason = ref(Label);
  lblGrade = ref(Label);
  lblNum = ref(RichText);
  gradeIcon = ref(Sprite);
  /** The grade, once the server has told it. */
  known = ref(Node);
  /** Sign-up and the first draw of this week are over. */
  isEnd = false;
  #season: Season | undefined;

  override start(): void {
    closeWithGuild(this);
    this.initView();
    void this.refresh();
    // Where the player stands.
    void playerData.guildWar.fetchAllocation();
  }

  override async refresh(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onGetGuildWarResultRecord, {});
    // The view may be closed while the request is under way, so its nodes are touched only if it
    // is still valid. Without a reply the season known before stays.
    if (!reply || !this.valid) return;
    this.#season = reply;
    this.#showSeason(reply);
  }

  initView(): void {
    this.lblTime.text = `活动时间：${dayText(1)} 00:00 到 ${dayText(6)} 22:30`;
    // Without guild data the count is 0, which reads as not enough.
    const { memberNum = 0 } = playerData.guild.guilddata ?? {};
    const isEnough = memberNum >= LEAST_MEMBERS;
    const color = isEnough ? '#749D40' : '#CE3B16';
    this.lblNum.text = `<b>家族人数：<color=${color}>(${memberNum}/${LEAST_MEMBERS})</color></b>`;
    this.lblTips.text = isEnough ? '满足条件,已报名' : '不满足报名条件';
  }

  #showSeason({ season = 1, grade = 1 }: Season): void {
    this.known.active = true;
    this.lblSeason.text = `S${season}赛季`;
    this.lblGrade.text = gradeName(grade);
    void setSprite(this.gradeIcon, gradeIcon(grade));
  }

  override update(): void {
    if (this.isEnd) return;
    // Two deadlines follow each other: the end of day 1, then 06:00 of day 2. At 23:59:00 on day 1
    // there are 59 seconds left; at midnight signUp is -1, so the draw takes over with 21,600
    // seconds.
    const signUp = getSecondOfCurrentWeekDay(1, 23, 59, 59) - getSecond();
    const draw = getSecondOfCurrentWeekDay(2, 6, 0, 0) - getSecond();
    const left = signUp > 0 ? signUp : draw;
    // Later in the week both differences are negative, so the first update hides the countdown and
    // the check at the top skips the following ones. Nothing here sets the flag back.
    this.isEnd = left <= 0;
    this.countdown.active = !this.isEnd;
    this.lblDesc.text = signUp > 0 ? '报名倒计时' : '匹配中';
    this.leftTime.text = timeConvert(left);
  }

  onClickBtn(_event: unknown, button: string): void {
    const { viewObject } = DRD;
    // The keys are the strings that the buttons send; an unknown one finds no entry and does
    // nothing.
    const ways: Record<string, () => void> = {
      1: this.#enter,
      2: () => openHelpWindow(HELP_VIEW_ID.guildWar),
      3: () =>
        viewManage.shortLoad(viewObject.guildWarRoad, view => {
          void view.show();
          view.initView(Side.own, 1);
        }),
      4: () => viewManage.open(viewObject.guildWarRewardView),
      5: () =>
        viewManage.shortLoad(viewObject.guildBattleInfoView, view => {
          void view.show();
          // A player without a road is shown road 1.
          view.initView(playerData.guildWar.getMyselfRoad() || 1, playerData.guildWar.roundsOver);
        }),
      6: () => this.#open('view/guildGradeGroupView'),
      7: () => this.#open('view/guildSeasonDetails'),
      8: () => this.#open('view/guildHallFameView'),
    };
    ways[button]?.();
  }

  /** The scene may be where he has come from. */
  #enter = (): void => {
    // If the scene is already open, closing what lies above it avoids opening it a second time.
    const scene = viewManage.getViewByName('guildWarScene');
    if (scene) viewManage.closeAbove(scene);
    else sysData.sysFuncOpen.goHome(Functions.GUILD_WAR);
  };

  async #open(
    path: 'view/guildGradeGroupView' | 'view/guildSeasonDetails' | 'view/guildHallFameView',
  ): Promise<void> {
    // The request made on start may have failed or may still be running, so a missing season is
    // asked for once more. If there is still none, or this view has been closed meanwhile, no page
    // opens.
    if (!this.#season) await this.refresh();
    const season = this.#season;
    if (season && this.valid)
      viewManage.open(path, view => {
        // The page reads this when it starts, so it must be given here and not after opening.
        view.season = season;
      });
  }
}
