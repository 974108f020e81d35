export enum EventTopic {
  RefreshJob = 'job:refresh',
  MenuOpened = 'menu:opened',
  MenuWillClose = 'menu:will:close',
  SaveFormChanges = 'form:saveChanges',
  FormChange = 'form:change',
  ValidateField = 'dropdown:validate',
  QuickGuideChange = 'QuickGuide:change',
  ReopenForm = 'Reopen:Form',
  RefreshSideMenu = 'Sidemenu:Refresh',
  FilterChanged = 'filter:changed',
  SideMenuChanged = 'Sidemenu:changed',
  EnterSubPage = 'enter:subPage',
  RefreshLeftPanel = 'leftPanel:refresh',
  /** One user leaves, or another one has come. */
  UserChanged = 'user:changed',
  KeyboardClosing = 'keyboard:closing',
  PendingJobListChanges = 'joblist:changes',
  DatabaseInitialized = 'database:initialized',
  ErrorEventIdAvailable = 'error:eventIdAvailable',
}

/** What a topic brings along; every other topic is published without arguments. */
interface TopicArguments {
  [EventTopic.RefreshJob]: [jobGuid: string];
  /** The reported error itself, now carrying `eventId`. */
  [EventTopic.ErrorEventIdAvailable]: [error: unknown];
}

export type EventArguments<T extends EventTopic> = T extends keyof TopicArguments
  ? TopicArguments[T]
  : [];
