const DEFAULT_PAGE = '/web/secure/my-alerts/latest';

addEventListener('notificationclick', event => {
  event.notification.close();
  event.waitUntil(showApplication(event.notification.tag));
});

/** Goes to the window that is open; only without one does the notification's own address count. */
async function showApplication(tag) {
  const windows = await clients.matchAll({ type: 'window' });
  const open = windows.find(client => 'focus' in client);
  if (open) await open.focus();
  else if (clients.openWindow) await clients.openWindow(ownAddress(tag));
}

/** Whoever sends a message must not lead the user to a foreign page. */
function ownAddress(tag) {
  const { origin } = self.location;
  try {
    const address = new URL(tag || DEFAULT_PAGE, origin);
    if (address.origin === origin) return address.href;
  } catch {
    // no address at all
  }
  return origin + DEFAULT_PAGE;
}
