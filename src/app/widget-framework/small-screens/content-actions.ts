import { TranslationKey } from '@app/core/localization/translations';

/** What a content card offers to do with its content. */
export type ContentActionType = 'view' | 'download' | 'subscribe';

export interface ContentAction {
  readonly type: ContentActionType;
  readonly disabled?: boolean;
}

export const contentButtons: Readonly<
  Record<ContentActionType, { readonly key: TranslationKey; readonly class: string }>
> = {
  view: { key: 'VIEW', class: 'btn--primary' },
  download: { key: 'DOWNLOAD', class: '' },
  subscribe: { key: 'SUBSCRIBE', class: 'btn--primary' },
};
