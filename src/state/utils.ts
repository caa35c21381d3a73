/**
 * All of these files, for features and views. Modules of `state` import the single ones, so that none depends on itself. So do
 * the server and the formulas of tables, which need few of them.
 */
export * from './utils/amount-split';
export * from './utils/attr-record';
export * from './utils/boss-is-near';
export * from './utils/call-timing';
export * from './utils/chance';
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
