// Many servers send the policy of the pages with this file too, and that refuses addresses given as plain text.
self.trustedTypes?.createPolicy('default', { createScriptURL: address => address });

// The caching worker listens for clicks too: ours has to hear them first.
importScripts('notification-clicks.js', 'ngsw-worker.js');
