import type { FunctionOpenId } from '../public-def/functions';
import type { Configuration } from '../tables/configuration';
import { SysFuncOpen } from '../tables/sys-func-open';

/** Whether the home screen shows the entrance of a function that is open, perhaps as a button of its first level. */
export function isEntranceShown(functionId: FunctionOpenId, isButton = false): boolean {
  const tables = {
    FunctionOpenRef: [{ refId: functionId }],
    mainOpen1Ref: isButton ? [{ function: functionId }] : [],
    mainOpen2Ref: [],
    mainOpen3Ref: [],
  };
  return new SysFuncOpen(tables as unknown as Configuration).isFuncOpenHomeEnter(functionId);
}
