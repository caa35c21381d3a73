/**
 * Everything that features know as `Utils`. Modules of this folder import from the single files, so that none of them
 * depends on itself.
 */
export * from './utils/amount-split';
export * from './utils/attr-record';
export * from './utils/call-timing';
export * from './utils/help-window';
export * from './utils/json-texts';
export * from './utils/lists';
export * from './utils/local-storage';
export * from './utils/look-ups';
export * from './utils/models';
export * from './utils/node-tools';
export * from './utils/number-texts';
export * from './utils/red-marker';
export * from './utils/rewards';
export * from './utils/server-time';
export * from './utils/sprites';
export * from './utils/time-texts';
export * from './utils/wx-user-info';
