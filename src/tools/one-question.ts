import type { FactoryProvider } from '@angular/core';
import { AlertController, ModalController, PopoverController } from '@ionic/angular';

type Dialog = HTMLIonAlertElement | HTMLIonModalElement | HTMLIonPopoverElement;
type Kind = 'Alert' | 'Modal' | 'Popover';
interface Controller {
  create(options?: object): Promise<Dialog>;
  dismiss(data?: unknown, role?: string, id?: string): Promise<boolean>;
  getTop(): Promise<Dialog | undefined>;
}

/**
 * One question at a time, whichever screens ask: every dialog of the app passes here. Over an alert, a
 * menu or a picker comes nothing; these close before anything else is asked on their behalf. All other
 * dialogs are screens, over which questions may come.
 */
export function askInTurn(): FactoryProvider[] {
  /** On view or waiting, in their order. */
  const asked = new Set<Dialog>();
  /** Answered, and on their way out: what is asked now comes after them. */
  const leaving = new WeakSet<Dialog>();
  // Whoever goes back in a browser leaves the screen that asked: its answer would meet nobody there.
  addEventListener('popstate', () => {
    for (const dialog of asked) if (dialog.backdropDismiss) void dialog.dismiss();
  });

  const present = async (dialog: Dialog, kind: Kind, show: () => Promise<void>) => {
    const others = [...asked];
    const question = others.findLast(isQuestion);
    const staying = others.filter((other) => !leaving.has(other));
    const isAsked = staying.some((other) => getContent(other) === getContent(dialog));
    // A picker or a menu answers a tap: whoever still wants it taps again.
    const isLate = kind !== 'Alert' && isQuestion(dialog) && staying.some(isQuestion);
    if (isAsked || isLate) return giveUp(dialog, kind);
    asked.add(dialog);
    dialog.addEventListener(`ion${kind}WillDismiss`, () => leaving.add(dialog), { once: true });
    dialog.addEventListener(`ion${kind}DidDismiss`, () => asked.delete(dialog), { once: true });
    try {
      await question?.onDidDismiss();
      // Workaround (@ionic/angular 9.0): dialogs lie as they were made. Without this, one that has waited is covered.
      dialog.parentElement?.append(dialog);
      await show();
    } catch (error) {
      giveUp(dialog, kind);
      throw error;
    }
  };

  const provide = (kind: Kind, token: new () => unknown): FactoryProvider => ({
    provide: token,
    useFactory: () => {
      const controller = new token() as Controller;
      const create = controller.create.bind(controller);
      controller.create = async (options) => {
        const dialog = await create(options);
        const show = dialog.present.bind(dialog);
        dialog.present = () => present(dialog, kind, show);
        return dialog;
      };
      // Workaround (@ionic/angular 9.0): to close what has not opened fails. Without this, so does a quick back button.
      const dismiss = controller.dismiss.bind(controller);
      controller.dismiss = async (...answer) =>
        (await controller.getTop()) ? dismiss(...answer) : false;
      return controller;
    },
  });
  return [
    provide('Alert', AlertController),
    provide('Modal', ModalController),
    provide('Popover', PopoverController),
  ];
}

function isQuestion(dialog: Dialog): boolean {
  return !dialog.matches('ion-modal:not(.picker-dialog)');
}

function getContent(dialog: Dialog): unknown {
  const { component, header, subHeader, message } = dialog as HTMLIonModalElement &
    Partial<Pick<HTMLIonAlertElement, 'header' | 'subHeader' | 'message'>>;
  return component ?? [header, subHeader, message].join('\n');
}

/** Whoever waits for its end, or will, hears what he would hear had the user closed it. */
function giveUp(dialog: Dialog, kind: Kind): void {
  for (const moment of ['WillDismiss', 'DidDismiss']) {
    dialog.dispatchEvent(new CustomEvent(`ion${kind}${moment}`, { detail: {} }));
  }
  dialog.onWillDismiss = dialog.onDidDismiss = async () => ({});
  dialog.remove();
}
