/** What somebody comes for who has no shop of their own. */
export type PageWithoutShop = 'PendingInvitations' | 'ReseauTabs';

/** `leadsTo`: the page for which the person signs in, unless a shop with a name turns out to be theirs. */
export interface NumberSignIn {
  phoneNumber: string;
  leadsTo?: PageWithoutShop;
}

export type AccountsParams = {
  Bootstrap: undefined;
  Phone: { selectedCountryDialCode: string } | undefined;
  CountryPicker: undefined;
  Otp: NumberSignIn;
  PasswordLogin: NumberSignIn;
  EntreeSorimo: undefined;
  LoginPseudo: undefined;
};
