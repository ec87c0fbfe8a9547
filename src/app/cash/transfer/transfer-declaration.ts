import { computed, inject, signal } from '@angular/core';
import { CashTransferDeclarationType, CashTransferType } from '@protocol/codes/cash';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradeRequestDataStore } from '@app/stores/trading/trade-requests/trade-request-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** The purpose that the customer names himself. */
export const OTHER_PURPOSE = 'Other';

export interface DeclaredTransfer {
  readonly transferPurpose: string;
  readonly transferType: CashTransferType;
  /** What the customer reads of the type. */
  readonly transferText: string;
  readonly isCodeTyped: boolean;
  /** It travels with a code that the customer is sent. */
  readonly hasCode: boolean;
}

/** The two currencies of a transfer; either may still be missing. */
type Currencies = readonly [from: string | undefined, to: string | undefined];

/** By whether each side is in the institution's currency. */
export function transferTypeOf([isFromLocal, isToLocal]: readonly [boolean, boolean]): CashTransferType {
  if (isFromLocal) return isToLocal ? CashTransferType.LocalToLocal : CashTransferType.LocalToGlobal;
  return isToLocal ? CashTransferType.GlobalToLocal : CashTransferType.GlobalToGlobal;
}

/** What some institutions want the customer to declare of a transfer. */
export class TransferDeclaration {
  private readonly tradeRequestDataStore = inject(TradeRequestDataStore);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly texts = injectTexts();

  readonly declarationObj = computed(() => this.tradeRequestDataStore.cashTransferConfigObj);
  readonly purposesList = computed(() => [...(this.declarationObj().purposeOfTransfer ?? []), OTHER_PURPOSE]);
  private readonly chosenPurpose = signal<string | undefined>(undefined);
  readonly purposeOfTransfer = computed(() => this.chosenPurpose() ?? this.purposesList()[0]);
  readonly otherPurpose = signal('');
  readonly tncChecked = signal(false);
  readonly transactionAuthorized = signal(false);
  readonly transferPurpose = computed(
    () => (this.purposeOfTransfer() === OTHER_PURPOSE ? this.otherPurpose().trim() : this.purposeOfTransfer()) ?? '',
  );
  readonly isAgreed = computed(
    () => this.transactionAuthorized() && (this.tncChecked() || !this.declarationObj().tcUrl),
  );

  private readonly sides = computed((): readonly [boolean, boolean] | undefined => {
    const [from, to] = this.currencies();
    const { currency } = this.userEntity.institutionalData;
    return from && to ? [from === currency, to === currency] : undefined;
  });
  readonly transferText = computed(() =>
    (this.sides() ?? []).map(isLocal => (isLocal ? this.texts.LOCAL : this.texts.GLOBAL)).join(' - '),
  );
  readonly declarationEnabled = computed(() => {
    const { clientApprovalRequired, declarationType } = this.declarationObj();
    const [from, to] = this.currencies();
    if (!clientApprovalRequired || !this.sides()) return false;
    // Of a kind that we don't know, everything is declared.
    return Number(declarationType) !== Number(CashTransferDeclarationType.CrossCurrency) || from !== to;
  });

  constructor(private readonly currencies: () => Currencies) {}

  choosePurpose(purpose: string): void {
    this.chosenPurpose.set(purpose);
  }

  /** As it stands now; nothing where none is asked for. */
  read(): DeclaredTransfer | undefined {
    const sides = this.sides();
    if (!sides || !this.declarationEnabled()) return undefined;
    const otpRequiredStatus = Number(this.declarationObj().otpRequiredStatus ?? 0);
    return {
      transferPurpose: this.transferPurpose(),
      transferType: transferTypeOf(sides),
      transferText: this.transferText(),
      hasCode: otpRequiredStatus !== 0,
      isCodeTyped: otpRequiredStatus === 1,
    };
  }

  /** Each transfer is declared by itself. */
  reset(): void {
    this.chosenPurpose.set(undefined);
    this.otherPurpose.set('');
    this.takeBackConsent();
  }

  takeBackConsent(): void {
    this.tncChecked.set(false);
    this.transactionAuthorized.set(false);
  }
}
