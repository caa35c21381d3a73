/*
 * Shows the start screen in two states: a progress bar while something loads, and a panel with the
 * chosen area and the button that enters the game. The loading code drives the bar first;
 * awaitGameBtn then stores a callback and switches to the panel, and onclickInGame calls it once
 * the player has agreed and the area passes its checks. The area itself lives in
 * playerData.currentArea, which the server list changes and updateServerInfo reads again when that
 * list closes. Choice and consent go to local storage, where the next start looks for them.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { host } from '#host/current';
import { settings } from '#settings';
import { cvSdk } from '#startup/platform/cv-sdk';
import { clearCache } from '#startup/sdk/store';
import { AreaStatus } from '#startup/web-server/enums';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setLocalStorage } from '#state/utils';
import { SysTips } from '../tips/sys-tips';
import { TipsLabel } from '../tips/tips-label';
import { viewManage } from '../views/view-manage';
import { ViewEvent, type ViewObject } from '../views/view-object';
import { openAreaNow } from './area-now';
import { AGREED, CHOSEN_SERVER, findRoleAreas, hasNoRoom, isClosed } from './areas';

/** From the middle of the bar to either end. */
const HALF_BAR = 314;

/** The first screen: shows how the start goes on, and asks a player to agree and to choose an area. */
export class LongLoadView extends Component {
  progressNode = ref(Node);
  progressBar = ref(ProgressBar);
  /** Percentage. */
  label = ref(Label);
  /** What is being done. */
  about = ref(Label);
  /** Runs along the bar. */
  eff = ref(Node);
  /** Comes to life with the screen. */
  spine = ref(ModelView);
  inGameNode = ref(Node);
  /** Clears the cache, where the host keeps files of the game. */
  cacheBtn = ref(Node);
  mTips = ref(Prefab);
  serverName = ref(Label);
  serverState = ref(Sprite);
  /** Open and full. */
  serverStateSpf = refs(SpriteFrame);
  serverNewTag = ref(Node);
  serverClosedTag = ref(Node);
  serverFullag = ref(Node);
  #enter: (() => void) | null = null;
  /**
   * Follows the toggle only through onclickToggle, so it stays false until that runs, even if
   * consent is stored from an earlier start.
   */
  #hasAgreed = false;

  override onEnable(): void {
    this.cacheBtn.active = host.kind === 'wechat';
    this.#showPanel(false);
    this.label.text = '';
    // Has to be set directly, since updateProgress only lets the bar grow.
    this.progressBar.progress = 0;
    this.eff.setPosition(-HALF_BAR, this.eff.y);
  }

  setAbout(text: string): void {
    this.about.text = text;
  }

  /** The bar never goes back; the number tells the step at hand. */
  updateProgress(done: number, total: number): void {
    const progress = done / total;
    // With 3 of 4 done, progress is 0.75 and the effect stands at 2 * 314 * 0.75 - 314 = 157. A
    // new step that begins at 0 takes the effect and the number back, while the bar stays filled.
    this.eff.x = Math.max(-HALF_BAR, 2 * HALF_BAR * progress - HALF_BAR);
    if (progress > this.progressBar.progress) this.progressBar.progress = progress;
    this.label.text = `${(progress * 100).toFixed(2)}%`;
  }

  /** Calls back once the player enters the game. */
  awaitGameBtn(enter: () => void): void {
    this.#enter = enter;
    this.#showPanel(true);
    this.updateServerInfo();
  }

  updateServerInfo(): void {
    const area = playerData.currentArea;
    if (!area) return;
    const isFull = area.status === AreaStatus.Full;
    this.serverName.text = area.name;
    this.serverState.frame = this.serverStateSpf[isFull ? 1 : 0] ?? null;
    this.serverFullag.active = isFull;
    this.serverClosedTag.active = isClosed(area);
    // Full and closed can both show for one area; this tag needs neither to hold.
    this.serverNewTag.active = !isFull && !isClosed(area);
  }

  async onclickInGame(): Promise<void> {
    const { currentArea: area, currentAreaList: list } = playerData;
    if (!this.#hasAgreed) {
      this.showTips('为了保证您的个人隐私和隐私安全,\n还请仔细阅读并同意用户手册和隐私协议');
      return;
    }
    if (!area || !list) return;
    if (hasNoRoom(area, findRoleAreas(list))) {
      cvSdk.showTips('服务器已爆满，请选择其他服务器');
      return;
    }
    if (isClosed(area)) {
      // It may have opened since the list came.
      const open = await openAreaNow(area);
      // During the wait the player may have picked another area; this click must not enter the
      // game with the earlier one.
      if (!open || playerData.currentArea !== area) return;
      // Main reads currentArea again when it connects, so the fresh record has to be in place
      // before the callback.
      playerData.currentArea = open;
    }
    setLocalStorage(CHOSEN_SERVER, String(area.serverId));
    setLocalStorage(AGREED, '1');
    this.#showPanel(false);
    this.#enter?.();
  }

  onclickToggle({ target }: { target: Node }): void {
    this.#hasAgreed = target.getComponent(Toggle)?.checked ?? false;
  }

  onclickOpenServerList(): void {
    viewManage.shortLoad(DRD.viewObject.selectServerView, view => {
      view.isLogin = true;
      // A row of the list writes its area to playerData and closes the view, so closing is the
      // moment to refresh the name and tags.
      view.setEventCallback(event => {
        if (event === ViewEvent.close) this.updateServerInfo();
      });
      this.#showOver(view);
    });
  }

  onclickButton(): void {
    const box = SysTips.show('清理缓存将重新加载内容，请确认是否继续', '确定', '取消');
    if (!box) return;
    box.cbCancel = () => box.remove();
    box.cbOk = () => {
      box.remove();
      // Set before anything is cleared: the steps in Main test this flag and stop going on.
      playerData.isRestarting = true;
      clearCache();
      this.showTips('清理缓存成功');
      void playerData.restart();
    };
  }

  onclickAgeTips(): void {
    const path = sysData.sysHelpTips.getDlgPrefPath(HELP_VIEW_ID.ageTips);
    viewManage.shortLoad(path, view => {
      view.initData(HELP_VIEW_ID.ageTips);
      this.#showOver(view);
    });
  }

  onclickGameUserLink(): void {
    cvSdk.openURL(settings.pages.userAgreement);
  }

  onclickPrivacyAgreeLink(): void {
    cvSdk.openURL(settings.pages.privacy);
  }

  onclickICPFilingLink(): void {
    cvSdk.openURL(settings.pages.filing);
  }

  showTips(text: string): void {
    const tip = instantiate(this.mTips);
    this.node.addChild(tip);
    tip.getComponent(TipsLabel)?.showMsg(text);
  }

  /** Views open below this screen, so they have to move. */
  #showOver(view: ViewObject): void {
    view.show();
    this.node.addChild(view.node);
  }

  /**
   * Exactly one of the two nodes is active: the panel with the model idle, or the bar with the
   * model running.
   */
  #showPanel(isShown: boolean): void {
    this.inGameNode.active = isShown;
    this.progressNode.active = !isShown;
    this.spine.clips.play(isShown ? 'idle' : 'run');
  }
}
