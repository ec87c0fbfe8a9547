/** Shows the questions of one topic, or of all of them, from the texts of the page's language. */

const language = document.documentElement.lang;
const topic = document.body.dataset.topic;
const allTopics = ['overview', 'invstrategy', 'etf', 'csfund', 'techterm'];
const isWide = matchMedia('(min-width: 601px)');

function element(name, properties = {}, ...children) {
  const created = Object.assign(document.createElement(name), properties);
  created.append(...children);
  return created;
}

function question({ question: text, answer }) {
  const entry = element('details', {}, element('summary', { textContent: text }));
  entry.append(...answer.split('\n').map(textContent => element('p', { textContent })));
  return entry;
}

function sectionOf(id, { title, questions }) {
  return element('section', { id }, element('h1', { textContent: title }), ...questions.map(question));
}

/** Everything lies open where there is room; narrow screens begin with the questions alone. */
function fold() {
  for (const entry of document.querySelectorAll('details')) entry.open = isWide.matches;
}

/** Keeps the questions whose text holds what was typed; the other search field follows. */
function onSearch(text, id) {
  const wanted = text.trim().toLowerCase();
  for (const entry of document.querySelectorAll('details')) {
    entry.hidden = !entry.textContent.toLowerCase().includes(wanted);
  }
  for (const section of document.querySelectorAll('section')) {
    section.hidden = !section.querySelector('details:not([hidden])');
  }
  for (const field of document.querySelectorAll('input[type="search"]')) if (field.id !== id) field.value = text;
}

function searchField(id, label) {
  const field = element('input', { id, type: 'search', placeholder: label, ariaLabel: label });
  field.addEventListener('input', () => onSearch(field.value, id));
  return field;
}

/** Links to the sections; the one in view is marked. */
function navigation(sections) {
  const links = new Map(
    sections.map(section => [
      section,
      element('a', { href: `#${section.id}`, textContent: section.querySelector('h1').textContent }),
    ]),
  );
  const observer = new IntersectionObserver(
    entries => {
      const shown = entries.find(entry => entry.isIntersecting)?.target;
      if (!shown) return;
      for (const [section, link] of links) {
        if (section === shown) link.setAttribute('aria-current', 'true');
        else link.removeAttribute('aria-current');
      }
    },
    { rootMargin: '0px 0px -70% 0px' },
  );
  sections.forEach(section => observer.observe(section));
  return element('nav', {}, ...links.values());
}

function show(texts) {
  const isList = topic === 'all' || topic === 'min';
  const names = isList ? allTopics : [topic];
  const shorten = part => (topic === 'min' ? { ...part, questions: part.questions.slice(0, 2) } : part);
  const sections = names.map(name => sectionOf(name, shorten(texts.topics[name])));
  const main = element('main', {}, ...sections);
  if (topic === 'all') main.prepend(searchField('searchWeb', texts.search), searchField('searchMob', texts.search));
  document.body.append(element('div', { className: 'page' }, ...(isList ? [navigation(sections)] : []), main));
  fold();
  isWide.addEventListener('change', fold);
}

const theme = location.search.slice(1);
if (/^[\w-]+$/.test(theme)) document.body.classList.add(theme);

const answer = await fetch(`faq-texts-${language}.json`);
show(await answer.json());
