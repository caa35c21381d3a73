import { application } from '#engine/application';

/** A whole number between two others, both included, each as likely as any other. */
export const between = (least: number, most: number): number =>
  least + Math.floor(application.random() * (most - least + 1));

/** Whether a chance in units of 100,000 comes true. */
export const isLucky = (chance: number): boolean => between(0, 99_999) < chance;
