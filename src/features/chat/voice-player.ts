import type { ChatRecord } from '#messages/records/chat';
import { audioManage } from '#state/audio-manage';
import { voiceOf } from '#state/chat-voice';
import { viewManage } from '#ui/views/view-manage';
import { clipOf } from './voice-sound';

/** Plays voice messages, one at a time and without music. */
export class VoicePlayer {
  #playingRecord: ChatRecord | null = null;

  isPlaying(record: ChatRecord | null): boolean {
    return record !== null && record === this.#playingRecord;
  }

  /** A second tap ends it. */
  tap(record: ChatRecord): void {
    const wasPlaying = this.isPlaying(record);
    this.stop();
    if (wasPlaying) return;
    const voice = voiceOf(record.voice);
    if (!voice?.sound) {
      viewManage.showTips(voice ? '语音已过期' : '这条语音无法播放');
      return;
    }
    audioManage.pause();
    audioManage.playVoice(clipOf(voice.sound));
    this.#playingRecord = record;
  }

  stop(): void {
    if (!this.#playingRecord) return;
    this.#playingRecord = null;
    audioManage.stopVoice();
    audioManage.resume();
  }

  /** Each frame: it may have come to its end. */
  step(): void {
    if (!audioManage.isVoicePlaying) this.stop();
  }
}
