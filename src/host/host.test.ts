import { strToU8, zipSync } from 'fflate';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { byteDanceStandIn } from '#tests/hosts/bytedance';
import type { ClientSocket } from '#tests/hosts/mini-game';
import { weChatStandIn } from '#tests/hosts/wechat';
import { type Answer, refused } from './answer';
import { browserHost } from './browser';
import { byteDanceHost } from './bytedance';
import { channelHost } from './channel-host';
import { useHost } from './current';
import type { Host, SocketEvents } from './host';
import { ProgramFiles } from './program-files';
import { weChatHost } from './wechat';

// Fake time or a stubbed global left behind would change the tests that follow.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** As browsers have it, with room for so many characters. */
function pageStorage(room = 1000) {
  const entries = new Map<string, string>();
  return {
    // Browsers give null for a missing key, and `browserHost` compares with exactly that; the map
    // alone would give undefined.
    getItem: (key: string) => entries.get(key) ?? null,
    setItem(key: string, value: string) {
      // Throws before anything is stored. With a room of 0 every value of the test below is too
      // long, so each write fails.
      if (value.length > room) throw new DOMException('full', 'QuotaExceededError');
      entries.set(key, value);
    },
    removeItem: (key: string) => void entries.delete(key),
    clear: () => entries.clear(),
  };
}

describe('storage', () => {
  const full = weChatStandIn();
  // From the first write on this host refuses, yet the values have to come back.
  full.manners.set('setStorageSync', 'refuse');

  test.each<{ place: string; storage?: object; make(): Host }>([
    { place: 'a browser', storage: pageStorage(), make: browserHost },
    { place: 'a full browser', storage: pageStorage(0), make: browserHost },
    { place: 'a browser that allows none', make: browserHost },
    { place: 'a mini game', make: () => weChatHost(weChatStandIn().api) },
    { place: 'a full mini game', make: () => weChatHost(full.api) },
  ])('values come back as they went in, in $place', ({ storage, make }) => {
    // Rows without a storage set the global to undefined, so any use of it throws.
    vi.stubGlobal('localStorage', storage);
    const { storage: store } = make();
    // The text 12 and the number 12 must stay apart, and `json:1` looks like a value that the
    // browser host has marked itself.
    for (const value of ['text', '12', 'json:1', 12, true, ['a'], { a: { b: null } }]) {
      store.write('key', value);
      expect(store.read('key')).toEqual(value);
    }
    store.remove('key');
    expect(store.read('key')).toBeUndefined();
    // Stored once more, so that `clear` has something to remove.
    store.write('key', 'text');
    store.clear();
    expect(store.read('key')).toBeUndefined();
  });

  test('browsers keep texts as they stand', () => {
    const storage = pageStorage();
    vi.stubGlobal('localStorage', storage);
    browserHost().storage.write('set_music', '1');
    // Looks past the host into the storage: reading back through `store.read` would not show
    // whether the text had been wrapped.
    expect(storage.getItem('set_music')).toBe('1');
  });
});

describe('requests', () => {
  test('any reply is an answer; silence ends with the time', async () => {
    vi.useFakeTimers();
    const standIn = weChatStandIn({ request: ({ body }) => `got ${body}` });
    const { network } = weChatHost(standIn.api);
    const send = () =>
      network.request({ method: 'POST', url: 'https://a.example/b', body: 'x', timeout: 5000 });
    expect(await send()).toEqual({ ok: true, value: { status: 200, body: 'got x' } });

    // From here on requests to this path get no answer at all.
    standIn.manners.set('/b', 'silent');
    const late = send();
    // One millisecond short of the limit the answer must still be open. Advancing by 0 then lets a
    // promise that had settled call `settled`.
    await vi.advanceTimersByTimeAsync(4999);
    const settled = vi.fn();
    void late.then(settled);
    await vi.advanceTimersByTimeAsync(0);
    expect(settled).not.toHaveBeenCalled();
    // At 5000 the clock is exactly on time, less than the grace period late, so `within` gives up
    // at once.
    await vi.advanceTimersByTimeAsync(1);
    expect(await late).toMatchObject({ ok: false, error: { timedOut: true } });
  });

  test('an answer that came while the device slept counts', async () => {
    vi.useFakeTimers();
    // The answer takes 5500 ms and so misses the limit of 5000.
    const { network } = weChatHost(
      weChatStandIn({ request: () => new Promise(answer => setTimeout(answer, 5500, 'late')) }).api,
    );
    const reply = network.request({ method: 'GET', url: 'https://a.example/b', timeout: 5000 });
    // Moves the clock without firing timers, as sleep does. When the timer fires at 5000, the
    // clock is 60 seconds past due, so `within` waits until 6000 and the answer at 5500 still
    // counts.
    vi.setSystemTime(Date.now() + 60_000);
    await vi.advanceTimersByTimeAsync(6000);
    expect(await reply).toMatchObject({ ok: true });
  });

  test('a browser tells a lost connection from a late answer', async () => {
    vi.useFakeTimers();
    // The first call fails at once, the second never settles.
    const fetch = vi
      .fn()
      .mockRejectedValueOnce(new TypeError('offline'))
      .mockReturnValueOnce(new Promise(() => {}));
    vi.stubGlobal('fetch', fetch);
    const send = () => browserHost().network.request({ method: 'GET', url: '/a', timeout: 5000 });
    // The whole error is compared: a lost connection must not carry `timedOut`.
    expect(await send()).toEqual({ ok: false, error: { errMsg: 'offline' } });
    const late = send();
    await vi.advanceTimersByTimeAsync(5000);
    expect(await late).toMatchObject({ ok: false, error: { timedOut: true } });
  });
});

describe('sockets', () => {
  // Connects through a WeChat host and collects what each side hears. `client` is the far end, by
  // which a test opens, sends and closes. Options come last and replace the default `connect`; a
  // test that does so must catch the far end itself, as `client` is then undefined.
  function connect(options: Parameters<typeof weChatStandIn>[0] = {}) {
    const heard: unknown[] = [];
    const events: SocketEvents = {
      open: () => heard.push('open'),
      message: data => heard.push([...data]),
      error: () => heard.push('error'),
      close: () => heard.push('close'),
    };
    let client: ClientSocket | undefined;
    const received: number[][] = [];
    const standIn = weChatStandIn({
      connect(_url, socket) {
        client = socket;
        // The far end confirms a close, as a real connection would.
        return { receive: data => received.push([...data]), close: () => socket.closed() };
      },
      ...options,
    });
    const socket = weChatHost(standIn.api).network.connect('wss://a.example', events);
    return { socket, heard, received, client: client! };
  }

  test('open, messages and one close', () => {
    const { socket, heard, received, client } = connect();
    expect(socket.state).toBe('connecting');
    client.opened();
    client.send(new Uint8Array([1, 2]));
    // A view that starts one byte into its buffer: the leading 0 must not be sent along.
    socket.send(new Uint8Array([0, 3, 4]).subarray(1));
    client.closed();
    // Neither a second close nor a message after the first may reach the listeners.
    client.closed();
    client.send(new Uint8Array([5]));
    expect(heard).toEqual(['open', [1, 2], 'close']);
    expect(received).toEqual([[3, 4]]);
    expect(socket.state).toBe('closed');
  });

  test('our own close is the end of all events', () => {
    const { socket, heard, client } = connect();
    client.opened();
    socket.close();
    // The host reports the end once more, and the listeners still hear no close, since they asked
    // for it.
    client.closed();
    expect(heard).toEqual(['open']);
  });

  test('a connection given up too early for the host to end it is ended once it stands', () => {
    const close = vi.fn();
    let client: ClientSocket | undefined;
    const { socket, heard } = connect({
      connect(_url, made) {
        client = made;
        return { receive: () => {}, close };
      },
    });
    socket.close();
    // Forgets any attempt made while the connection did not stand yet, so the count below covers
    // only the close that follows the opening.
    close.mockClear();
    client!.opened();
    expect(close).toHaveBeenCalledOnce();
    // Not even the opening is told, because the game has already let go.
    expect(heard).toEqual([]);
  });

  test('a connection that cannot be made is an error and a close', async () => {
    // An explicit undefined overrides the default `connect`. The failure arrives later, hence the
    // wait.
    const { heard } = connect({ connect: undefined });
    await vi.waitFor(() => expect(heard).toEqual(['error', 'close']));
  });
});

describe.each([
  {
    name: 'WeChat',
    start: (without?: string[]) => standInHost(weChatStandIn, ({ api }) => weChatHost(api), without),
  },
  {
    name: 'ByteDance',
    start: (without?: string[]) => standInHost(byteDanceStandIn, ({ api }) => byteDanceHost(api), without),
  },
])('$name', ({ start }) => {
  test.each([
    { version: 'today’s version', without: [] },
    { version: 'an old version', without: ['readZipEntry'] },
  ])('files: on $version an archive is downloaded, kept and read', async ({ without }) => {
    const { host } = start(without);
    const files = host.files!;
    const folder = `${files.userFolder}/vesk_data`;
    // The body of a download is the path of a temporary file, which is then copied to a lasting
    // place.
    const download = await files.download('https://a.example/data.zip');
    const temporary = download.ok ? download.value.body : '';
    await files.makeFolder(folder);
    await files.copy(temporary, `${folder}/data.zip`);
    expect(await files.exists(`${folder}/data.zip`)).toBe(true);
    // The name outside ASCII shows that the bytes are decoded as UTF-8.
    expect(await files.readZipEntry(`${folder}/data.zip`, 'data.json')).toEqual({
      ok: true,
      value: '{"名":1}',
    });
    // A missing entry is a refusal, not an exception.
    expect(await files.readZipEntry(`${folder}/data.zip`, 'other.json')).toMatchObject({ ok: false });
    await files.removeFolder(folder);
    expect(await files.exists(`${folder}/data.zip`)).toBe(false);
  });

  test('what the host reports reaches those who still listen', () => {
    const { host, standIn } = start();
    const heard: unknown[] = [];
    const stop = host.life.onShow(({ scene }) => heard.push(['show', scene]));
    host.life.onHide(() => heard.push('hide'));
    host.life.onMemoryWarning(() => heard.push('memory'));
    host.network.onChange(connected => heard.push(connected));
    host.life.onUpdateReady(apply => apply());
    standIn.show({ scene: 1 });
    // Ends only this listener: scene 2 is missing from the list, while the others go on hearing.
    stop();
    standIn.show({ scene: 2 });
    standIn.hide();
    standIn.reportLowMemory();
    standIn.reportNetwork(false);
    standIn.reportUpdate();
    expect(heard).toEqual([['show', 1], 'hide', 'memory', false]);
    expect(standIn.manners.optionsOf('applyUpdate')).toHaveLength(1);
  });

  test('the player is recorded, more than once, unless the host refuses', async () => {
    const { host, standIn } = start();
    const recorder = host.recorder!;
    // Gives the samples, or false if either starting or stopping was refused.
    const record = async () => {
      const started = await recorder.start();
      const heard = started.ok ? await started.value.stop() : started;
      return heard.ok && [...heard.value];
    };
    // The members are awaited in turn, so the second recording starts after the first has ended.
    expect([await recorder.isOffered(), await record(), await record()]).toEqual([
      true,
      [1, 2, 3],
      [1, 2, 3],
    ]);
    // Stopping comes first on purpose: manners last, and once starting is refused, stopping would
    // not be reached.
    for (const call of ['stopRecording', 'startRecording']) {
      standIn.manners.set(call, 'refuse');
      expect(await record()).toBe(false);
    }
    standIn.manners.set('authorize', 'refuse');
    expect(await recorder.allow()).toMatchObject({ ok: false });
    expect(start(['getRecorderManager']).host.recorder).toBeUndefined();
  });

  test('a dialog is confirmed once, or not at all', async () => {
    const { host, standIn } = start();
    const confirmed = [];
    // A host that answers twice still confirms once, and a refusal counts as no.
    for (const manner of ['answer', 'twice', 'refuse'] as const) {
      standIn.manners.set('showModal', manner);
      confirmed.push(await host.dialogs!.ask({ content: '?' }));
    }
    expect(confirmed).toEqual([true, true, false]);
  });
});

function standInHost<StandIn extends ReturnType<typeof weChatStandIn> | ReturnType<typeof byteDanceStandIn>>(
  make: (options: Parameters<typeof weChatStandIn>[0]) => StandIn,
  adapt: (standIn: StandIn) => Host,
  without?: string[],
) {
  // Every request is answered with an archive that holds `data.json`, the entry the files test
  // reads.
  const standIn = make({ request: () => zipSync({ 'data.json': strToU8('{"名":1}') }), without });
  return { standIn, host: adapt(standIn) };
}

// The developer tools name themselves as the platform, so there the system decides. What fits none
// of the known names is `other`, not `pc`.
test.each([
  { platform: 'android', system: 'Android 14', os: 'android' },
  { platform: 'ios', system: 'iOS 17.1', os: 'ios' },
  { platform: 'devtools', system: 'iOS 10.0.1', os: 'ios' },
  { platform: 'windows', system: 'Windows 11 x64', os: 'pc' },
  { platform: 'mac', system: 'macOS 14', os: 'pc' },
  { platform: 'ohos', system: 'OpenHarmony 5', os: 'other' },
])('$platform with $system is $os', ({ os, ...system }) => {
  expect(weChatHost(weChatStandIn({ system }).api).device.os()).toBe(os);
});

// One host for each dialect; `form` gives the arguments that its storage call must receive.
test.each([
  { name: 'qg', form: (key: string, value: unknown) => [{ key, value }], headers: 'header' },
  { name: 'my', form: (key: string, data: unknown) => [{ key, data }], headers: 'headers' },
  { name: 'ks', form: (key: string, value: unknown) => [key, value], headers: 'header' },
])('the channel layer speaks to $name', async ({ name, form, headers }) => {
  // `channelHost` looks for other global objects only while the current host is a browser.
  useHost(browserHost());
  const setStorageSync = vi.fn();
  // Answers with data already parsed, so the channel layer has to make text of it again.
  const request = vi.fn(({ success }) => success({ statusCode: 200, data: { ret: 1 } }));
  vi.stubGlobal(name, { setStorageSync, request });
  const channel = channelHost();
  channel.storage.write('key', 'value');
  expect(setStorageSync).toHaveBeenCalledExactlyOnceWith(...form('key', 'value'));
  const reply = await channel.request({ method: 'POST', url: '/a', headers: { a: 'b' }, body: '{}' });
  expect(reply).toEqual({ ok: true, value: { status: 200, body: '{"ret":1}' } });
  expect(request.mock.calls[0]![0]).toMatchObject({ [headers]: { a: 'b' } });
});

test('what nobody caught is told, whether it was thrown or came from a promise', () => {
  // A bare event target will do, since the browser host only adds listeners to the window. It must
  // be in place before they are added.
  const page = new EventTarget();
  vi.stubGlobal('window', page);
  const programs = new Map<string, (event: unknown) => void>();
  const { api } = weChatStandIn();
  // Keeps the handlers that the host registers, so that the test can call them as the mini game
  // would.
  api.onError = handler => void programs.set('error', handler);
  api.onUnhandledRejection = handler => void programs.set('promise', handler as (event: unknown) => void);
  const heard: unknown[] = [];
  for (const host of [browserHost(), weChatHost(api)]) host.life.onError(error => heard.push(error));
  // Plain events given just the fields that the browser host reads.
  page.dispatchEvent(Object.assign(new Event('error'), { error: 1 }));
  page.dispatchEvent(Object.assign(new Event('unhandledrejection'), { reason: 2 }));
  programs.get('error')!(3);
  programs.get('promise')!({ reason: 4 });
  // Rejections arrive as their bare reason, 2 and 4, not as the event around it.
  expect(heard).toEqual([1, 2, 3, 4]);
});

test('a part that does not come is asked for three times, and anew when it is wanted again', async () => {
  vi.useFakeTimers();
  let tries = 0;
  // Refuses the first three calls and answers from the fourth on.
  const loadPart = async () => (++tries > 3 ? { ok: true, value: {} } : refused('offline')) as Answer;
  const files = new ProgramFiles({ loadPart, read: async () => refused('') }, async () => false);
  const fetched = files.fetch('tower_defence');
  // Set up before time moves on: a rejection that nobody awaits yet would be reported as
  // unhandled.
  const failure = expect(fetched).rejects.toThrow('offline');
  await vi.runAllTimersAsync();
  await failure;
  await files.fetch('tower_defence');
  // Three attempts for the first fetch and one for the second, so the failure was not kept as the
  // lasting result.
  expect(tries).toBe(4);
});
