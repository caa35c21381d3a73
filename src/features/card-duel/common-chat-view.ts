/*
 * Shows the faces of one type at a time and sends the one clicked to the opponent. A click closes
 * the view and goes on to onSendChat, which keeps to the waiting time and reports a sent face to
 * the table by event.
 */
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { ChatFaceItem } from '#ui/common/chat/chat-face-item';
import { FullScreenView } from '#ui/views/full-screen-view';

/** Faces of this type have a cell of their own. */
const SECOND = 2;

/** Lets the player send a face to the opponent of a card duel. */
export class CommonChatView extends FullScreenView {
  /** One for each type of faces, from 1 up. */
  faceBtnSelectBgNode = refs(Node);
  faceContent = ref(Node);
  faceItem = ref(Prefab);
  faceItem4 = ref(Prefab);
  currentFaceTagType = SECOND;

  override onLoad(): void {
    // The table emits this when a round begins and when a battle starts, so the choice doesn't
    // stay open over either.
    overallEventTarget.on('MinigameCardIntoBattle', this.close, this);
  }

  /** The duel stays in sight above the faces. */
  override isFullScreen(): boolean {
    return false;
  }

  override start(): void {
    this.updateFaceInfo(this.currentFaceTagType);
    this.setFaceTagBgStatus(this.currentFaceTagType);
  }

  updateFaceInfo(type: number): void {
    this.currentFaceTagType = type;
    // The cells of the type shown before have to go, or the new ones would be added behind them.
    this.faceContent.destroyAllChildren();
    for (const face of sysData.sysChat.getFaceRefs(type)) {
      const cell = instantiate(type === SECOND ? this.faceItem4 : this.faceItem);
      const item = cell.getComponent(ChatFaceItem)!;
      item.init(face);
      item.onClickItem = id => {
        this.close();
        void this.onSendChat(id);
      };
      this.faceContent.addChild(cell);
    }
  }

  setFaceTagBgStatus(type: number): void {
    // Types count from 1 and the array from 0: type 2 lights the node at index 1.
    for (const [i, ground] of this.faceBtnSelectBgNode.entries()) ground.active = i + 1 === type;
  }

  onClickFaceType(_event: unknown, data: string): void {
    const type = Number(data);
    if (type === this.currentFaceTagType) return;
    this.updateFaceInfo(type);
    this.setFaceTagBgStatus(type);
  }

  async onSendChat(faceId: number): Promise<void> {
    const duel = playerData.minigameCardData;
    const now = getSecond();
    if (now - duel.chatCdTime < (sysData.sysCard.confConstRef.game2ChatCD ?? 0)) {
      this.viewManage.showTips('发言CD中');
      return;
    }
    // Kept in the duel data, because this view closes with each face. It is set before the
    // request, so a failed one also starts the waiting time.
    duel.chatCdTime = now;
    if (await duel.requestCrossEmotion(faceId))
      overallEventTarget.emit('MinigamePushPokerCard', { playerId: playerData.getPlayerId(), faceId });
  }
}
