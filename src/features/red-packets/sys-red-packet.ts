/*
 * Looks up red packet rows by id and holds the limit of shares. `findById` logs a missing id, 0
 * included, apart from an unknown one, and gives `undefined` for both, so callers bring their own
 * fallback.
 */
import { CCError } from '#startup/cc-log';
import type { Configuration } from '#state/tables/configuration';
import type { RedPacketRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysRed: SysRedPacket;
  }
}

export class SysRedPacket {
  readonly redData: readonly RedPacketRow[];
  /** The most shares that a packet can have. */
  readonly redpacketMAX: number;

  constructor({ redPacketRewardsRef, redPacketConfigRef }: Configuration) {
    this.redData = redPacketRewardsRef;
    this.redpacketMAX = redPacketConfigRef.redpacketMAX;
  }

  findById(id: number | undefined): RedPacketRow | undefined {
    const row = id ? this.redData.find(row => row.id === id) : undefined;
    if (!id) CCError('通过id获取红包数据-参数错误', id);
    else if (!row) CCError('通过id获取红包数据-找不到红包数据', id);
    return row;
  }
}
