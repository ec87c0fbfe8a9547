import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { FakeWindows } from '@app/core/dialogs/testing';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { ContactDetailsComponent } from './contact-details.component';

const stored = {
  email: 'sara@velta.example',
  primaryMobile: '+96550001000',
  isEmailVerified: 1,
  isMobileVerified: 1,
  country: 'KW',
  addressLine1: '1 Harbour Street ',
  addressLine2: 'Kuwait City',
  jobTitle: 'Baker',
};

describe('ContactDetailsComponent', () => {
  let profile: InquiryOutcome;
  let updates: unknown[];
  let page: HTMLElement;
  let settle: () => Promise<unknown>;

  beforeEach(async () => {
    profile = { kind: 'answered', data: { customerRecord: stored } };
    updates = [];
    const ask = (request: TradeRequests, record: unknown) => {
      if (request === TradeRequests.InquireUserProfile) return Promise.resolve(profile);
      updates.push(record);
      return Promise.resolve({ kind: 'answered', data: {} });
    };
    TestBed.configureTestingModule({
      providers: [new FakeWindows().provider, { provide: TradeInquiries, useValue: { ask } }],
    });
    const fixture = TestBed.createComponent(ContactDetailsComponent);
    page = fixture.nativeElement as HTMLElement;
    settle = async () => {
      await new Promise(resolve => setTimeout(resolve)); // the answers
      await fixture.whenStable();
    };
    await settle();
  });

  const field = (id: string) => page.querySelector<HTMLInputElement>(`#${id}`);
  const states = () => [...page.querySelectorAll('app-verification-status')].map(({ className }) => className);
  const save = () => {
    page.querySelector<HTMLElement>('.btn--primary')?.click();
    return settle();
  };

  async function type(id: string, text: string): Promise<void> {
    const input = field(id);
    if (!input) throw new Error(`There is no field ${id}`);
    input.value = text;
    input.dispatchEvent(new Event('input'));
    await settle();
  }

  it('keeps what is typed when the profile comes again, and takes the rest from it', async () => {
    await type('jobTitle', 'Miller');
    profile = { kind: 'answered', data: { customerRecord: { ...stored, jobTitle: 'Cook', empName: 'Mill' } } };
    page.querySelector<HTMLElement>('[itemTool]')?.click();
    await settle();
    expect([field('jobTitle')?.value, field('empName')?.value]).toEqual(['Miller', 'Mill']);
  });

  it('calls only that address confirmed which was', async () => {
    expect(states()).toEqual(['green-text', 'green-text']);
    await type('email', 'new@velta.example');
    expect(states()).toEqual(['red-text', 'green-text']);
    await type('email', 'sara@velta.example');
    expect(states()).toEqual(['green-text', 'green-text']);
  });

  it('still takes the code that was sent when the profile comes again', async () => {
    const refresh = () => {
      page.querySelector<HTMLElement>('[itemTool]')?.click();
      return settle();
    };
    profile = { kind: 'answered', data: { customerRecord: { ...stored, isMobileVerified: 0 } } };
    await refresh();
    page.querySelector<HTMLElement>('.verified .btn')?.click();
    await settle();
    expect(updates).toEqual([expect.objectContaining({ mobileUrl: expect.stringMatching(/&k3=\+96550001000&k2=$/) })]);
    await type('pin', '0123');
    await refresh();
    expect(field('pin')?.value).toBe('0123');
  });

  it('says of a confirmed number that it is still to be saved', async () => {
    await type('mob', '55512346');
    page.querySelector<HTMLElement>('.verified .btn')?.click();
    await settle();
    await type('pin', '0123');
    page.querySelectorAll<HTMLElement>('.verified .btn')[1]?.click();
    await settle();
    const notes = () => page.querySelectorAll('.verified span.orange-text').length;
    expect([states()[1], notes()]).toEqual(['green-text', 1]);
    await save();
    expect(notes()).toBe(0);
  });

  describe('where the back end keeps a number without its country', () => {
    const keep = (kept: object) => {
      profile = { kind: 'answered', data: { customerRecord: { ...stored, isMobileVerified: 0, ...kept } } };
      page.querySelector<HTMLElement>('[itemTool]')?.click();
      return settle();
    };
    const verify = () => {
      page.querySelector<HTMLElement>('.verified .btn')?.click();
      return settle();
    };
    const apart = { primaryMobile: '0501234567', primaryMobileCountryCode: '966' };

    it('leaves it as it is kept while the customer changes something else', async () => {
      await keep(apart);
      await type('mob', '50 123 456');
      await type('mob', '50 123 4567');
      await type('jobTitle', 'Miller');
      await save();
      const contactList = expect.objectContaining({ primaryMobile: '0501234567' }) as object;
      expect(updates).toEqual([expect.objectContaining({ contactList })]);
    });

    it('sends the code to the number that stands in the field', async () => {
      await keep(apart);
      await verify();
      expect(updates).toEqual([expect.objectContaining({ mobile: '+966501234567' })]);
    });

    it('sends no code to a number of the country of residence, which may be another', async () => {
      await keep({ primaryMobile: '50001000', country: 'QA' });
      await verify();
      expect(updates).toEqual([]);
      await keep({ primaryMobile: '96550001000', country: 'KW' });
      await verify();
      expect(updates).toEqual([expect.objectContaining({ mobile: '+96550001000' })]);
    });
  });

  it('keeps a number that was typed on an Arabic keyboard in the digits of telephones', async () => {
    await type('mob', '٥٥٥١٢٣٤٦');
    await save();
    const contactList = expect.objectContaining({ primaryMobile: '+96555512346' }) as object;
    expect(updates).toEqual([expect.objectContaining({ contactList })]);
  });

  it('reads the same street however often it is saved', async () => {
    const shown = '1 Harbour Street Kuwait City';
    expect(field('address')?.value).toBe(shown);
    await save();
    await save();
    const contactList = expect.objectContaining({ addressLine1: shown }) as object;
    expect(updates).toEqual([expect.objectContaining({ contactList }), expect.objectContaining({ contactList })]);
    expect(field('address')?.value).toBe(shown);
  });

  it('saves a new address beside a number that was never right, but no new number like that', async () => {
    profile = { kind: 'answered', data: { customerRecord: { ...stored, primaryMobile: '12' } } };
    page.querySelector<HTMLElement>('[itemTool]')?.click();
    await settle();
    await type('address', '2 Palm Road');
    await save();
    expect(updates).toHaveLength(1);
    await type('mob', '34');
    await save();
    expect(updates).toHaveLength(1);
  });

  it('saves the whole record with sound contacts, and nothing else', async () => {
    await type('email', 'sara@velta');
    await save();
    expect(updates).toEqual([]);
    await type('email', 'new@velta.example');
    await save();
    expect(updates).toEqual([
      expect.objectContaining({
        jobTitle: 'Baker',
        contactList: expect.objectContaining({
          email: 'new@velta.example',
          primaryMobile: '+96550001000',
          country: 'KW',
        }) as object,
      }),
    ]);
  });
});
