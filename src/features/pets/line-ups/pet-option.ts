/*
 * Shows the prepared line-ups of pets and lets the player use, rename or share one. PetOption
 * numbers its rows from 1, and each row keeps that number as groupId and reads names, pets and the
 * line-up in use from the player's data with it. A row hands its pets to OptionPetItem cells by
 * position. After a request succeeds, the row changes the player's data and does not redraw
 * itself; the redraw hangs on the events to which it listens from onLoad on.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { getQualityColorHex, loadUItModelByPet } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PetStarItem } from '#ui/widgets/pet-star-item';

/**
 * The kinds that onclickButton gets as text, "2" for sharing.
 */
export const _OptionItemPetBtn = { share: 2, change: 3, name: 4 } as const;

/** What is shared in the chat is a line-up of pets. */
const PETS = 2;

/**
 * Given to the dialog as its limit; changeGroupName doesn't measure the name again.
 */
const LONGEST_NAME = 6;
const EMPTY = '#867b71';

/** A position of a line-up, only to be looked at. */
export class OptionPetItem extends Component {
  /**
   * The pet whose model was last asked for, 0 for an empty place. It spares loading the same model
   * twice.
   */
  petid = 0;
  bgicon = ref(Sprite);
  /** Holds the model. */
  icon = ref(Node);
  /** Marks of the one that fights and of those that assist. */
  zhan = ref(Node);
  zhu = ref(Node);
  starInfo = ref(PetStarItem);
  add = ref(Node);

  setIcon(petId: number, position: number): void {
    const pet = sysData.sysPet.findById(petId);
    // Position 1 gets the mark zhan, any other zhu, and a place without a known pet neither.
    this.zhan.active = pet !== undefined && position === 1;
    this.zhu.active = pet !== undefined && position !== 1;
    if (!pet) {
      this.init();
      return;
    }
    // The comparison must come before petid is overwritten, or no model would ever be loaded.
    if (this.petid !== petId) void loadUItModelByPet(petId, this.icon);
    this.petid = petId;
    this.bgicon.color = `#${getQualityColorHex(pet.quality)}`;
    this.#showStars(playerData.pet.getPetLv(petId));
    this.add.active = false;
  }

  /** Empties the place. */
  init(): void {
    // Back to 0, so that the same pet loads its model again if it returns; its old model is
    // destroyed below.
    this.petid = 0;
    beginLoad(this.icon);
    this.icon.destroyAllChildren();
    this.bgicon.color = EMPTY;
    this.#showStars(0);
    this.add.active = true;
  }

  #showStars(star: number): void {
    this.starInfo.node.active = star > 0;
    this.starInfo.init(star);
  }
}

/** One of the line-ups that the player has prepared. */
export class PetOptionItem extends Component {
  groupId = 0;
  namelabel = ref(Label);
  optioncontent = refs(OptionPetItem);
  changebtn = ref(Node);
  usedbtn = ref(Node);

  /**
   * The handlers are arrow fields, so they keep their `this` when the event target calls them.
   */
  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('PetChangeName', this.changePetName);
    on('PetChangeiCurScheme', this.initBtn);
    on('PetReduce', this.initCount);
    on('PetUsed', this.initCount);
  }

  init(groupId: number): void {
    // First, as the three calls below read it.
    this.groupId = groupId;
    this.initCount();
    this.initBtn();
    this.changePetName();
  }

  initCount = (): void => {
    for (const { id, iPos } of playerData.pet.getSchemeById(this.groupId)) {
      // Positions count from 1 and cells from 0, so position 1 goes to cell 0. A position without
      // a cell is skipped, and a cell whose position is not in the line-up keeps its picture.
      this.optioncontent[iPos - 1]?.setIcon(id, iPos);
    }
  };

  initBtn = (): void => {
    // Decides both nodes, so exactly one of them is on.
    const isUsed = playerData.pet.petdata.iCurScheme === this.groupId;
    this.usedbtn.active = isUsed;
    this.changebtn.active = !isUsed;
  };

  changePetName = (): void => {
    this.namelabel.text = playerData.pet.getSchemeName(this.groupId);
  };

  async onclickButton(_event: unknown, kind: string): Promise<void> {
    const button = Number(kind);
    if (button === _OptionItemPetBtn.share) this.#share();
    else if (button === _OptionItemPetBtn.change) await this.#use();
    else if (button === _OptionItemPetBtn.name)
      viewManage.shortLoad(DRD.viewObject.changeName, view => {
        view.show();
        view.setMaxLength(LONGEST_NAME);
        // The callback runs when the dialog gives a name, and reads groupId only then.
        view.setCallback = name => this.changeGroupName(name);
      });
  }

  #share(): void {
    const { pet } = playerData;
    // Empty places are dropped and the order is kept: ids 7, 0, 9 become 7, 9, so the positions
    // are not part of what is shared.
    const data = pet.getSchemeById(this.groupId).flatMap(({ id }) => (id > 0 ? [id] : []));
    const name = pet.getSchemeName(this.groupId);
    if (data.length === 0) viewManage.showTips('无法分享空方案');
    else sysData.sysChat.openShareModeChatView(ChatMsgType.SOLUTION, { data, name, soluType: PETS });
  }

  async #use(): Promise<void> {
    // Taken before the request, so that the line-up marked as in use is the one the server was
    // asked for.
    const { groupId } = this;
    const { code, msg } = await gameApi.petApi.switchPetGroup(groupId);
    if (code === MsgCode.OK) playerData.pet.changeiCurScheme(groupId);
    else CCError('切换阵容失败', msg);
  }

  async changeGroupName(sName: string): Promise<void> {
    // Held fast across the wait, so the new name goes to the same line-up on the server and here.
    const iScheme = this.groupId;
    const { code, msg } = await gameApi.petApi.setPetGroupName(iScheme, sName);
    if (code !== MsgCode.OK) {
      CCError('阵容改名失败', msg);
      return;
    }
    playerData.pet.changeSchemeName({ iScheme, sName });
    viewManage.showTips('修改成功');
  }
}

/** All line-ups of pets. */
export class PetOption extends Component {
  content = refs(PetOptionItem);

  override onEnable(): void {
    // Runs at every opening, since onclose merely switches the node off.
    this.init();
  }

  init(): void {
    // Line-up ids start at 1, so the first row shows line-up 1. The number of rows is fixed by the
    // nodes, not by the player's data.
    for (const [i, row] of this.content.entries()) row.init(i + 1);
  }

  onclose(): void {
    this.node.active = false;
  }
}
