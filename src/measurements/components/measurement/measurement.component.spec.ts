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
  const events = TestBed.inject(EventsService);
  const findValue = () => page.querySelector('oxa-number-input ion-input')!;
  await vi.waitFor(async () => {
    await fixture.whenStable();
    expect(findValue()).toBeTruthy();
  });

  findValue().dispatchEvent(new CustomEvent('ionInput', { detail: { value: '198.5' } }));
  await query(`UPDATE measurement SET measurementNo = 'renamed'`);
  events.publish(EventTopic.RefreshLeftPanel);
  await vi.waitFor(async () => {
    await fixture.whenStable();
    expect(page.textContent).toContain('renamed');
  });
  expect(GoHome).not.toHaveBeenCalled();
  findValue().dispatchEvent(new CustomEvent('ionInput', { detail: { value: '' } }));
  events.publish(EventTopic.RefreshLeftPanel);
  expect(GoHome).toHaveBeenCalled();
  await BaseDatabaseEntity.connection.destroy();
});
