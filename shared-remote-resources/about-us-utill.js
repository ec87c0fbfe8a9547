/** The value of a parameter of the page's address: empty when it has none, null when it is absent. */
function getParameterByName(name) {
  return new URLSearchParams(location.search).get(name);
}

const FIRST_YEAR = 2015;
const FIRST_YEAR_OF_DESKTOP = 2019;

/** "2015" or "2015-2026"; nothing when the device's clock shows an earlier year. */
function yearsOfRights(start, current) {
  if (current < start) return undefined;
  return current === start ? String(start) : `${start}-${current}`;
}

const theme = getParameterByName('theme');
if (theme && /^[\w-]+$/.test(theme)) document.getElementById('theme').classList.add(theme);

addEventListener('load', () => {
  const footer = document.getElementById('dis');
  const start = getParameterByName('isDesktopWrapper') ? FIRST_YEAR_OF_DESKTOP : FIRST_YEAR;
  const years = yearsOfRights(start, new Date().getFullYear());
  footer.textContent = years === undefined ? '' : footer.dataset.notice.replace('|YEAR|', years);
});
