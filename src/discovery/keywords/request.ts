import {
  GetGlobalSearchResults,
  type GlobalSearchRequest,
  type ProfessionalRow,
} from '../../api/discovery.ts';
import type { ReplyOf } from '../../api/method.ts';
import type { Markup } from '../../core/markup.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { m_nApkVersion } from '../../core/state.ts';
import { EncryptString } from '../../core/text.ts';
import { resultRows } from '../results.ts';
import { searchArea } from '../searchArea/area.ts';

type StartingPoint = Pick<GlobalSearchRequest, 'Latitude' | 'Longitude'>;

/** Any search whose results a search screen shows. */
export interface Search {
  /** The sub-page name in the visit report. */
  visit: string;
  ask(from: StartingPoint, signal: AbortSignal): Promise<ReplyOf<typeof GetGlobalSearchResults> | null>;
  draw(rows: ProfessionalRow[]): Markup;
  /** The message for an empty result. */
  nobody: string;
}

/** An id of 0 means none. */
interface Keyword {
  text: string;
  keywordId: number;
  /** -1 for free text. */
  professionId: number;
}

/** The fields of every search for a text, within the area that is chosen by now. */
export function searchFields(text: string, UserType: number) {
  const coded = EncryptString(text);
  return { ...searchArea(), Specialization: coded, ProvName: coded, UserType, LatLongFlag: 1 } as const;
}

export function keywordSearchOf({ text, keywordId, professionId }: Keyword): Search {
  const keyword = { ExtendedSrch: 0, GlobalProTypeID: keywordId, IsNewApk: m_nApkVersion } as const;
  return {
    visit: 'ProfOrNameSrch',
    ask: (from, signal) =>
      callServer(
        GetGlobalSearchResults,
        { ...searchFields(text, professionId), ...keyword, ...from },
        { signal },
      ),
    draw: resultRows,
    nobody: m_arrNLMsgs.NoRslts,
  };
}
