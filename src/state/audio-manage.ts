import { AudioClip } from '#engine/asset';
import { resources } from '#engine/bundles';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { AudioSource } from '#engine/sound';
import { storage } from '#engine/storage';
import { CCError, CCWarn } from '#startup/cc-log';

/** The player's switches stand in the device store under exactly these names. */
const SOUND = 'set_sound';
const MUSIC = 'set_music';

/** The only owner of sounds: music, short effects, one effect that goes on until it is stopped, and one voice. */
class AudioManage {
  /** The music last asked for, whether its clip has come or not. */
  currentSound = '';
  #isEffect = true;
  #isBackground = true;
  #node: Node | null = null;
  #effect!: AudioSource;
  #music!: AudioSource;
  #loop!: AudioSource;
  #voice!: AudioSource;
  /** Tells the sound that is to go on from those asked for before it. */
  #loopAsked: object | null = null;

  get isLoad(): boolean {
    return this.#node?.valid ?? false;
  }

  /** The node belongs to the running scene; another scene gets its own with the next sound. */
  init(): void {
    if (this.isLoad) return;
    const node = new Node('__AudioManage__');
    this.#effect = node.addComponent(AudioSource);
    this.#music = node.addComponent(AudioSource, { loop: true });
    this.#loop = node.addComponent(AudioSource, { loop: true });
    this.#voice = node.addComponent(AudioSource);
    this.#node = node;
    game.scene.addChild(node);
  }

  async playOneShot(sound: AudioClip | string, volume = 1): Promise<void> {
    this.init();
    if (!sound || !this.#mayPlayEffects()) return;
    const clip = await loaded(sound);
    if (clip && this.isLoad) this.#effect.playOneShot(clip, volume);
  }

  async play(path: string, volume = 1): Promise<void> {
    this.init();
    this.currentSound = path;
    this.#music.volume = volume;
    const clip = await loaded(path);
    if (clip && this.currentSound === path) this.playBackground(clip);
  }

  playBackground(clip: AudioClip): void {
    this.init();
    try {
      if (this.#music.playing && this.#music.clip?.uuid === clip.uuid) return;
      this.#music.stop();
      this.#music.clip = clip;
      this.#isBackground = isOn(MUSIC) ?? this.#isBackground;
      if (this.#isBackground) this.#music.play();
    } catch (error) {
      CCWarn('playBackground 背景音乐播放错误:', error);
    }
  }

  async playLoopAudio(sound: AudioClip | string): Promise<void> {
    this.init();
    if (!sound || !this.#mayPlayEffects()) return;
    const asked = {};
    this.#loopAsked = asked;
    const clip = await loaded(sound);
    // It may have been stopped before its clip came.
    if (!clip || this.#loopAsked !== asked || !this.isLoad) return;
    this.#loop.stop();
    this.#loop.clip = clip;
    this.#loop.play();
  }

  stopLoopAudio(): void {
    this.#loopAsked = null;
    if (this.isLoad) this.#loop.stop();
  }

  /** What somebody says: the player has asked for it, whatever he has switched off. */
  playVoice(clip: AudioClip): void {
    this.init();
    this.#voice.clip = clip;
    this.#voice.play();
  }

  stopVoice(): void {
    if (this.isLoad) this.#voice.clip = null;
  }

  get isVoicePlaying(): boolean {
    return this.isLoad && this.#voice.playing;
  }

  pauseAudioEffect(): void {
    this.init();
    this.#effect.pause();
  }

  playAudioEffect(): void {
    this.init();
    this.#effect.play();
  }

  stop(): void {
    this.init();
    this.#music.stop();
  }

  pause(): void {
    this.init();
    this.#music.pause();
  }

  resume(): void {
    this.init();
    if (this.#isBackground) this.#music.play();
  }

  set isEffect(isOn: boolean) {
    this.#isEffect = isOn;
    if (isOn) this.playAudioEffect();
    else this.pauseAudioEffect();
  }

  set isBackground(isOn: boolean) {
    this.#isBackground = isOn;
    if (isOn) this.resume();
    else this.pause();
  }

  /** Before the scene ends, or the program. */
  onDestroy(): void {
    try {
      this.#loopAsked = null;
      const sources = [this.#effect, this.#music, this.#loop, this.#voice];
      if (this.isLoad) for (const source of sources) source.stop();
      this.#node?.destroy();
    } catch (error) {
      CCError('audioManage onDestroy error:', error);
    }
    this.#node = null;
  }

  #mayPlayEffects(): boolean {
    this.#isEffect = isOn(SOUND) ?? this.#isEffect;
    return this.#isEffect;
  }
}

/** Nothing when the player has never used the switch. */
function isOn(key: string): boolean | undefined {
  const stored = storage.get(key);
  return stored ? Number(stored) !== 0 : undefined;
}

async function loaded(sound: AudioClip | string): Promise<AudioClip | null> {
  if (sound instanceof AudioClip) return sound;
  const clip = await resources.load('audio', sound);
  if (!(clip instanceof Error)) return clip;
  CCError('sound:', clip);
  return null;
}

export const audioManage = new AudioManage();
