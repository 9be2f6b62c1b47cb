/** "Kovira Wall": the list of posts, and one post in full. */
import '../../screens/MBlogInfo.css';
import { DeleteUserBlogInfo, GetUserBlogInfoNew, type WallPostRow } from '../../api/wall.ts';
import { loadedRows, textInsteadOf } from '../../core/lists.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { m_arrPrfsnlBlogMsgs } from '../../core/messages/workspace.ts';
import { callServer } from '../../core/server.ts';
import { trimmed, withLineFeeds } from '../../core/text.ts';
import { isProfessional } from '../../core/user.ts';
import { numberOf } from '../../core/values.ts';
import { isPicture, PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import { picture } from '../../discovery/cells.ts';
import { peopleList } from '../../discovery/rows.ts';
import markup from '../../screens/MBlogInfo.htm?raw';
import postMarkup from '../../screens/MSingleBlog.htm?raw';
import { goBack } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { rowAction } from '../../shell/rowAction.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { deleteRow } from '../lists.ts';

interface PostTaps {
  ShowSingleBlogInfo(id: number): unknown;
  DeleteProfBlogInformation(id: number): unknown;
}
const tap = tapFor<PostTaps>();

const ALL_POSTS = 0;

export const wall: Screen = { markup, open };

function open(view: View): Behaviour {
  const panes = new Panes(view, ['list', 'post']);
  view.find('#divBlogBtn').hidden = !isProfessional();

  async function showList(): Promise<void> {
    const { posts, noneText } = await GetBlogInfoDetails(ALL_POSTS, view.signal);
    const message = view.find('#lblPrfsnlBlogsRcrdCnt');
    message.textContent = noneText;
    message.hidden = posts.length > 0;
    show(view.find('#divPrfsnlBlogResults'), peopleList(posts.map(postRow)));
  }

  function ShowSingleBlogInfo(id: number): void {
    if (id === ALL_POSTS) return;
    panes.load('post', postMarkup, (pane) => ({ start: () => showPost(id, pane, panes.signal) }));
  }

  async function DeleteProfBlogInformation(id: number): Promise<void> {
    const isDeleted = await deleteRow(DeleteUserBlogInfo, id, {
      question: m_arrPrfsnlBlogMsgs.msgPostDeleteConfirm,
      deleted: m_arrPrfsnlBlogMsgs.MsgSuccDeleteBlogInfo,
      refused: m_arrPrfsnlBlogMsgs.MsgFailDeleteBlogInfo,
    });
    if (isDeleted) await showList();
  }

  return {
    start: showList,
    taps: { ShowSingleBlogInfo, DeleteProfBlogInformation } satisfies PostTaps,
    back: () => (panes.current === 'post' ? panes.returnTo('list') : goBack()),
    signal: () => panes.signal,
  };
}

/** `noneText` says why, should there be no posts. */
async function GetBlogInfoDetails(nId: number, signal: AbortSignal) {
  const posts = loadedRows(await callServer(GetUserBlogInfoNew, { nId, nType: 0 }, { signal }));
  return { posts: posts ?? [], noneText: textInsteadOf(posts, m_arrPrfsnlBlogMsgs.NoRslts) };
}

async function showPost(id: number, pane: View, signal: AbortSignal): Promise<void> {
  pane.find('h1').focus({ preventScroll: true });
  const { posts, noneText } = await GetBlogInfoDetails(id, signal);
  if (signal.aborted) return;
  show(pane.find('.content'), posts[0] ? wholePost(posts[0]) : html`<p class="empty">${noneText}</p>`);
}

function postRow({ ID, DN, U, UN, IU, IC, N, UD }: WallPostRow): Markup {
  return html`<li>
    ${picture({ UI: U, PN: UN, IU, IC })}
    <button class="name" ${tap('ShowSingleBlogInfo', numberOf(ID))}>${trimmed(DN) || trimmed(UN)}</button>
    <p class="multiline">${withLineFeeds(N).trim()}</p>
    <div class="card-foot">
      <p>${trimmed(UD)}</p>
      ${rowAction('trash', 'Delete', tap('DeleteProfBlogInformation', numberOf(ID)))}
    </div>
  </li>`;
}

function wholePost({ DN, U, UN, IM, N, UD }: WallPostRow): Markup {
  return html`<article class="card">
    <h2 id="divTitle"><button class="row" ${tap('GetFullProfessionalDetails', numberOf(U))}>${trimmed(DN) || trimmed(UN)}<i class="icon" data-icon="next"></i></button></h2>
    <p class="byline soft"><span id="divUserName">${trimmed(UN)}</span><span id="divdate">${trimmed(UD)}</span></p>
    <p id="divNotes" class="multiline">${withLineFeeds(N).trim()}</p>
    ${isPicture(IM) && html`<img id="divBlogImg" src="${PrepareDefaultImage(IM)}" alt="The post’s picture">`}
  </article>`;
}
