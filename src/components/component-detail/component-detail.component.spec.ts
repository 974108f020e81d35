import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../sandbox/server.ts';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { logIn } from '@/testing/test-device';
import { query } from '@/testing/test-database';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { ComponentDetailComponent } from './component-detail.component';

describe('the page of a component', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await logIn(sandbox);
    await query(`INSERT INTO component (guid, componentNo) VALUES ('c', '701.02')`);
    vi.spyOn(TestBed.inject(UserRightService), 'hasUserRight').mockReturnValue(true);
  });

  afterEach(() => stopTestServer(sandbox));

  it.each([
    { server: 'does not answer', fault: { action: 'refuse' }, hints: 2 },
    { server: 'refuses', fault: { action: 'status', status: 403 }, hints: 0 },
  ] as const)('asks for a connection where the server $server: $hints times', async (example) => {
    sandbox.faults.add({ ...example.fault, times: 0 });
    sandbox.requests.clear();
    const fixture = TestBed.createComponent(ComponentDetailComponent);
    fixture.componentRef.setInput('componentGuid', 'c');
    await vi.waitFor(async () => {
      await fixture.whenStable();
      expect(sandbox.requests.all().map(({ path }) => path)).toHaveLength(2);
      expect(fixture.nativeElement.querySelector('ion-spinner')).toBeNull();
    });
    const text: string = fixture.nativeElement.textContent;
    expect(text.match(/with a connection to the server/g) ?? []).toHaveLength(example.hints);
  });
});
