/**
 * Everything that features know as `Utils`. Modules of this folder import from the single files, so that none of them
 * depends on itself.
 */
export * from './amount-split';
export * from './attr-record';
export * from './call-timing';
export * from './help-window';
export * from './lists';
export * from './local-storage';
export * from './look-ups';
export * from './models';
export * from './node-tools';
export * from './number-texts';
export * from './red-marker';
export * from './rewards';
export * from './server-time';
export * from './sprites';
export * from './time-texts';
export * from './wx-user-info';
