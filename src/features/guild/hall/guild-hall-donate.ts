/*
 * Lets a member donate to his guild a limited number of times a day. The day's counter is the key
 * to everything here: as an index from 0 it picks the next price, and compared with a step's own
 * index it tells whether that step is done, next or still to come. A donation goes to the server
 * first; then come the bag, the rewards and a fresh counter, and only after that the redraw and
 * the news for others.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { Price } from '#ui/kit/price';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { closeWithGuild } from '../close-with-guild';

const { Day0_guild_donate: GIVEN_TODAY } = CycleOperType;

/** What a member gives his guild: each donation of a day costs more and brings more. */
export class GuildHallDonate extends ViewObject {
  steps = ref(RowList);
  count = ref(Label);
  price = ref(Price);
  done = ref(Node);

  override onLoad(): void {
    closeWithGuild(this);
    for (const event of ['CycleTimeChange', 'BagItemChange'] as const)
      overallEventTarget.on(event, this.init, this);
  }

  get #given(): number {
    return playerData.cycle.getCysNum(GIVEN_TODAY);
  }

  init = (): void => {
    const { DonationConsumption } = sysData.sysGuild.guildParameter;
    this.steps.showRows(DonationConsumption, DonationStep, (step, _, i) => step.init(i, this.#given));
    this.count.text = `今日捐献 ${this.#given}/${DonationConsumption.length}`;
    // With three prices and one donation made, index 1 gives the second price and the count reads
    // 1/3. After the third, index 3 finds nothing, so the price gives way to `done`.
    const cost = DonationConsumption[this.#given];
    this.price.node.active = !!cost;
    this.done.active = !cost;
    if (cost) this.price.show(...cost);
  };

  async onclickButton(): Promise<void> {
    // Read anew at the click, in the same way as in `init`, so the price checked belongs to the
    // donation that comes next.
    const [itemId, amount] = sysData.sysGuild.guildParameter.DonationConsumption[this.#given] ?? [];
    if (!itemId || !amount) {
      this.viewManage.showTips('本日捐赠次数已满');
      return;
    }
    // Who has too little is shown where to get the item, and nothing is sent.
    if (playerData.bag.getAmount(itemId) < amount) {
      showPropSourceView(itemId);
      return;
    }
    const reply = await gameApi.askOnce(GameRoute.connector_guildHandler_onDonate, {});
    if (!reply) return;
    void playerData.bag.resultData(reply.consumeItems);
    playerData.bag.showCommonReward(reply.reward);
    // Only the server counts them, and the next one costs more.
    await playerData.cycle.getCycleRefresh();
    // `init` reads the counter, so it has to wait for the refresh above; earlier it would still
    // show the donation just made as the next one.
    if (this.valid) this.init();
    // Sent even if the view has closed meanwhile, since listeners elsewhere, such as the
    // characters on the grounds, update their marks by it.
    overallEventTarget.emit('GuildDonateChange');
    tellRed(RedPointType.guild);
  }
}

/** One donation of the day. */
export class DonationStep extends Component {
  title = ref(Label);
  exp = ref(Label);
  currency = ref(Sprite);
  price = ref(Label);
  coins = ref(PropItem);
  given = ref(Node);
  next = ref(Node);

  init(index: number, given: number): void {
    // Three tables share one index, an entry for each donation of the day. A missing entry counts
    // as 0 rather than failing.
    const { DonationConsumption, DonationExperience, DonationRewards } = sysData.sysGuild.guildParameter;
    const [itemId = 0, amount = 0] = DonationRewards[index] ?? [];
    const [currency = 0, price = 0] = DonationConsumption[index] ?? [];
    this.title.text = `第${index + 1}次`;
    setItemIcon(this.currency, currency);
    this.price.text = String(price);
    this.exp.text = `公会经验+${DonationExperience[index] ?? 0}`;
    this.coins.setData({ itemId, amount });
    // With `given` at 2, the steps 0 and 1 are marked as given, step 2 as next, and later ones as
    // neither. Once all are given, no step is next.
    this.given.active = index < given;
    this.next.active = index === given;
  }
}
