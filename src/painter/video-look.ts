import { Sprite as Picture, Texture, VideoSource } from 'pixi.js';
import type { Node } from '#engine/node';
import type { VideoView } from '#engine/video';
import { type Area, areaOf, type Look } from './look';
import type { Textures } from './textures';

/** Plays a film as a picture among others. Where the surface has no films, there is nothing to see. */
export class VideoLook implements Look<VideoView> {
  readonly object = new Picture();
  readonly #film: HTMLVideoElement | null;
  #source: VideoSource | null = null;
  #address = '';
  #starts = 0;
  #area: Area = { left: 0, top: 0, width: 0, height: 0 };

  constructor(textures: Textures) {
    this.#film = textures.surface.createVideo?.() ?? null;
  }

  update(view: VideoView, node: Node): void {
    this.#area = areaOf(node);
    const film = this.#film;
    if (!film) return;
    if (this.#address !== view.address) {
      this.#address = view.address;
      film.src = view.address;
    }
    if (this.#starts !== view.starts) film.currentTime = 0;
    this.#starts = view.starts;
    // The browser refuses films with sound until the player has touched the page.
    if (view.playing) film.play().catch(() => {});
    else film.pause();
  }

  animate(): void {
    const film = this.#film;
    if (!film || film.readyState < film.HAVE_CURRENT_DATA) return;
    if (!this.#source) {
      // Left to load by itself, it would break off the playing.
      this.#source = new VideoSource({ resource: film, autoLoad: false });
      this.object.texture = new Texture({ source: this.#source });
    }
    this.#source.resize(film.videoWidth, film.videoHeight);
    this.#source.update();
    const { left, top, width, height } = this.#area;
    this.object.position.set(left, top);
    this.object.scale.set(width / film.videoWidth, height / film.videoHeight);
  }

  end(): void {
    this.#film?.pause();
    this.object.texture.destroy(true);
  }
}
