/** "Kovira Wall": the list of posts, and one post in full. */
import '../../screens/MBlogInfo.css';
import { DeleteUserBlogInfo, GetUserBlogInfoNew, type WallPostRow } from '../../api/wall.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrPrfsnlBlogMsgs } from '../../core/messages/workspace.ts';
import { callServer } from '../../core/server.ts';
import { isProfessional } from '../../core/user.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import { picture } from '../../discovery/cells.ts';
import { peopleList } from '../../discovery/rows.ts';
import markup from '../../screens/MBlogInfo.htm?raw';
import postMarkup from '../../screens/MSingleBlog.htm?raw';
import { goBack } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { rowAction } from '../../shell/rowAction.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { deleteRow } from '../lists.ts';

interface PostTaps {
  ShowSingleBlogInfo(id: number): unknown;
  DeleteProfBlogInformation(id: number): unknown;
}
const tap = tapFor<PostTaps>();

const ALL_POSTS = 0;

const DELETION_TEXTS = {
  question: m_arrPrfsnlBlogMsgs.msgPostDeleteConfirm,
  deleted: m_arrPrfsnlBlogMsgs.MsgSuccDeleteBlogInfo,
  refused: m_arrPrfsnlBlogMsgs.MsgFailDeleteBlogInfo,
};

export const wall: Screen = { markup, open };

function open(view: View): Behaviour {
  const panes = new Panes(view, ['list', 'post']);
  view.find('#divBlogBtn').hidden = !isProfessional();

  const posts = new ServerContent(view.find('#divPrfsnlBlogResults'), view, {
    load: (signal) => fetchPosts(ALL_POSTS, signal),
    draw: (rows) => peopleList(rows.map(postRow)),
    empty: m_arrPrfsnlBlogMsgs.NoRslts,
  });

  function ShowSingleBlogInfo(id: number): void {
    if (id === ALL_POSTS) return;
    panes.cover('post', postMarkup, (pane) => {
      pane.find('h1').focus({ preventScroll: true });
      const post = new ServerContent(pane.find('.content'), pane, {
        load: (signal) => fetchPosts(id, signal),
        draw: (rows) => html`${rows.map(wholePost)}`,
        empty: m_arrPrfsnlBlogMsgs.NoRslts,
      });
      return { start: post.open };
    });
  }

  return {
    start: posts.open,
    taps: {
      ShowSingleBlogInfo,
      DeleteProfBlogInformation: (nAutoID) =>
        deleteRow(posts, DeleteUserBlogInfo, { nAutoID }, DELETION_TEXTS),
    } satisfies PostTaps,
    back: async () => (await panes.back()) || goBack(),
  };
}

async function fetchPosts(nId: number, signal: AbortSignal): Promise<WallPostRow[] | undefined> {
  return (await callServer(GetUserBlogInfoNew, { nId, nType: 0 }, { signal }))?.posts;
}

function postRow({ ID, DN, U, UN, IU, IC, N, UD }: WallPostRow): Markup {
  return html`<li>
    ${picture({ UI: U, PN: UN, IU, IC })}
    <button class="name" ${tap('ShowSingleBlogInfo', ID)}>${DN || UN}</button>
    <p class="multiline">${N}</p>
    <div class="card-foot">
      <p>${UD}</p>
      ${rowAction('trash', 'Delete', tap('DeleteProfBlogInformation', ID))}
    </div>
  </li>`;
}

function wholePost({ DN, U, UN, IM, N, UD }: WallPostRow): Markup {
  return html`<article class="card">
    <h2 id="divTitle"><button class="row" ${tap('GetFullProfessionalDetails', U)}>${DN || UN}<i class="icon" data-icon="next"></i></button></h2>
    <p class="byline soft"><span id="divUserName">${UN}</span><span id="divdate">${UD}</span></p>
    <p id="divNotes" class="multiline">${N}</p>
    ${IM && html`<img id="divBlogImg" src="${PrepareDefaultImage(IM)}" alt="The post’s picture">`}
  </article>`;
}
