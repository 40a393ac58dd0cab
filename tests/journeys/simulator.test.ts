/*
 * Takes one phone through the simulator, from the administrator's sign-in to an empty balance. The
 * page is worked by its buttons, while the test reaches into the same service's database to set
 * how the operator answers and to read the ledger. The steps build on each other: 12 500 is
 * deposited, stays untouched by the simulated sales, falls to 10 000 and then to 0, so moving one
 * step changes what the later ones expect.
 */
import type { ServiceDatabase } from '../../local-service/database';
import { accounts, balanceOf } from '../../local-service/wallet/ledger';
import { setOperator } from '../../local-service/wallet/operators';
import { addShop, openSignedIn } from './support/employees';
import { PASSWORD } from './support/people';
import { read, type } from './support/screen';
import { loseNextReply, openRoute, openService, type Phone, photograph } from './support/world';

const administrator = {
  ...{ username: 'chef', password: 'Kpalime-Lome-2026', pin: '271828' },
  phoneNumber: '+22997000000',
};
const SMS_CODE = '482915';

let db: ServiceDatabase;

beforeAll(async () => {
  db = (await openService({ administrator, code: SMS_CODE })).db;
});

/**
 * A name can occur more than once, as "Retirer" does, which opens the form and later answers the
 * dialog. Playwright refuses to click when several elements match, so the last one in the document
 * is taken.
 */
const press = ({ page }: Phone, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();

/**
 * Waits for the button before the picture is taken; the click would wait too, but by then the
 * dialog might be missing from the photograph.
 */
async function answer(phone: Phone, name: string): Promise<void> {
  await phone.page.getByRole('button', { name, exact: true }).last().waitFor();
  await photograph(phone, `simulator-dialog-${name}`);
  await press(phone, name);
}

test('an administrator gets in, and moves the money of the founder alone: once, whatever the line does', async () => {
  const shop = await addShop('Chez Awa');
  const { ownerId } = shop;
  // Asks the ledger afresh on each call, so the checks see what is booked and not what the page
  // shows.
  const held = () => balanceOf(db, accounts.simulation(ownerId));
  const phone = await openSignedIn(shop);
  const { page } = phone;

  await openRoute(phone, 'Settings', { businessId: shop.businessId, userId: ownerId });
  await page.getByText('Awa', { exact: true }).click({ clickCount: 7 });
  await type(phone, 'Identifiant', administrator.username);
  await type(phone, 'Mot de passe', 'Marche2025!');
  await press(phone, 'Se connecter');
  await read(phone, 'Identifiant ou mot de passe incorrect.');
  await photograph(phone, 'simulator-sign-in');
  // Only the password is typed again: the refused attempt has to leave the identifier in its
  // field.
  await type(phone, 'Mot de passe', administrator.password);
  await press(phone, 'Se connecter');
  await read(phone, 'Code envoyé au •••• 00');
  await type(phone, 'Code reçu par SMS', SMS_CODE);
  await photograph(phone, 'simulator-sms');
  await press(phone, 'Vérifier');
  const pin = page.getByLabel('Code du simulateur');
  await pin.fill('000000');
  await press(phone, 'Valider');
  await read(phone, 'Code incorrect.');
  await photograph(phone, 'simulator-code');
  await pin.fill(administrator.pin);
  await press(phone, 'Valider');

  // With null the operator gives no answer yet, so the deposit below is sent but stays waiting
  // until its answer is written into the table.
  setOperator(db, null);
  await press(phone, 'Déposer');
  await type(phone, /^Montant à déposer/, '12 500');
  await press(phone, 'Confirmer le dépôt');
  await read(phone, /^Le fondateur doit d'abord enregistrer/);
  await answer(phone, 'Configurer');
  await press(phone, 'Configurer');
  await type(phone, 'Numéro de téléphone', '97000000');
  await type(phone, 'Mot de passe de votre compte', PASSWORD);
  await press(phone, 'Enregistrer');
  await read(phone, /a bien été enregistré/);
  await answer(phone, 'OK');
  await press(phone, 'Retour');
  // The amount isn't typed again, so the form has to keep it through the detour to the settings.
  await press(phone, 'Confirmer le dépôt');
  await read(phone, 'Demande envoyée');
  await answer(phone, 'OK');
  await press(phone, 'Déposer');
  await page.getByRole('link', { name: 'Vérifier le statut' }).click();
  await read(phone, /^1 dépôt/);
  await photograph(phone, 'simulator-deposit-waits');
  // The operator answers in the end.
  db.exec(`UPDATE wallet_payments SET answer = 'SUCCESSFUL'`);
  await page.getByRole('link', { name: 'Vérifier le statut' }).click();
  // The dot accepts whatever character separates the thousands, such as a narrow or unbreakable
  // space.
  await read(phone, /^12.500 XOF$/);

  await press(phone, 'Vendre rapidement');
  await type(phone, /^Taux/, '0,5');
  await photograph(phone, 'simulator-settings');
  await press(phone, 'Confirmer');
  await read(phone, '10 transactions générées');
  await read(phone, /^Commission ajoutée.: 611,1/);
  await photograph(phone, 'simulator-run');

  await press(phone, 'Réglages avancés');
  await press(phone, 'Démarrer le mode continu');
  await read(phone, /passages générés/);
  await photograph(phone, 'simulator-continuous');
  await press(phone, 'Arrêter le mode continu');
  // The start button comes back once the continuous mode has ended, so the balance is read after
  // the last pass. It must still be the whole deposit: simulated sales book nothing on this
  // account.
  await page.getByRole('button', { name: 'Démarrer le mode continu' }).waitFor();
  expect(held()).toBe(12_500);

  setOperator(db, 'SUCCESSFUL');
  await press(phone, 'Retirer');
  await type(phone, /^Montant en XOF/, ',');
  await press(phone, 'Confirmer le retrait');
  await read(phone, 'Montant de retrait invalide.');
  await type(phone, /^Montant en XOF/, '2 500');
  await loseNextReply(phone, '/referral-simulation/withdraw');
  // The first reply gets lost after the service has booked the withdrawal, so the page reports no
  // connection while the ledger already stands at 12 500 - 2 500 = 10 000. Confirming again must
  // end in success without booking a second time, which would leave 7 500.
  for (const outcome of [/^Connexion impossible/, /^2.500 XOF envoyé/]) {
    await press(phone, 'Confirmer le retrait');
    await read(phone, /^Retirer 2.500 XOF/);
    await answer(phone, 'Retirer');
    await read(phone, outcome);
    expect(held()).toBe(10_000);
  }
  await answer(phone, 'OK');
  await read(phone, /^10.000 XOF$/);

  await press(phone, 'Retirer');
  await photograph(phone, 'simulator-withdrawal');
  // No amount is typed here: the form itself has to offer the full 10 000 that is left.
  await press(phone, 'Confirmer le retrait');
  await read(phone, /^Retirer 10.000 XOF/);
  await answer(phone, 'Retirer');
  await read(phone, /^10.000 XOF envoyé/);
  expect(held()).toBe(0);
});
