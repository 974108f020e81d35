import type { Screen } from './pane-routes';

const wizardIn = (list: string, guarded?: Screen['guarded']): Screen => ({
  path: `${list}FormWizardPage/:id`,
  load: () => import('@/forms/pages/form-wizard/form-wizard.page').then((m) => m.FormWizardPage),
  guarded,
});
/** Pages on top of the open form, for one of its fields. */
const onForm = (path: string, load: Screen['load']): Screen => ({
  path: `FormWizardPage/:id/${path}`,
  load,
  guarded: 'in detail pane',
});

/** The lists of forms, and one form, opened from wherever forms are listed. */
export const formScreens: readonly Screen[] = [
  {
    path: 'FormCategoryList',
    load: () =>
      import('@/forms/pages/form-lists/form-category-list.component').then(
        (m) => m.FormCategoryListComponent,
      ),
    only: 'list',
  },
  {
    path: 'FormCategory',
    load: () =>
      import('@/forms/pages/form-lists/form-category.component').then(
        (m) => m.FormCategoryComponent,
      ),
    only: 'list',
  },
  wizardIn('', 'always'),
  ...['JobFormTemplates', 'JobActivationForms', 'JobCompletionForms'].map((list) =>
    wizardIn(`JobList/:jobListGuid/Job/:jobGuid/${list}/`, 'always'),
  ),
  // Forms of finished jobs are only looked at.
  ...[
    'JobList/:jobListGuid/Job/:jobGuid/JobJobHistoryView',
    'JobList/:jobListGuid/Job/:jobGuid/Component/ComponentJobHistoryView',
    'MoveComponentSearch/:componentGuid/Component/ComponentJobHistoryView',
  ].map((history) => wizardIn(`${history}/:jobHistoryGuid/FormTemplates/`)),

  onForm('FormFieldDropdownSubPagePage', () =>
    import('@/forms/pages/form-field-dropdown-sub-page.page').then(
      (m) => m.FormFieldDropdownSubPagePage,
    ),
  ),
  onForm('KolvaneFormTable/:IsReadOnly', () =>
    import('@/forms/pages/form-field-table-subpage.page').then(
      (m) => m.FormFieldTableSubpageComponent,
    ),
  ),
  onForm('KolvaneFormTable/:IsReadOnly/FormFieldDropdownTableSubPagePage', () =>
    import('@/forms/pages/form-field-dropdown-table-sub-page.page').then(
      (m) => m.FormFieldDropdownTableSubPagePage,
    ),
  ),
  onForm('FormFieldSignatureSubPageComponent/:IsReadOnly', () =>
    import('@/forms/pages/form-field-signature-subpage.page').then(
      (m) => m.FormFieldSignatureSubPageComponent,
    ),
  ),
  onForm('PhotosPage/:IsReadOnly', () =>
    import('@/forms/pages/photos.page').then((m) => m.PhotosPage),
  ),
  onForm('KolvaneFormResponsePage', () =>
    import('@/forms/pages/kolvane-form-response.page').then((m) => m.KolvaneFormResponsePage),
  ),
];
