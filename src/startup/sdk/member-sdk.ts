import { changeTtMiniPay, showPaymentLink } from './bytedance-roads';
import { toWxClient } from './client-switch';
import { toService } from './customer-service';
import {
  addShortcut,
  checkShortcut,
  getGameClubData,
  toSubscribeMessage,
  toSurvey,
  verifyChatContent,
} from './features';
import { popupActivity } from './gift-popup';
import { tqLogin } from './login';
import { changeWxMiniPay } from './payment-roads';
import { getActInfo, getClickData, getRoleRecord } from './reports';
import { shareWxMessage } from './share';
import { tqInit } from './start';

/** The member layer: what the maker's back end offers the WeChat and ByteDance mini games. */
export const memberSdk = {
  tqInit,
  tqLogin,
  getRoleRecord,
  getClickData,
  getActInfo,
  changeWxMiniPay,
  changeTtMiniPay,
  showPaymentLink,
  popupActivity,
  shareWxMessage,
  toService,
  toSubscribeMessage,
  addShortcut,
  checkShortcut,
  getGameClubData,
  toSurvey,
  verifyChatContent,
  toWxClient,
};
