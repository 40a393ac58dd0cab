import { accountsTexts } from './accounts';
import { balanceTexts } from './balance';
import { businessMapTexts } from './businessMap';
import { catalogueTexts } from './catalogue';
import { checkoutTexts } from './checkout';
import { commonTexts } from './common';
import { contactsTexts } from './contacts';
import { conversationTexts } from './conversation';
import { economyTexts } from './economy';
import { homeTexts } from './home';
import { kingdomTexts } from './kingdom';
import { messagingTexts } from './messaging';
import { networkTexts } from './network';
import { networkOrderTexts } from './networkOrders';
import { offersTexts } from './offers';
import { profileTexts } from './profile';
import { programTexts } from './programs';
import { quotesTexts } from './quotes';
import { salesTexts } from './sales';
import { settingsTexts } from './settings';
import { shellTexts } from './shell';
import { shopTexts } from './shop';
import { teamTexts } from './team';
import { walletTexts } from './wallet';

/** Every text of the app by its key. */
export const TRANSLATIONS = {
  ...commonTexts,
  ...shellTexts,
  ...accountsTexts,
  ...homeTexts,
  ...catalogueTexts,
  ...salesTexts,
  ...shopTexts,
  ...checkoutTexts,
  ...balanceTexts,
  ...programTexts,
  ...profileTexts,
  ...settingsTexts,
  ...teamTexts,
  ...quotesTexts,
  ...networkTexts,
  ...businessMapTexts,
  ...networkOrderTexts,
  ...conversationTexts,
  ...contactsTexts,
  ...economyTexts,
  ...messagingTexts,
  ...offersTexts,
  ...walletTexts,
  ...kingdomTexts,
};

export type TextKey = keyof typeof TRANSLATIONS;
