/*
 * Tests the signature page against a test database, in the two states a signed field can have:
 * with the drawing at hand, or with nothing but its guid. The open helper builds either state and
 * hands back the field, the fixture and a finder, so that a test can compare what is shown with
 * what the field holds.
 */
import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { ToastService } from '@/shared/services/toast.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { openFormFor } from '@/testing/test-forms';
import { SignatureService } from '../services/signature.service';
import { FormFieldSignatureSubPageComponent } from './form-field-signature-subpage.page';

const DRAWN = 'data:image/png;base64,AAAA';

describe('the signature of a field', () => {
  beforeEach(() => createTestApp());
  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const open = async (drawn?: string) => {
    const field = await openFormFor({
      FieldType: 'Signature',
      Value: 's',
      Signature: { Guid: 's' },
    });
    // With a drawing, the signature is stored and attached to the field. Without one, the field
    // keeps only its guid, which the page shows as a link.
    if (drawn) {
      await query(
        `INSERT INTO kolvaneFormSignature (guid, parentGuid, kolvaneFormGuid, signatureBase64)
          VALUES ('s', 'f', 'f', ?)`,
        [drawn],
      );
      field.SignatureObject =
        await TestBed.inject(SignatureService).getSignatureForKolvaneForm('s');
    }
    const fixture = TestBed.createComponent(FormFieldSignatureSubPageComponent);
    fixture.componentRef.setInput('id', 'f');
    await fixture.whenStable();
    const find = (selector: string) =>
      (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(selector);
    return { field, fixture, find };
  };

  it('is shown until it is cleared, and then gone for good, however the page is left', async () => {
    const { field, fixture, find } = await open(DRAWN);
    expect(find('img')!.getAttribute('src')).toBe(DRAWN);
    find('ion-buttons[slot=end] ion-button')!.click();
    await fixture.whenStable();
    expect(find('canvas')).not.toBeNull();
    // All three properties must go: a leftover Signature without its object would turn the page
    // into a link again.
    expect(field).toMatchObject({ Value: null, Signature: null, SignatureObject: null });
    // Leaving is done by calling the guard directly, after which the stored signature must be gone
    // as well.
    await fixture.componentInstance.canDeactivate();
    expect(await query('SELECT guid FROM kolvaneFormSignature')).toEqual([]);
  });

  it('that only the server has is a link, and says so when that leads nowhere', async () => {
    // The toast is replaced, so the test sees which text key was asked for without showing
    // anything.
    const toast = vi.spyOn(TestBed.inject(ToastService), 'translateAndShow').mockResolvedValue();
    const { find } = await open();
    find('.link')!.click();
    expect(toast).toHaveBeenCalledExactlyOnceWith('Photo.PhotoNotAvailable');
  });
});
