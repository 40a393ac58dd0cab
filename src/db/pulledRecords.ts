import { newListeners } from './listeners';

const pulls = newListeners();

/** Says from now on when a pull has ended that changed what is on the phone, until the returned function is called. */
export const onPulledRecords = pulls.add;

/** Called by the pull, also by one that broke off half-way. */
export const tellPulledRecords = pulls.tell;
