/*
 * Draws the player's own page and leads to the windows where its parts are changed. Events for
 * name, sex, head and skin each redraw just the part they concern, from the shared role data, so
 * those who change that data must do so before they emit. Enabling the page redraws everything and
 * decides which buttons this host and build offer. Red points are refreshed separately through
 * watchDots.
 */
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { host } from '#host/current';
import { cvSdk } from '#startup/platform/cv-sdk';
import { clearCache } from '#startup/sdk/store';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { loadUIRole, setSpriteAni, showRedPoint } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { copyId } from '#ui/common/players/copy-id';
import { SexLabel } from '#ui/common/players/sex-label';
import { viewManage } from '#ui/views/view-manage';
import { pointAt } from '../guide/guide-mask';
import { uploadAvatar, uploadAvatarOfDay } from './avatar';
import { openGiftCode } from './gift-code';
import { isFirstRename, openRename } from './rename';

/** The weak guide that leads here. */
const SEX_GUIDE = 7;

/**
 * Accepts just the three paths that open without any setup of the view.
 */
const open = (path: 'view/changeSexView' | 'view/headSelectView' | 'view/selectServerView') =>
  viewManage.open(path);

/**
 * The confirm callback runs only if the player agrees in the message box.
 */
function ask(question: string, confirm: () => void): void {
  viewManage.open(DRD.viewObject.commonMessageBox, view => view.init(question, confirm));
}

/** Who the player is, and what he can change of it. */
export class RoleInfoView extends Component {
  model_node = ref(Node);
  imgTitle = ref(Node);
  img_title = ref(Sprite);
  txt_name = ref(Label);
  sexLabel = ref(SexLabel);
  txt_level = ref(Label);
  player_id = ref(Label);
  txt_server = ref(Label);
  commonHead = ref(CommonHead);
  btn_replace = ref(Node);
  btn_change_name = ref(Node);
  btn_gameNotice = ref(Node);
  btn_dressBook = ref(Node);
  btn_sex = ref(Node);
  btn_service = ref(Node);
  /** Only the host's own players have these. */
  node_subscribe = ref(Node);
  btn_avatar = ref(Node);
  btn_cache = ref(Node);

  /**
   * The handlers are arrow fields, so they can be passed bare and still reach this component.
   */
  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('ChangePlayerName', this.initTxt);
    on('ChangePlayerSex', this.initTxt);
    on('ChangeHeadIcon', this.initHead);
    on('SkinSetChange', this.initModel);
    watchDots(this, this.updateRed);
    // Called on every load; the limit per day is kept by the function itself, in local storage.
    uploadAvatarOfDay();
  }

  override onEnable(): void {
    const isWechat = host.kind === 'wechat';
    for (const node of [this.node_subscribe, this.btn_avatar, this.btn_cache]) node.active = isWechat;
    // Shown only where the host offers a service contact.
    this.btn_service.active = !!host.service;
    // Hidden when the bundle has no such prefab, since onClickLook would have nothing to open.
    this.btn_replace.active = resources.has('prefab', DRD.viewObject.changeimage);
    this.btn_dressBook.active = sysData.sysFuncOpen.hasScreen(Functions.DRESS_BOOK);
    this.initTxt();
    // Draws the head and title too, as initModel ends with initHead.
    this.initModel();
    this.updateRed();
    // Put off because the places of nodes are not settled while the page is being enabled, and the
    // guide has to point at btn_sex.
    this.scheduleOnce(this.#guide);
  }

  /**
   * Missing fields get defaults, so a role without data shows an empty name, Lv.1 and id 0.
   */
  initTxt = (): void => {
    const { role } = playerData;
    const { name = '', level = 1, playerId = 0, sex = 0 } = role._roleData;
    this.txt_name.text = name;
    this.txt_level.text = `Lv.${level}`;
    this.player_id.text = `${playerId}`;
    this.txt_server.text = `当前服务器：${role.areaName}`;
    this.sexLabel.setData(sex);
  };

  initHead = (): void => {
    const { role } = playerData;
    const { playerId, head, roleType, equipSkinSet } = role._roleData;
    this.commonHead.init(playerId, head, 0, roleType);
    const title = playerData.getTittle(equipSkinSet);
    // Without a title the node is hidden and the sprite is left as it was.
    this.imgTitle.active = !!title;
    if (title) setSpriteAni(title, this.img_title);
  };

  /**
   * A change of skin can change the title as well, hence the call of initHead at the end. The
   * model loads on its own, and the head does not wait for it.
   */
  initModel = (): void => {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), this.model_node);
    this.initHead();
  };

  updateRed = (): void => {
    const { role } = playerData;
    showRedPoint(this.commonHead.node, role.isRedByType(SkinType.head));
    showRedPoint(this.btn_replace, role.isSkinRedTitle(true));
    showRedPoint(this.btn_gameNotice, role.redSysGameNotice());
    // Marks the button as long as the first change of name is still to come.
    showRedPoint(this.btn_change_name, isFirstRename());
  };

  #guide = (): void => {
    // Points only while guide 7 is the current one and the mask is not already busy with another
    // guide.
    if (playerData.curGuideId !== SEX_GUIDE || viewManage.guideMask?.isGuide) return;
    pointAt(this.btn_sex, {
      force: false,
      tapped: () => {
        // Checked again on the tap, because another guide may have become current meanwhile; its
        // id must not be wiped.
        if (playerData.curGuideId === SEX_GUIDE) playerData.curGuideId = 0;
      },
    });
  };

  // Buttons

  onClickAvatar(): void {
    // The tip appears only when the server replied; without a picture or a reply nothing is shown.
    ask('是否更新为您的最新微信头像', async () => {
      if (await uploadAvatar()) viewManage.showTips('更换成功');
    });
  }

  onClickName(): void {
    openRename();
  }

  onClickSex(): void {
    open(DRD.viewObject.changeSexView);
  }

  onClickLook(): void {
    viewManage.open(DRD.viewObject.changeimage);
  }

  onClickServer(): void {
    open(DRD.viewObject.selectServerView);
  }

  onClickCode(): void {
    openGiftCode();
  }

  onClickNotice(): void {
    sysData.sysFuncOpen.openGameNoticeView();
  }

  onClickService(): void {
    cvSdk.pxToService();
  }

  onClickCache(): void {
    ask('是否清理游戏缓存？', () => {
      clearCache();
      viewManage.showTips('清理缓存成功');
      // Restarts after the clearing, so that the game starts anew without the cached data.
      void playerData.restart();
    });
  }

  onClickHead(): void {
    open(DRD.viewObject.headSelectView);
  }

  onClickCopy(): Promise<void> {
    return copyId(playerData.getPlayerId());
  }

  onClickSubscribe(): void {
    viewManage.open(DRD.viewObject.setSubscribeView);
  }

  onClickBook(): void {
    sysData.sysFuncOpen.goHome(Functions.DRESS_BOOK);
  }
}
