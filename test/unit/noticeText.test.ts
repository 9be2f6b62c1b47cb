import { expect, test } from 'vitest';
import { postLink, profileLink } from '../../server/notifications/notices.ts';
import { string } from '../../src/api/replies.ts';
import { audioPlayer } from '../../src/notifications/inbox/audioPlayer.ts';
import { noticeText } from '../../src/notifications/inbox/noticeText.ts';

const link = (name: string, args: string, label = 'x') =>
  `<button class="link" data-tap="${name}" data-args='${args}'>${label}</button>`;

test.each<[unknown, string]>([
  [' a<br><strong>b</strong> <em class="x">c</em> ', 'a<br><b>b</b> <i>c</i>'],
  ['&lt;b&gt;as typed&lt;/b&gt; &amp; more', '&lt;b&gt;as typed&lt;/b&gt; &amp; more'],
  ['<b>never closed', '<b>never closed</b>'],
  ['a<img src=x onerror=alert(1)><script>alert(1)</script><style>*{}</style><!-- c -->', 'a'],
  ['<b onclick="alert(1)" id="tab1" style="color:red">x</b>', '<b>x</b>'],
  ['<button data-tap="KoviraAccountDeleteConfirm">x</button>', 'x'],
  ['<a data-tap="KoviraAccountDeleteConfirm" href="javascript:alert(1)">x</a>', 'x'],
  ['<a data-post="1,2">x</a><a data-profile="-1">y</a><a href="//example.com">z</a>', 'xyz'],
  [postLink(12, '<Sofa>').text, link('OnPostClickInNtfScreen', '["12"]', '&lt;Sofa&gt;')],
  [profileLink(7, 'x').text, link('GetFullProfessionalDetails', '[7]')],
  [`<a href="https://example.com/it's">x</a>`, link('openWebLink', '["https://example.com/it&#39;s"]')],
  ['1 < 2 <<x>img src=x onerror=alert(1)> <b', '1 &lt; 2 &lt;img src=x onerror=alert(1)&gt; &lt;b'],
  [null, ''],
])('a notice keeps only the allowed markup: %s', (message, expected) => {
  expect(noticeText(string.read(message)).text).toBe(expected);
});

test.each(['javascript:alert(1)', ' ', null])('no player for the recording %j', (address) => {
  expect(audioPlayer(string.read(address)).text).toBe('');
});
