import { readHostText } from '../../core/host/host';
import { readMobileVersion } from '../../core/host/mobile';
import { UNKNOWN_VERSION } from './versions';

export const getHostVersion = (): string => readHostText('__POS_VERSION') ?? UNKNOWN_VERSION;

/** The mobile shell knows the version of its package best. Never fails. */
export const getAppVersion = async (): Promise<string> => (await readMobileVersion()) ?? getHostVersion();
