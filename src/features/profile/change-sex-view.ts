/*
 * Lets the player pick one of two sexes and sends the choice to the server. Opening reads the
 * stored sex to tell a first choice from a later one, and select_sex holds the pick until it is
 * confirmed. The role data changes only after an OK answer, and ChangePlayerSex then tells other
 * views.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import { setItemIcon } from '#ui/widgets/item-icon';

const CONFIRM = 90_002;

/** The first choice is free. */
export class ChangeSexView extends ViewObject {
  txt_desc = ref(Label);
  cost_node = ref(Node);
  item = ref(Sprite);
  txt_num = ref(Label);
  img_hook1 = ref(Node);
  img_hook2 = ref(Node);
  /** 0 for none. */
  select_sex = 0;
  isFirst = false;

  override start(): void {
    const { sex = 0 } = playerData.role._roleData;
    const [itemId, amount] = this.#cost;
    this.isFirst = sex === 0;
    this.txt_desc.node.active = this.isFirst;
    this.cost_node.active = !this.isFirst;
    setItemIcon(this.item, itemId);
    this.txt_num.text = `${amount}`;
    this.#select(sex);
  }

  get #cost() {
    return sysData.sysSet.modifyCostRef.ModifyRoleGenderCost;
  }

  #select(sex: number): void {
    this.select_sex = sex;
    this.img_hook1.active = sex === 1;
    this.img_hook2.active = sex === 2;
  }

  /**
   * The value arrives as text: '2' becomes 2, which shows img_hook2 and hides img_hook1.
   */
  onclicSelect(_event: unknown, sex: string): void {
    this.#select(Number(sex));
  }

  onclicOk(): void {
    const { select_sex: sex } = this;
    const [itemId, amount] = this.#cost;
    // The order matters: 0 has to be caught first, or a first choice would send it. A first choice
    // then skips the comparison and the bag check, as it costs nothing.
    if (sex === 0) this.viewManage.showTips('请选择性别');
    else if (this.isFirst) this.#send(sex);
    else if (sex === playerData.role._roleData.sex) this.viewManage.showTips('请选中不同性别');
    else if (playerData.bag.getAmount(itemId) < amount) this.viewManage.showTips('道具不足');
    else confirmByTips(CONFIRM, () => this.#send(sex), { values: [amount] });
  }

  #send(sex: number): void {
    gameApi.setApi.modifyPlayerSex(sex, ({ code, data, msg }) => {
      if (code !== MsgCode.OK) {
        CCError('修改性别失败:', msg);
        return;
      }
      void playerData.bag.resultData(data.consumeItems);
      playerData.role._roleData.sex = sex;
      overallEventTarget.emit('ChangePlayerSex');
      this.viewManage.showTips('修改成功');
    });
    // Does not wait for the answer; the callback above works on shared state and tips, not on this
    // window's nodes.
    this.close();
  }
}
