import { ImageSize } from '@protocol/codes/market-data';
import { PriceAuthFields } from '@protocol/price/login';
import { ImageType } from '@app/constants/images';

/** Images of the reference-data server up to their identifier. */
const paths: Readonly<Partial<Record<ImageType, string>>> = {
  [ImageType.CompanyImage]: '/companylogo?CID=',
  [ImageType.NewsImage]: '/plugin/NewsDBLoader?FILEID=',
};

export interface SessionImage {
  readonly size: ImageSize;
  readonly type: ImageType;
  readonly id: string;
  readonly language: string;
  /** Of the reference-data server, which shows its images to nobody else. */
  readonly session: string;
}

/** The address below that of the server; undefined for a kind that it doesn't have. */
export function sessionImagePath({ size, type, id, language, session }: SessionImage): string | undefined {
  const path = paths[type];
  if (path === undefined) return undefined;
  return `${path}${encodeURIComponent(id)}&TYPE=${size}&LANG=${language}&${PriceAuthFields.UserSession}=${session}`;
}
