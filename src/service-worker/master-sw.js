// The caching worker listens for clicks too: ours has to hear them first.
importScripts('notification-click-sw.js', 'ngsw-worker.js');
