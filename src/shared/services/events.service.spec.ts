import { TestBed } from '@angular/core/testing';
import { EventTopic } from '@/tools/event-topics';
import { EventsService } from './events.service';

describe('EventsService', () => {
  let events: EventsService;

  beforeEach(() => {
    events = TestBed.inject(EventsService);
  });

  it('calls the handlers in order, also behind one that fails', () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const heard: string[] = [];
    const failing = (guid: string) => {
      heard.push(`a ${guid}`);
      throw new Error();
    };
    events.subscribe(EventTopic.RefreshJob, failing, (guid) => heard.push(`b ${guid}`));
    events.publish(EventTopic.RefreshJob, '7');
    expect(heard).toEqual(['a 7', 'b 7']);
    expect(log).toHaveBeenCalledOnce();
  });

  it('removes one subscription at a time', () => {
    const handler = vi.fn();
    events.subscribe(EventTopic.MenuOpened, handler, handler);
    expect(events.unsubscribe(EventTopic.MenuOpened, handler)).toBe(true);
    events.publish(EventTopic.MenuOpened);
    expect(handler).toHaveBeenCalledOnce();
    events.unsubscribe(EventTopic.MenuOpened, handler);
    expect(events.unsubscribe(EventTopic.MenuOpened, handler)).toBe(false);
  });

  it('leaves a handler that joins during a publish for the next one', () => {
    const late = vi.fn();
    events.subscribe(EventTopic.MenuOpened, () => events.subscribe(EventTopic.MenuOpened, late));
    events.publish(EventTopic.MenuOpened);
    expect(late).not.toHaveBeenCalled();
  });
});
