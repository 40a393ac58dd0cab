export type AccountsParams = {
  Bootstrap: undefined;
  Phone: { selectedCountryDialCode: string } | undefined;
  CountryPicker: undefined;
  Otp: { phoneNumber: string };
  PasswordLogin: { phoneNumber: string };
  EntreeSorimo: undefined;
  LoginPseudo: undefined;
};
