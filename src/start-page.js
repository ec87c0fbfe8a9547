// Runs before any other script, so that none of them ever sees a login in the address. Old browsers must be able to
// read all of it, or they never learn that they are too old: no arrow functions, no "const".
(function () {
  var unsupportedPage = '/shared-remote-resources/static-pages/unsupported.html';
  var isOldBrowser = ['MSIE', 'Trident', 'Edge'].some(function (name) {
    return navigator.userAgent.indexOf(name) > 0;
  });
  if (isOldBrowser && location.href.indexOf('unsupported.html') < 0) {
    location.replace(location.origin + unsupportedPage);
    return;
  }

  var loginNames = [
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
    'pravoSetupSession',
  ];
  var address = new URL(location.href);
  var values = {};
  loginNames.forEach(function (name) {
    var value = address.searchParams.get(name);
    if (value !== null) values[name] = value;
    address.searchParams.delete(name);
  });
  // The login page reads them once.
  window.veltaEntry = values;
  if (Object.keys(values).length > 0) history.replaceState(history.state, '', address);

  document.addEventListener('contextmenu', function (event) {
    event.preventDefault();
  });

  // The program asks for these one after the other; by then they have come.
  var isArabic = /^\/ar(\/|$)/i.test(location.pathname) || navigator.language.indexOf('ar') === 0;
  ['app-config.json', 'assets/localization/' + (isArabic ? 'ar' : 'en') + '.json'].forEach(function (href) {
    var link = document.createElement('link');
    document.head.append(Object.assign(link, { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href: href }));
  });
})();
