import { application } from '#engine/application';
import type { Node } from '#engine/node';
import type { Label } from '#engine/ui/label';
import { host } from '#host/current';
import { type Recording, SAMPLE_RATE } from '#host/services';
import { audioManage } from '#state/audio-manage';
import { LONGEST_VOICE, voiceText } from '#state/chat-voice';
import { viewManage } from '#ui/views/view-manage';
import type { ChatView } from './screen/chat-view';
import { pack } from './voice-sound';

/** Seconds: whoever has only tapped wanted to say nothing. */
const SHORTEST = 0.5;

/** Records the player while he holds a button. He is heard once he lets it go, but not if he has left it before. */
export class HoldToTalk {
  /** Tells one touch from the next. */
  #held: object | null = null;
  #recording: Recording | null = null;
  #secondsLeft = 0;

  constructor(
    private readonly view: ChatView,
    button: Node,
    private readonly notice: Label,
  ) {
    button.on('touch-start', () => void this.#begin());
    button.on('touch-end', () => void this.#end());
    button.on('touch-cancel', () => this.cancel());
    application.on('hide', () => this.cancel(), view);
  }

  async #begin(): Promise<void> {
    if (this.#held || this.view.speech.mayNotSpeakYet()) return;
    this.view.voices.stop();
    const held = {};
    this.#held = held;
    const answer = await host.recorder!.start();
    if (this.#held !== held) {
      // He has let go before the microphone was there.
      if (answer.ok) void answer.value.stop();
      return;
    }
    if (!answer.ok) {
      this.#held = null;
      viewManage.showTips('无法使用麦克风');
      return;
    }
    this.#recording = answer.value;
    this.#secondsLeft = LONGEST_VOICE;
    this.#showTime();
    this.view.speakNotifications.active = true;
    this.view.schedule(this.#tick, 1);
    audioManage.pause();
  }

  #tick = (): void => {
    this.#secondsLeft--;
    this.#showTime();
    if (this.#secondsLeft === 0) void this.#end();
  };

  #showTime(): void {
    this.notice.text = `还可以说${this.#secondsLeft}秒`;
  }

  /** Nobody hears what he has said. */
  cancel(): void {
    void this.#stop()?.stop();
  }

  async #end(): Promise<void> {
    if (!this.#held) return;
    const { view } = this;
    const { curChannel, partnerId } = view;
    const answer = await this.#stop()?.stop();
    // Nobody but those for whom it was meant may hear it.
    if (!view.valid || curChannel !== view.curChannel || partnerId !== view.partnerId) return;
    if (answer && !answer.ok) viewManage.showTips('录音失败，请重试');
    else if (!answer || answer.value.length < SHORTEST * SAMPLE_RATE) viewManage.showTips('说话时间太短');
    else view.speech.sendVoice(voiceText(pack(answer.value)));
  }

  /** The recording that was under way. */
  #stop(): Recording | null {
    const recording = this.#recording;
    this.#held = null;
    this.#recording = null;
    if (!recording) return null;
    this.view.speakNotifications.active = false;
    this.view.unschedule(this.#tick);
    audioManage.resume();
    return recording;
  }
}
