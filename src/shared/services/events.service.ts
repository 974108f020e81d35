import { DestroyRef, inject, Injectable } from '@angular/core';
import { type EventArguments, type EventTopic } from '@/tools/event-topics';

type Handler<T extends EventTopic> = (...args: EventArguments<T>) => unknown;

/** Tells screens and services of other areas that something happened. Handlers run inside `publish`. */
@Injectable({ providedIn: 'root' })
export class EventsService {
  private readonly handlers = new Map<EventTopic, Handler<never>[]>();

  subscribe<T extends EventTopic>(topic: T, ...handlers: Handler<T>[]): void {
    this.handlers.set(topic, [...this.of(topic), ...(handlers as Handler<never>[])]);
  }

  /** Removes one subscription of the handler; false when there was none. */
  unsubscribe<T extends EventTopic>(topic: T, handler: Handler<T>): boolean {
    const index = this.of(topic).indexOf(handler as Handler<never>);
    if (index < 0) return false;
    this.handlers.set(topic, this.of(topic).toSpliced(index, 1));
    return true;
  }

  publish<T extends EventTopic>(topic: T, ...args: EventArguments<T>): void {
    for (const handler of this.of(topic)) {
      try {
        (handler as unknown as Handler<T>)(...args);
      } catch (error) {
        console.error(`A handler of "${topic}" failed; the others still run.`, error);
      }
    }
  }

  private of(topic: EventTopic): readonly Handler<never>[] {
    return this.handlers.get(topic) ?? [];
  }
}

/** Called while a component is made: it hears of the topic as long as it lives. */
export function listenTo<T extends EventTopic>(topic: T, handler: Handler<T>): void {
  const events = inject(EventsService);
  events.subscribe(topic, handler);
  inject(DestroyRef).onDestroy(() => events.unsubscribe(topic, handler));
}
