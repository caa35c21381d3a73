import { Sprite as Picture, Texture, VideoSource } from 'pixi.js';
import type { Node } from '#engine/node';
import type { VideoView } from '#engine/video';
import { type Area, areaOf, type Look } from './look';
import type { Textures } from './textures';

/** Plays a film as a picture among others. Where the surface has no films, there is nothing to see. */
export class VideoLook implements Look<VideoView> {
  readonly object = new Picture();
  readonly #film: HTMLVideoElement | null;
  #starts = 0;
  #area: Area = { left: 0, top: 0, width: 0, height: 0 };

  constructor(textures: Textures) {
    this.#film = textures.surface.createVideo?.() ?? null;
  }

  update(view: VideoView, node: Node): void {
    const film = this.#film;
    if (!film) return;
    if (film.dataset.address !== view.address) {
      film.dataset.address = view.address;
      film.src = view.address;
      this.object.texture = new Texture({ source: new VideoSource({ resource: film, autoPlay: false }) });
    }
    if (this.#starts !== view.starts) film.currentTime = 0;
    this.#starts = view.starts;
    if (view.playing && film.paused) void film.play().catch(() => {});
    if (!view.playing) film.pause();
    this.#area = areaOf(node);
  }

  /** The film's size is known only after a while. */
  animate(): void {
    const { object } = this;
    const { left, top, width, height } = this.#area;
    const { texture } = object;
    object.visible = texture.width > 1;
    object.position.set(left, top);
    object.scale.set(width / texture.width, height / texture.height);
  }

  end(): void {
    this.#film?.pause();
    this.object.texture.destroy(true);
  }
}
