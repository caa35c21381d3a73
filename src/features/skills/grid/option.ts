/*
 * Shows the prepared groups of skills and lets the player use, rename or share one. The panel
 * gives each row its index as group id, and the row passes the ids of its group to its slots.
 * Changes go to the server first and reach the player's data after its consent; the rows redraw on
 * events, separately for name, skills and state. The slots hold no listeners and depend on their
 * row.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/**
 * Compared with the text that the button sends, converted to a number.
 */
const _OptionItemBtn = { time: 1, share: 2, change: 3, name: 4 } as const;

/** What is shared in the chat is a line-up of skills. */
const SKILLS = 1;
const LONGEST_NAME = 6;

/** A slot of a group of skills. */
export class OptionSkillItem extends Component {
  bgicon = ref(Sprite);
  icon = ref(Sprite);
  label = ref(Label);
  lock = ref(Node);
  skillid = 0;
  /** From 0 on. */
  index = 0;

  /**
   * Clears the slot first, so a slot that becomes empty keeps nothing of its former skill.
   */
  setIcon(id: number, index: number): void {
    this.init();
    this.index = index;
    const row = sysData.sysSkill.findById(id);
    if (!row) {
      // No skill, or an id without a row: the slot stays empty with skillid 0. Places count from
      // 1, so index 0 asks for place 1, and the lock shows if that is not open.
      this.lock.active = !sysData.sysSkill.unlockSkillPos(index + 1).type;
      return;
    }
    this.skillid = id;
    for (const { node } of [this.bgicon, this.icon, this.label]) node.active = true;
    // A skill without a quality gets the picture of quality 1.
    void setSprite(this.bgicon, `${DRD.icon.skillquality}${row.equipQualityId ?? 1}`);
    void setSprite(this.icon, DRD.icon.skillicon + row.icon);
    this.label.text = `lv.${playerData.skill.getSkillLV(id)}`;
  }

  /**
   * Hides everything, the lock included; setIcon then turns on what applies.
   */
  init(): void {
    this.skillid = 0;
    for (const { node } of [this.bgicon, this.icon, this.label]) node.active = false;
    this.lock.active = false;
  }
}

/** A group of skills that the player has prepared. */
export class OptionItem extends Component {
  namelabel = ref(Label);
  optioncontent = refs(OptionSkillItem);
  changebtn = ref(Node);
  /** Marks the group in use. */
  usedbtn = ref(Node);
  groupId = 0;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('SkillChangeGroupName', this.#showName);
    on('SkillChangeGroup', this.#showState);
    // Each of these may alter the skills of a group or the levels written on them, so all slots
    // are drawn again.
    for (const event of ['SkillUp', 'SkillUsed', 'SkillUsedAll', 'SkillReduce'] as const)
      on(event, this.#showSkills);
  }

  /**
   * groupId has to be set before drawing, as all three parts read it.
   */
  init(groupId: number): void {
    this.groupId = groupId;
    this.#showSkills();
    this.#showState();
    this.#showName();
  }

  #showSkills = (): void => {
    const ids = playerData.skill.getSkillGroup(this.groupId);
    // A group with fewer ids than slots leaves the rest empty through id 0.
    for (const [i, slot] of this.optioncontent.entries()) slot.setIcon(ids[i] ?? 0, i);
  };

  #showState = (): void => {
    const isUsed = playerData.skill.skilldata.skillGroupId === this.groupId;
    // The mark and the button for changing exclude each other, so the group in use cannot be
    // chosen again.
    this.usedbtn.active = isUsed;
    this.changebtn.active = !isUsed;
  };

  #showName = (): void => {
    this.namelabel.text = playerData.skill.getSkillGroupName(this.groupId);
  };

  async onclickButton(_event: unknown, data: string): Promise<void> {
    const button = Number(data);
    if (button === _OptionItemBtn.time) viewManage.showTips('敬请期待');
    else if (button === _OptionItemBtn.share) this.#share();
    else if (button === _OptionItemBtn.change) await this.#use();
    else if (button === _OptionItemBtn.name)
      viewManage.shortLoad(DRD.viewObject.changeName, view => {
        view.show();
        view.setMaxLength(LONGEST_NAME);
        // The name is sent when the dialog hands it back, not when the dialog opens.
        view.setCallback = name => this.changeGroupName(name);
      });
  }

  #share(): void {
    const { skill } = playerData;
    const data = skill.getSkillGroup(this.groupId);
    const name = skill.getSkillGroupName(this.groupId);
    // A group without any entries also counts as empty here, since `every` is true for an empty
    // list.
    if (data.every(id => id === 0)) viewManage.showTips('无法分享空方案');
    else sysData.sysChat.openShareModeChatView(ChatMsgType.SOLUTION, { data, name, soluType: SKILLS });
  }

  async #use(): Promise<void> {
    // Kept from before the request, so the answer is applied to the group it was asked for even if
    // the row gets another one meanwhile.
    const { groupId } = this;
    const { code } = await gameApi.skillApi.switchSkillGroup(groupId);
    if (code === MsgCode.OK) playerData.skill.changeSkillGruop(groupId);
    else CCError('changeSkillGroupId:', groupId);
  }

  async changeGroupName(name: string): Promise<void> {
    const { groupId } = this;
    const { code, msg } = await gameApi.skillApi.setSkillGroupName(groupId, name);
    // On refusal the old name stays in the player's data and no success is shown.
    if (code !== MsgCode.OK) {
      CCError('setSkillGroupName:', msg);
      return;
    }
    playerData.skill.changeGroupNmae(groupId, name);
    viewManage.showTips('修改成功');
  }
}

/** All groups of skills. */
export class Option extends Component {
  content = refs(OptionItem);
  /** What the panel stands in for. */
  scrollNode: Node | null = null;
  closeCallback: (() => void) | null = null;

  /**
   * Runs each time the panel is shown, so the rows are filled afresh on every opening.
   */
  override onEnable(): void {
    this.init();
  }

  init(): void {
    // The position is the group id: the first row shows group 0.
    for (const [i, row] of this.content.entries()) row.init(i);
  }

  /**
   * Hides the panel, brings back the node it stood in for if that still exists, and tells the
   * owner last, when both are already switched.
   */
  onclose(): void {
    this.node.active = false;
    if (this.scrollNode?.valid) this.scrollNode.active = true;
    this.closeCallback?.();
  }
}
