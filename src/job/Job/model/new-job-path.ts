/** Where a job is made on the device. The screens below it work on its draft, not on a stored job. */
export const NEW_JOB_PATH = 'JobLists/create';
