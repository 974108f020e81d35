import { hideScreensBehind } from './layers';

it('lets the screens be heard again after two dialogs that leave at the same moment', () => {
  document.body.innerHTML =
    '<ion-split-pane><ion-router-outlet></ion-router-outlet></ion-split-pane><ion-modal></ion-modal><ion-alert></ion-alert>';
  const find = (name: string) => document.querySelector(name)!;
  const tell = (name: string, event: string) => find(name).dispatchEvent(new Event(event));
  hideScreensBehind();
  tell('ion-modal', 'ionModalWillPresent');
  tell('ion-alert', 'ionAlertWillPresent');
  expect(find('ion-split-pane').hasAttribute('inert')).toBe(true);
  // Ionic does this, and takes it back when it sees the last one leave.
  find('ion-router-outlet').setAttribute('aria-hidden', 'true');
  tell('ion-modal', 'ionModalWillDismiss');
  tell('ion-alert', 'ionAlertWillDismiss');
  expect(document.body.innerHTML).not.toMatch(/inert|<ion-router-outlet aria-hidden/);
});
