import { TradeRequestHeader } from '@protocol/trade/envelope';
import { TradeFieldName } from '@protocol/trade/tags';
import { ContactDetails } from './contact-list';
import { PackageDetails } from './package-list';

type HeaderFields = { -readonly [Name in keyof TradeRequestHeader]?: TradeRequestHeader[Name] };

type BodyFields = Partial<Record<Exclude<TradeFieldName, keyof TradeRequestHeader | keyof SubStructures>, unknown>>;

interface SubStructures {
  legList?: readonly TradeRequestModel[];
  contactList?: ContactDetails;
  subscriptionPackageList?: PackageDetails;
}

/** One request, flat: the values of its header and of its body under their readable names. */
export interface TradeRequestModel extends HeaderFields, BodyFields, SubStructures {
  /** The message belongs to a login: it may open the socket, and leaves before anybody is logged in. */
  isAuthRequest?: boolean;
  /** User and institution where the body names them too; those of the header say who sends. */
  bodyUserId?: string;
  bodyInstitutionId?: string;
}
