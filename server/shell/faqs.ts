/** The FAQ page: a fragment that the app shows under its own header. */
import type { FastifyInstance } from 'fastify';

/**
 * Headings, then questions with their answers, shown in the order written here. The texts go into
 * the HTML as they are, so a `<` or `&` would have to be written as an entity.
 */
const SECTIONS: Record<string, Record<string, string>> = {
  'Finding professionals': {
    'How do I find a professional?':
      'Open Find Professionals and type a profession or a name, or choose a category. Professionals whom you know or your friends recommend come first.',
    'How does Kovira know whom my friends recommend?':
      'Kovira compares your phone book with the people who use Kovira. Those you know become your friends here, and you see the professionals they recommend.',
    'A professional has no phone number. Whom can I ask?':
      'Tap Call: Kovira then shows your friends who know this professional, with their numbers.',
    'Some details of a professional are wrong. What can I do?':
      'Open the profile, tap Click to Report at its end, and tick what is wrong.',
  },
  Classifieds: {
    'Who sees what I post?':
      'You choose: your friends, also their friends, or all Kovira users. Those who don’t know you see which of their friends do.',
    'How do I offer a job?': 'Open the Job Portal and tap List a Job.',
    'How do I sell or rent out a property?': 'Open the Property Portal and tap For Sale or For Rent.',
    'How can my posts reach more people?':
      'Invite your friends. On average, each of them connects you to 11 others.',
  },
};

/**
 * Built once when the module loads; every request gets the same string.
 */
const page = Object.entries(SECTIONS)
  .map(([title, questions]) => {
    // `Object.entries` keeps the written order for keys like these, but would move a key such as
    // '1' to the front.
    const entries = Object.entries(questions).map(
      ([question, answer]) => `<li><h3>${question}</h3><p>${answer}</p></li>`,
    );
    return `<section><h2>${title}</h2><ol>${entries.join('')}</ol></section>`;
  })
  .join('');

export function registerFaqs(app: FastifyInstance): void {
  // The fragment has no `<meta>` that names its encoding, so the header must: the answers contain
  // curly apostrophes.
  app.get('/Kovira/MFAQs.htm', (_request, reply) => reply.type('text/html; charset=utf-8').send(page));
}
