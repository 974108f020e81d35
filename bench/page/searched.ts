/** Words in the names of the sample data: one for each round. */
export const SEARCHED = ['pump', 'valve', 'motor', 'fan', 'filter'];
