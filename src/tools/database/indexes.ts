/** The columns by which queries join and filter. */
const indexedColumns: Record<string, string[]> = {
  changeLog: ['objectGuid', 'primaryReferenceGuid', 'synced'],
  component: ['unitGuid'],
  counterHistory: ['counterGuid'],
  expectedFault: ['unitGuid'],
  item: ['unitGuid'],
  itemLocation: ['parentLocationGuid', 'warehouseGuid'],
  itemWarehouse: ['guidForMainObject', 'guidForReferencedObject'],
  job: ['componentGuid', 'createdOnClient', 'jobHistoryGuid', 'mainJobGuid'],
  jobDocumentLink: ['jobGuid'],
  jobExpectedFault: ['jobGuid'],
  jobFormTemplate: ['formGuid', 'guidForMainObject'],
  jobHistoryItem: ['itemGuid', 'jobHistoryGuid'],
  jobHistoryPicture: ['jobHistoryGuid', 'parentGuid'],
  jobHistoryResource: ['jobHistoryGuid'],
  jobHistoryResponse: ['jobHistoryGuid'],
  jobItem: ['itemGuid', 'jobGuid'],
  jobJobGroup: ['jobGuid'],
  jobMSDocument: ['jobGuid'],
  jobMSDocumentCache: ['jobMSDocumentGuid'],
  jobProcedure: ['jobGuid'],
  jobProcedureDocumentLink: ['jobProcedureGuid'],
  jobResource: ['jobGuid'],
  jobTemplate: ['unitGuid'],
  jobTemplateJobGroup: ['jobTemplateGuid'],
  jobTemplateResource: ['jobTemplateGuid'],
  kolvaneForm: ['changedOnIpad', 'draft'],
  kolvaneFormResponse: ['kolvaneFormGuid'],
  kolvaneFormSignature: ['kolvaneFormGuid'],
  measurementHistory: ['measurementGuid'],
  photo: ['kolvaneFormGuid'],
  resource: ['unitGuid'],
  user: ['unitGuid'],
};

export const databaseIndexes: { table: string; columns: string[] }[] = [
  ...Object.entries(indexedColumns).flatMap(([table, columns]) =>
    columns.map((column) => ({ table, columns: [column] })),
  ),
  // The key of this table leads from a job to its lists; this leads back.
  { table: 'job_job_lists_job_list', columns: ['jobListGuid', 'jobGuid'] },
  // Forms are long: the lists find and count theirs here, without reading one.
  {
    table: 'kolvaneForm',
    columns: [
      'createUserGuid',
      'deletedInApp',
      'forceSubmitted',
      'status',
      'formTemplateGuid',
      'formtemplateUnitGuid',
      'unitGuid',
      'guid',
    ],
  },
];
