import { bundleOf, loadRemoteJson } from '#engine/bundles';
import { host } from '#host/current';
import { CCError, CCLog, CCWarn } from '#startup/cc-log';
import { settings } from '../../settings';
import { ports } from '../ports';
import type { Configuration } from './configuration';
import { parseTables } from './parse-tables';

const FOLDER = 'vesk_data';

/** Names come from outside and end up in paths. */
const FILE_NAME = /^(?!.*\.\.)[^/\\]+$/;

/**
 * Fetches the configuration: on the mini-game hosts an archive that is kept on the device until the version file names
 * another, in the browser the bundle "data".
 */
export abstract class ConfigurationLoader {
  /** The game's folder on the resource server; ends in a slash. */
  url = settings.resourceUrl;
  /** A download that has not yet been kept. */
  #fresh: { name: string; file: string } | null = null;

  abstract init(configuration: Configuration): void;

  async load(): Promise<boolean> {
    const configuration = host.files ? await this.loadData(ports.gameVersion) : await loadDataBundle();
    if (configuration instanceof Error) {
      CCError('载入数据失败:', configuration.message);
      return false;
    }
    try {
      this.init(configuration);
    } catch (error) {
      CCError('载入数据失败:', error);
      return false;
    }
    // Only now is it known to be good.
    void this.#keep();
    return true;
  }

  async loadData(version: string): Promise<Configuration | Error> {
    this.#fresh = null;
    const name = await this.loadConf(version);
    if (!name) return new Error('载入配置失败!!');
    CCLog('加载 dataName:', name);
    if (await this.access(name)) {
      const kept = await this.loadZip(this.getDataPath(name)!);
      if (!(kept instanceof Error)) return kept;
    }
    const file = await this.downloadZip(name);
    return file ? this.loadZip(file) : new Error('下载压缩包失败');
  }

  /** Name of the archive that goes with a version of the client. */
  async loadConf(version: string): Promise<string | undefined> {
    const asset = await loadRemoteJson(`${this.url}conf/${version}.json`);
    if (asset instanceof Error) {
      CCError('读取配置文件 :', asset);
      return undefined;
    }
    const name = (asset.data as { data?: unknown } | null)?.data;
    return typeof name === 'string' && FILE_NAME.test(name) ? name : undefined;
  }

  async access(name: string): Promise<boolean> {
    const path = this.getDataPath(name);
    const exists = path !== undefined && ((await host.files?.exists(path)) ?? false);
    CCLog('access:', name, exists);
    return exists;
  }

  async loadZip(path: string): Promise<Configuration | Error> {
    const answer = await host.files?.readZipEntry(path, 'data.json');
    if (!answer?.ok) {
      CCError('读取本地zip文件失败:', answer?.error.errMsg);
      return new Error('读取本地zip文件失败');
    }
    try {
      const configuration = await parseTables(answer.value);
      CCLog('读取表格数据 : ', configuration.attrRef);
      return configuration;
    } catch (error) {
      CCError('读取本地zip文件失败:', error);
      return new Error('读取本地zip文件失败');
    }
  }

  /** Gives the path of a temporary file. */
  async downloadZip(name: string): Promise<string | undefined> {
    const address = `${this.url}data/${name}`;
    CCLog('下载zip:', address);
    const answer = await host.files?.download(address);
    if (!answer?.ok) {
      CCError('downloadZip失败:', answer?.error);
      return undefined;
    }
    if (answer.value.status !== 200) return undefined;
    this.#fresh = { name, file: answer.value.body };
    return answer.value.body;
  }

  getUserDataPath(): string | undefined {
    return host.files?.userFolder;
  }

  getDataPath(name: string): string | undefined {
    const folder = this.getUserDataPath();
    return folder === undefined ? undefined : `${folder}/${FOLDER}/${name}`;
  }

  /** One archive is kept, the last. Without it, the next start downloads again. */
  async #keep(): Promise<void> {
    const { files } = host;
    if (!this.#fresh || !files) return;
    const { name, file } = this.#fresh;
    this.#fresh = null;
    const folder = `${files.userFolder}/${FOLDER}`;
    await files.removeFolder(folder);
    await files.makeFolder(folder);
    const copied = await files.copy(file, `${folder}/${name}`);
    if (copied.ok) CCLog('缓存成功:', name);
    else CCWarn('缓存失败:', copied.error);
  }
}

async function loadDataBundle(): Promise<Configuration | Error> {
  const bundle = bundleOf('data');
  const asset = await bundle.load('json', 'data');
  if (asset instanceof Error) return asset;
  CCLog('loadBundle data success.');
  bundle.releaseAll();
  return asset.data as Configuration;
}
