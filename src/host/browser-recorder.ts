import { type Answer, refused } from './answer';
import { type Recorder, type Recording, SAMPLE_RATE } from './services';

/** Nothing where browsers keep the microphone to themselves, such as on pages without a certificate. */
export function browserRecorder(): Recorder | undefined {
  const devices = globalThis.navigator?.mediaDevices;
  if (!devices || !globalThis.MediaRecorder) return undefined;
  const open = () => devices.getUserMedia({ audio: true });
  return {
    async isOffered() {
      const known = await devices.enumerateDevices();
      return known.some(({ kind }) => kind === 'audioinput') && !(await isRefused());
    },
    allow: () => answered(async () => close(await open())),
    start: () => answered(async () => record(await open())),
  };
}

async function isRefused(): Promise<boolean> {
  try {
    return (await navigator.permissions.query({ name: 'microphone' })).state === 'denied';
  } catch {
    // Some browsers tell only when they are asked for the microphone itself.
    return false;
  }
}

function record(stream: MediaStream): Recording {
  const recorder = new MediaRecorder(stream);
  const parts: Blob[] = [];
  recorder.ondataavailable = ({ data }) => parts.push(data);
  const ended = new Promise(resolve => {
    recorder.onstop = resolve;
  });
  recorder.start();
  return {
    stop: () =>
      answered(async () => {
        recorder.stop();
        close(stream);
        await ended;
        return samplesOf(new Blob(parts));
      }),
  };
}

/** Until then the browser shows that the page listens. */
function close(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

/** Each browser records in another format, but reads its own. */
async function samplesOf(file: Blob): Promise<Int16Array> {
  const sound = await new OfflineAudioContext(1, 1, SAMPLE_RATE).decodeAudioData(await file.arrayBuffer());
  return Int16Array.from(sound.getChannelData(0), value => 32767 * Math.max(-1, Math.min(1, value)));
}

async function answered<T>(run: () => Promise<T>): Promise<Answer<T>> {
  try {
    return { ok: true, value: await run() };
  } catch (error) {
    return refused(error);
  }
}
