/*
 * Shows how many boxes the guild's last fight left the player, opens them by kind, and lists which
 * members brought them. The boxes component loads when it is enabled and again whenever a fight's
 * result is announced. A tap asks the server for the reward, hands the items to the bag, opens the
 * clearance window with them, and then loads again so that counts and dots follow. The counts come
 * from the shared guild data, while the list of events is asked for separately each time.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { GameRoute } from '#messages/game-route';
import type { BoxEvent } from '#messages/records/guild-boss';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { changeNumToK, showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';

/** Kinds of boxes, as requests name them. */
const Box = { usual: 1, great: 2 } as const;

/** Boxes that the last fight has left for all members. */
export class GuildBossBoxes extends Component {
  usual = ref(Node);
  usualNum = ref(Label);
  great = ref(Node);
  greatNum = ref(Label);
  events = ref(RowList);
  nothing = ref(Node);

  override onEnable(): void {
    // The arrow field load is one and the same function for each instance, so onDisable can take
    // off exactly what was put on here.
    overallEventTarget.on('GuildChallengeResultNotify', this.load, this);
    void this.load();
  }

  override onDisable(): void {
    overallEventTarget.off('GuildChallengeResultNotify', this.load, this);
  }

  load = async (): Promise<void> => {
    const { guild } = playerData;
    // The component may be gone by the time an answer arrives, so valid is asked after each await,
    // before any node is touched.
    if (!(await guild.upBossData()) || !this.valid) return;
    const { usual, great } = guild.boxesLeft;
    this.usualNum.text = `x${usual}`;
    this.greatNum.text = `x${great}`;
    showRedPoint(this.usual, usual > 0);
    showRedPoint(this.great, great > 0);
    // Counts and dots are already set here, so they stay up to date even when this second request
    // brings nothing.
    const reply = await gameApi.ask(GameRoute.area_guildBossHandler_onBoxEvent, {});
    if (!reply || !this.valid) return;
    const { list = [] } = reply;
    this.nothing.active = list.length === 0;
    this.events.showRows(list, GuildBossRewardItem, (row, event) => row.init(event));
  };

  async onclickBox(_event: unknown, kind: string): Promise<void> {
    const type = Number(kind);
    const { usual, great } = playerData.guild.boxesLeft;
    // The kind arrives as text: "2" looks at the great boxes, anything else at the usual ones.
    // With none left, no request is sent.
    if ((type === Box.great ? great : usual) === 0) {
      viewManage.showTips('现在没有可以领取的宝箱');
      return;
    }
    const reply = await gameApi.askOnce(GameRoute.connector_guildPlayerHandler_onGetBoxReward, { type });
    if (reply) showClearance(reply.rewards ?? []);
    // The dot and the counts are renewed whether or not the request succeeded.
    tellRed(RedPointType.guild);
    if (this.valid) await this.load();
  }
}

/** Stores what was in the boxes, and shows it. */
function showClearance(rewards: ItemChange[]): void {
  // Not awaited, so the window opens without waiting for the bag.
  void playerData.bag.resultData(rewards);
  viewManage.open('view/guildBossClearance', view => view.init(rewards));
}

/** What was in the boxes; it is stored already. */
export class GuildBossClearance extends HalfFullScreenView {
  content = ref(Node);
  item = ref(Prefab);

  init(list: ItemChange[] = []): void {
    // An empty reward closes the window before any sound is played.
    if (list.length === 0) {
      this.close();
      return;
    }
    void audioManage.playOneShot('sound/sound_8');
    const rowOf = ({ itemId = 0 }: ItemChange) => sysData.sysItem.getItemCfg(itemId);
    const levelOf = (change: ItemChange) => rowOf(change)?.showlevel ?? 0;
    const qualityOf = (change: ItemChange) => rowOf(change)?.quality ?? 0;
    // Lower showlevel first, and within the same level higher quality first: (1, 3) comes before
    // (2, 5), but (2, 5) before (2, 4). An item without a row counts as 0 in both. The caller's
    // array itself is reordered.
    list.sort((a, b) => levelOf(a) - levelOf(b) || qualityOf(b) - qualityOf(a));
    PropItem.showItems(
      this.content,
      list.map(({ itemId = 0, amount = 0 }) => ({ itemId, amount })),
    );
  }
}

/** Who has brought the others boxes. */
export class GuildBossRewardItem extends Component {
  text = ref(RichText);

  init({ name = '', hurt = 0, type = 1, num }: BoxEvent): void {
    const picture = type === Box.great ? 'emoji/wrapped-gift' : 'emoji/package';
    const dealt = changeNumToK(hurt, 2);
    // The name is escaped because the text is parsed as markup, and a name could hold tags. A num
    // that is missing or 0 reads as x1.
    this.text.text = `${escapeRichText(name)}对Boss造成了${dealt}伤害，为公会成员带来了<img src='${picture}'/> x${num || 1}`;
  }
}
