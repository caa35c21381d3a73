import { storage } from '#engine/storage';
import { CCError, CCLog } from '../cc-log';
import { HttpCode } from '../web-server/enums';
import type { WebReply } from '../web-server/http-util';
import { cvSdk } from './cv-sdk';

/** A value that the platform keeps for the player. What derives from it names its key and the value. */
export class Keep {
  constructor() {
    this.read();
  }

  getKey(): string {
    return '';
  }

  getValue(): unknown {
    return null;
  }

  setValue(_value: unknown): void {}

  init(): void {}

  read(): boolean {
    this.init();
    return false;
  }

  save(): void {
    cvSdk.saveGameData(this.getKey(), JSON.stringify(this.getValue()), report);
  }

  delete(): void {
    storage.remove(this.getKey());
    cvSdk.saveGameData(this.getKey(), 'null', report);
  }
}

function report(reply: WebReply): void {
  if (reply.code === HttpCode.OK) CCLog('存档成功:', reply);
  else CCError(`存档失败:${reply.data ? '此时需要同步服务器上的数据到本地' : ''}`, reply);
}
