// Runs before any other script, so that none of them ever sees a login in the address.
(() => {
  const { userAgent } = navigator;
  const unsupportedPage = '/shared-remote-resources/static-pages/unsupported.html';
  const isOldBrowser = ['MSIE', 'Trident', 'Edge'].some(name => userAgent.indexOf(name) > 0);
  if (isOldBrowser && !location.href.includes('unsupported.html')) {
    location.replace(location.origin + unsupportedPage);
    return;
  }

  const loginNames = [
    'SSO',
    'DRNBToken',
    'IsRedirector',
    'CIVILID',
    'INTTYP',
    'LANG',
    'THEME',
    'RedirectUrl',
    'SuccessTransaction',
    'isEmbeddedMode',
  ];
  const address = new URL(location.href);
  const values = {};
  for (const name of loginNames) {
    const value = address.searchParams.get(name);
    if (value !== null) values[name] = value;
    address.searchParams.delete(name);
  }
  // The login page reads them once.
  window.veltaEntry = values;
  if (Object.keys(values).length > 0) history.replaceState(history.state, '', address);

  // The program asks for these one after the other; by then they have come.
  const isArabic = /^\/ar(\/|$)/i.test(location.pathname) || navigator.language.startsWith('ar');
  for (const href of ['app-config.json', `assets/localization/${isArabic ? 'ar' : 'en'}.json`]) {
    const link = document.createElement('link');
    document.head.append(Object.assign(link, { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href }));
  }
})();
