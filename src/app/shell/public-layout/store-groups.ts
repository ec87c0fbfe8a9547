/** Where the applications for phones and desktops are to be had, in the order of their badges. */
export const storeGroups = [
  {
    label: 'MOBILE_PRODUCT',
    icon: 'smartphone',
    stores: [
      { key: 'apple-itunes-app', name: 'iOS' },
      { key: 'google-play-app', name: 'Android' },
      { key: 'huawei-app-gallery', name: 'AppGallery' },
    ],
  },
  {
    label: 'DESKTOP_PRODUCT',
    icon: 'monitor',
    stores: [
      { key: 'windows-app', name: 'Windows' },
      { key: 'mac-store', name: 'macOS' },
    ],
  },
] as const;
