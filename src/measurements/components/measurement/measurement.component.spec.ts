import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { EventsService } from '@/shared/services/events.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { MeasurementComponent } from './measurement.component';

it('gives way after a run, unless a reading is being entered', async () => {
  const GoHome = vi.fn();
  await createTestApp({ provide: NavigationService, useValue: { GoHome } });
  await query(`INSERT INTO measurement (guid, measurementNo) VALUES ('m', '601-LO')`);
  const fixture = TestBed.createComponent(MeasurementComponent);
  fixture.componentRef.setInput('measurementGuid', 'm');
  fixture.componentInstance.ionViewWillEnter();
  const page = fixture.nativeElement as HTMLElement;
  const findValue = () => page.querySelector('oxa-number-input ion-input')!;
  const shows = (text: string) =>
    vi.waitFor(async () => {
      await fixture.whenStable();
      expect(page.textContent).toContain(text);
    });
  const refresh = () => TestBed.inject(EventsService).publish(EventTopic.RefreshLeftPanel);
  await shows('601-LO');
  refresh();
  expect(GoHome).toHaveBeenCalledOnce();

  findValue().dispatchEvent(new CustomEvent('ionInput', { detail: { value: '198.5' } }));
  await query(`UPDATE measurement SET measurementNo = 'renamed'`);
  refresh();
  await shows('renamed');
  const save = page.querySelector<HTMLIonButtonElement>('ion-footer ion-button')!;
  expect(save.disabled).toBe(false);
  await query('DELETE FROM measurement');
  refresh();
  await shows('does not exist any more');
  expect(save.disabled).toBe(true);
  expect(GoHome).toHaveBeenCalledOnce();
  await BaseDatabaseEntity.connection.destroy();
});
