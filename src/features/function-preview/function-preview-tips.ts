/*
 * Runs one pop-up from its opening to its end. init fills in the name and the picture and starts a
 * tween that grows the content, waits, and then calls onclickClose, unless a tap has come first.
 * Leaving resolves the preview to a button below the home view, fades the background, flies the
 * icon there and closes the view last.
 */
import { game } from '#engine/game';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Vec3 } from '#engine/vec3';
import { CCError } from '#startup/cc-log';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { inSight, nodeAt, pathOf } from './preview-path';

const HOME = 'Canvas/layer0/homeView';

/** Seconds. */
const COMING = 0.2;
const STAY = 1;
const FADING = 0.2;
const FLIGHT = 0.5;

/** Tells of a function that has just opened, whose picture then flies to its button. */
export class ActivityFunctionPreviewTips extends ViewObject {
  functionIcon = ref(Sprite);
  functionContent = ref(Node);
  functionBg = ref(Node);
  closeBtn = ref(Button);
  functionTitle = ref(Label);
  #previewId = 0;
  #isLeaving = false;

  init(previewId: number): void {
    this.#previewId = previewId;
    const { name = '', icon = '' } = sysData.sysActivity.activityFunctionPreviewConfigs.get(previewId) ?? {};
    this.functionTitle.text = name;
    void setSprite(this.functionIcon, DRD.icon.activityFunctionPreviewIcon + icon);
    audioManage.playOneShot('sound/sound_3');
    // Taps count once the content has grown, after 0.2 seconds; without a tap the tween closes the
    // view a second later, at about 1.2.
    this.closeBtn.interactable = false;
    this.functionContent.setScale(0);
    tween(this.functionContent)
      .to(COMING, { scale: 1 })
      .call(() => {
        this.closeBtn.interactable = true;
      })
      .delay(STAY)
      .call(() => void this.onclickClose())
      .start();
  }

  /** By a tap or by itself, whichever comes first. */
  async onclickClose(): Promise<void> {
    // A tap does not stop the tween of init, so its call can still come during the flight. The
    // flag is set before the first await, which lets just one of the two callers through.
    if (this.#isLeaving) return;
    this.#isLeaving = true;
    const path = this.getTargetByFunctionId(this.#previewId);
    const home = game.scene.find(HOME);
    // An empty path must not reach nodeAt, which would search for a node with an empty name.
    const button = path && home ? nodeAt(home, path) : undefined;
    if (!button) {
      CCError('找不到路径', path, this.#previewId);
      this.close();
      return;
    }
    await new Promise<void>(done => tween(this.functionBg).to(FADING, { opacity: 0 }).call(done).start());
    await this.mvToIcon(this.functionIcon.node, inSight(button).worldPosition);
    this.close();
  }

  getTargetByFunctionId(previewId: number): string {
    return pathOf(previewId);
  }

  /** The node is gone when it has arrived. */
  mvToIcon(node: Node, place: Vec3): Promise<void> {
    // The tween sets x and y within the icon's parent, so the world position is converted into
    // that space first.
    const { x, y } = node.parent!.fromWorld(place);
    return new Promise(done =>
      tween(node)
        .to(FLIGHT, { x, y }, 'quadIn')
        .call(() => {
          node.destroy();
          done();
        })
        .start(),
    );
  }
}
