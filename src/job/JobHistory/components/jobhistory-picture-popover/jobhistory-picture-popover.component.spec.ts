import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { LoadingController, ModalController } from '@ionic/angular';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { JobHistoryPictureEntity } from '../../model/job-history-picture.entity';
import { JobhistoryPicturePopoverComponent } from './jobhistory-picture-popover.component';

describe('JobhistoryPicturePopoverComponent', () => {
  let fixture: ComponentFixture<JobhistoryPicturePopoverComponent>;
  let answer: JobHistoryPictureEntity[] | undefined;
  let pictures: JobHistoryPictureEntity[];

  beforeEach(async () => {
    answer = undefined;
    const modals = {
      create: async ({ componentProps }: { componentProps: object }) => {
        fixture = TestBed.createComponent(JobhistoryPicturePopoverComponent);
        for (const [name, value] of Object.entries(componentProps)) {
          fixture.componentRef.setInput(name, value);
        }
        await fixture.whenStable();
      },
      dismiss: async (data: JobHistoryPictureEntity[]) => void (answer = data),
    };
    const overlays = { create: async () => ({ present: async () => undefined }) };
    await createTestApp(
      { provide: ModalController, useValue: modals },
      { provide: LoadingController, useValue: overlays },
    );
    pictures = ['gone', 'a', 'b', 'c'].map((guid) =>
      Object.assign(new JobHistoryPictureEntity(), { guid, markDeleted: guid === 'gone' }),
    );
    for (const { guid } of pictures) {
      await query(`INSERT INTO jobHistoryPicture (guid, parentGuid) VALUES ('${guid}', 'h')`);
      await query(
        `INSERT INTO changeLog (guid, objectGuid, synced) VALUES ('change ${guid}', '${guid}', 0)`,
      );
    }
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const open = (guid: string, isReadonly = false, createMode = false) =>
    JobhistoryPicturePopoverComponent.showPhoto(
      TestBed.inject(ModalController),
      pictures,
      pictures.find((picture) => picture.guid === guid)!,
      isReadonly,
      createMode,
      createMode,
    );
  const buttons = () => [...fixture.nativeElement.querySelectorAll('ion-header ion-button')];
  const pager = () => fixture.nativeElement.querySelector('.pager')?.textContent.trim();
  const stored = async (table: string, column: string) =>
    (await query(`SELECT ${column} AS guid FROM ${table} ORDER BY 1`)).map((row) => row.guid);

  it('deletes the picture on screen with its pending change, and goes to the one before', async () => {
    await open('c');
    expect(pager()).toBe('3 / 3');
    buttons()[1].click();
    buttons()[1].click();
    await vi.waitFor(() => expect(pager()).toBe('2 / 2'));
    expect(await stored('jobHistoryPicture', 'guid')).toEqual(['a', 'b', 'gone']);
    expect(await stored('changeLog', 'objectGuid')).toEqual(['a', 'b', 'gone']);
    expect(answer).toBeUndefined();
  });

  it('only marks the pictures of a draft, and closes after the last', async () => {
    await open('a', false, true);
    for (const shown of [2, 1, 0]) {
      buttons()[1].click();
      await vi.waitFor(() =>
        expect(pictures.filter(({ markDeleted }) => !markDeleted)).toHaveLength(shown),
      );
      await fixture.whenStable();
    }
    expect(answer).toBe(pictures);
    expect(await stored('jobHistoryPicture', 'guid')).toHaveLength(4);
    expect(await stored('changeLog', 'objectGuid')).toHaveLength(4);
  });

  it.each([
    ['a picture that the server has', false, true],
    ['anything of a history that may not be changed', true, false],
  ])('cannot delete %s', async (_, isReadonly, uploaded) => {
    pictures[1].uploaded = uploaded;
    await open('a', isReadonly);
    expect(buttons()[1].disabled).toBe(true);
  });
});
