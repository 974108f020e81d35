import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AlertController, ModalController, provideIonicAngular } from '@ionic/angular';
import { askInTurn } from './one-question';

@Component({ selector: 'day', template: 'Which day?' })
class Day {}
@Component({ selector: 'new-form', template: 'Which form?' })
class NewForm {}
@Component({ selector: 'broken', template: '' })
class Broken {
  constructor() {
    throw new Error('broken');
  }
}

describe('one question at a time', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideIonicAngular({ animated: false }), askInTurn()],
    });
  });
  afterEach(() =>
    document.querySelectorAll('ion-alert, ion-modal').forEach((each) => each.remove()),
  );

  /** What became of each question, in its order. */
  let ended: string[];
  beforeEach(() => (ended = []));
  const follow = async (name: string, dialog: HTMLIonAlertElement | HTMLIonModalElement) => {
    await dialog.present();
    const { role } = await dialog.onDidDismiss();
    ended.push(`${name}: ${role ?? 'not asked'}`);
  };
  const ask = async (header: string) => {
    void follow(header, await TestBed.inject(AlertController).create({ header }));
  };
  const create = (component: typeof Day, cssClass?: string) =>
    TestBed.inject(ModalController).create({ component, cssClass });
  const onView = () =>
    [...document.querySelectorAll<HTMLIonAlertElement>('ion-alert, ion-modal')]
      .filter((dialog) => !dialog.matches('.overlay-hidden'))
      .map((dialog) => dialog.header ?? dialog.textContent);
  const shows = (...questions: string[]) => vi.waitFor(() => expect(onView()).toEqual(questions));
  const answer = async (role: string) => {
    const alert = document.querySelector('ion-alert:not(.overlay-hidden)') as HTMLIonAlertElement;
    await alert.dismiss(undefined, role);
  };

  it('lets the second wait, and asks none twice', async () => {
    for (const question of ['Save?', 'Fields are empty', 'Save?', 'Leave?']) await ask(question);
    await shows('Save?');
    await answer('yes');
    await shows('Fields are empty');
    await answer('ok');
    await shows('Leave?');
    expect(ended).toEqual(['Save?: not asked', 'Save?: yes', 'Fields are empty: ok']);
  });

  it('lets no picker come over a question, or after it, and whoever opened it goes on', async () => {
    await ask('Save?');
    await shows('Save?');
    void follow('Day', await create(Day, 'picker-dialog'));
    void follow('New form', await create(NewForm));
    await answer('no');
    await shows('Which form?');
    expect(ended).toEqual(['Day: not asked', 'Save?: no']);
    await ask('Leave?');
    await shows('Which form?', 'Leave?');
  });

  it('opens a picker for a tap that comes while an answered question still fades', async () => {
    await ask('Save?');
    await shows('Save?');
    const picker = await create(Day, 'picker-dialog');
    document
      .querySelector('ion-alert')!
      .addEventListener('ionAlertWillDismiss', () => void follow('Day', picker));
    await answer('yes');
    await shows('Which day?');
  });

  it('comes over a screen that was opened since it was made', async () => {
    const alert = await TestBed.inject(AlertController).create({ header: 'Save?' });
    const screen = await create(NewForm);
    await screen.present();
    await alert.present();
    await shows('Which form?', 'Save?');
    const isAbove = () => Number(alert.style.zIndex) > Number(screen.style.zIndex);
    await vi.waitFor(() => expect(isAbove()).toBe(true));
  });

  it('closes when the browser goes back from its screen', async () => {
    await ask('Which fault?');
    await shows('Which fault?');
    dispatchEvent(new PopStateEvent('popstate'));
    await shows();
  });

  it('is not closed before it is there', async () => {
    await create(NewForm);
    expect(await TestBed.inject(ModalController).dismiss()).toBe(false);
  });

  it('goes on to the next when one cannot be shown', async () => {
    const broken = await create(Broken, 'picker-dialog');
    await expect(broken.present()).rejects.toThrow('broken');
    await ask('Save?');
    await shows('Save?');
  });
});
