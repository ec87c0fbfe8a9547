#!/usr/bin/env bash
# Starts the Chromium of `CHROMIUM` without the panels of its address bar: each page would load two that nobody sees,
# with a process that works as hard as a login. Its own arguments keep what else is switched off.
exec "$CHROMIUM" "${@/#--disable-features=/--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup,}"
