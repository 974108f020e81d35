/** Filters of the forms overview. The number is stored: 3 belongs to no filter. */
export enum OverviewFilterType {
  InProgress = 0,
  Draft = 1,
  Submitted = 2,
  Rejected = 4,
}

/** Sections of the side menu, stored by number. */
export enum SideMenuPage {
  Jobs = 0,
  Measurements = 1,
  Forms = 2,
  Counters = 3,
  Stock = 4,
  MoveComponent = 5,
}

/** State of one step of a synchronization run. */
export enum SynchronizationResultType {
  NotStarted = 0,
  Running = 1,
  Success = 2,
  Warning = 3,
  Error = 4,
}

/** Approval status of a filled-in form, as the server names it. */
export enum FormStatus {
  Open = 'Open',
  AwaitingApproval = 'AwaitingApproval',
  Approved = 'Approved',
  Rejected = 'Rejected',
}

/** Kind of a synchronization run. */
export enum SynchronizationType {
  None = 0,
  TestConnection = 1,
  RetrieveUnits = 2,
  Synchronize = 4,
  Submit = 5,
  PrintForm = 6,
}

/** Only `Error` is sent as a crash report; only `Warning` lets a synchronization step end as a warning. */
export enum ErrorSeverity {
  Error = 0,
  Warning = 1,
  Info = 2,
}

export enum WizardSaveType {
  SaveForm = 0,
  SaveSubmit = 1,
}

/** Kind of a form's field, and of a column of a table field. */
export enum FieldFormFieldsTypeColumnTypes {
  StaticText = 'StaticText',
  InputText = 'InputText',
  InputTextM = 'InputTextM',
  Number = 'Number',
  DateTimePicker = 'DateTimePicker',
  Checkbox = 'Checkbox',
  ListOfValues = 'ListOfValues',
  Dropdown = 'Dropdown',
  PictureArea = 'PictureArea',
  SectionHeader = 'SectionHeader',
  StaticTextTextBox = 'StaticTextTextBox',
  Signature = 'Signature',
  Table = 'Table',
  String = 'String',
  Date = 'Date',
  Numeric = 'Numeric',
  /** Set by the device on the sum row of a column; the server never sends it. */
  Sum = 'Sum',
}

/** Date format of a form's date field or date column. The three Y are the server's spelling. */
export enum DateFormatTypes {
  YYYYMMDDHHMM = 'YYYYMMDDHHMM',
  YYYYMMDDHHMMSS = 'YYYYMMDDHHMMSS',
  DDMMYYY = 'DDMMYYY',
  LocalizationDate = 'LocalizationDate',
  DDMMYYYHHMM = 'DDMMYYYHHMM',
  LocalizationDateTime = 'LocalizationDateTime',
  DDMMYYYHHMMSS = 'DDMMYYYHHMMSS',
  LocalizationDateLongTime = 'LocalizationDateLongTime',
  YYYYMMDD = 'YYYYMMDD',
}

/** Side of today on which a form's date field is limited. */
export enum DynamicDateType {
  BeforeToday = 'BeforeToday',
  AfterToday = 'AfterToday',
}

export enum DocumentType {
  None = 0,
  File = 1,
  Link = 2,
  Folder = 3,
}

/** Value of a job's column `createStatus`. */
export enum JobCreateStatus {
  Standard = 0,
  Temporary = 1,
  /** Made on this device and not yet accepted by the server. */
  New = 2,
  /** Made on this device and accepted by the server. */
  Closed = 3,
}
