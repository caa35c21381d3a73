/*
 * Turns a grade, counted from 1, into its name and icon.
 */
import type { ReplyOf } from '#messages/routes';
import { GradeLevel } from '../kinds';

export type Season = ReplyOf<'cross.crossGuildWarHandler.onGetGuildWarResultRecord'>;

const icons = [
  'emoji/3rd-place-medal',
  'emoji/2nd-place-medal',
  'emoji/1st-place-medal',
  'emoji/crown',
] as const;

export const gradeName = (grade = 1): string => GradeLevel[grade - 1] ?? '';

/**
 * Grade 4 picks the crown, while 0 or 5 falls back to the first icon.
 */
export const gradeIcon = (grade = 1): string => icons[grade - 1] ?? icons[0];
