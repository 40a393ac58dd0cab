/** Finds the number of a document on the page, where invisible signs keep it on one line. */
export const documentNumber = (number: string): RegExp => new RegExp(number.replaceAll('-', '-\\u2060?'));
