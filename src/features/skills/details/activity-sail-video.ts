/*
 * Plays one film by name and pauses it while another view lies on top. setData or setSkill stores
 * the name, which takes effect with the next onClickPlay; enabling the view calls that too, so the
 * name has to be set before. Enabling and disabling also tell the rest of the game that a film is
 * open or closed.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { VideoView } from '#engine/video';
import type { HeroRow } from '#features/role/sys-hero';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { ViewObject } from '#ui/views/view-object';

const FOLDER = `${DRD.host.resources}vesk/video1/`;

/** Shows a career or a skill in a film. */
export class ActivitySailVideo extends ViewObject {
  video = ref(VideoView);
  video_btn = ref(Node);
  #film = '';
  /** The view that lies over this one. */
  #above = '';

  override onLoad(): void {
    overallEventTarget.on('ViewObjectShow', this.#viewOpened, this);
    overallEventTarget.on('ViewObjectClose', this.#viewClosed, this);
  }

  override onEnable(): void {
    overallEventTarget.emit('StopAutoBoxInVideoing', { open: true });
    this.onClickPlay();
  }

  override onDisable(): void {
    overallEventTarget.emit('StopAutoBoxInVideoing', { open: false });
  }

  setData(hero: HeroRow): void {
    this.#film = `role_${hero.id}`;
  }

  setSkill(skillId: number): void {
    this.#film = String(skillId);
  }

  onClickPlay(): void {
    this.video.node.active = true;
    this.video.address = `${FOLDER}${this.#film}.mp4`;
    this.video.play();
  }

  #viewOpened = (name: string): void => {
    // The view's own opening does not count, and of several views opened in a row the first one is
    // remembered.
    if (this.#above || name === this.node.name) return;
    this.#above = name;
    this.video.pause();
    this.video.node.active = false;
  };

  #viewClosed = (name: string): void => {
    // Closing a later view leaves the film paused until the remembered one goes.
    if (name !== this.#above) return;
    this.#above = '';
    this.video.node.active = true;
    this.video.resume();
  };
}
