/**
 * The web view's two text stores: the persistent one, and the one that lasts for a run of the app.
 * Browsers may refuse both, and a full one refuses writing; the app goes on without.
 */

export type StoredKey =
  | 'DirectProfCount'
  | 'DROTHERPORT'
  | 'DRPORT'
  | 'DRIsRoot'
  | 'DRServerIP'
  | 'DrVirtualDir'
  | 'Email'
  | 'EPImagePath'
  | 'EPMapLctnInfo'
  | 'KoviraFandFCount'
  | 'KoviraFriendsCount'
  | 'KoviraTotalUsersCount'
  | 'LMWXMSMSInfoDS'
  | 'LSF'
  | 'LUM'
  | 'MapCFPLctnInfo'
  | 'MapLctnInfo'
  | 'nIsFlotDivClosed'
  | 'nIsProfession'
  | 'NLForProfDate'
  | 'NLForTovisDate'
  | 'objServerInfo'
  | 'PRBClientDate'
  | 'PRClientDate'
  | 'ProfDtlsPageDate'
  | 'PTYPE'
  | 'QAEMapLctnInfo'
  | 'REGMOB'
  | 'SlctdLctnInfo'
  | 'strPDirctCSCount'
  | 'TotalUserInfo'
  | 'TovisConnectCount'
  | 'UName'
  | 'WXDeletionConfirmed'
  | 'WXDeviceRegID'
  | 'WxLoginTrkId'
  | 'WXLSyncCntcts'
  | 'WXLSyncDate'
  | 'WXLSyncedCntctsDS'
  | 'WxNtfctnCount'
  | 'WxOnLineMode'
  | 'WXPushToken'
  | 'WXSIGNOUT'
  | 'WXUID';

export type RunKey = 'DRSSNEXPRD' | 'WXUID' | 'DRServerIP' | 'DROTHERPORT' | 'DRIsRoot' | 'DrVirtualDir';

export const stored = textStore<StoredKey>(() => localStorage);
export const storedForRun = textStore<RunKey>(() => sessionStorage);

function textStore<Key extends string>(storage: () => Storage) {
  return {
    read(key: Key): string | null {
      try {
        return storage().getItem(key);
      } catch {
        return null;
      }
    },
    write(key: Key, text: string): void {
      try {
        storage().setItem(key, text);
      } catch {
        // Storage is full or blocked; the app continues with its state in memory.
      }
    },
  };
}

/** A stored object; undefined when nothing readable is stored. */
export function readStored<T>(key: StoredKey): T | undefined {
  return parseJson<T>(stored.read(key) ?? undefined);
}

export function parseJson<T>(text: string | undefined): T | undefined {
  if (!text) return undefined;
  try {
    return JSON.parse(text) ?? undefined;
  } catch {
    return undefined;
  }
}
