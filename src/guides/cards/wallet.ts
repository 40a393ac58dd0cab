/*
 * Supplies the bilingual help cards for the money screens: balance, top-up, withdrawal, secret
 * code, history and transfers to a business. The lists take the same path as the other card sets,
 * through `GUIDES` to `getGuide`, which keeps their order, so steps such as amount, then number,
 * then code must be written in the order the user meets them. Amounts, digit counts and button
 * names are fixed words here, not values read from the code that applies them. A change to such a
 * rule has to be carried into these texts by hand, in both languages.
 */
import type { Guides } from '../guideTypes';

/**
 * The code length of 6 is written out under 'RetirerArgent', 'CodeRetrait' and 'CodeSecret', once
 * also as "sixth", and the minimum of 100 F under 'VirementCommerce'; change all mentions
 * together. Quoted words such as « Retirer » and "Withdraw" refer to buttons, so each language has
 * to quote the label shown in that language. Key names must stay unique across the card files:
 * `GUIDES` spreads this object before the balance, kingdom and programme cards, so the same key
 * there would replace the whole list from here, not add to it. 'RetirerArgent' and 'RetirerSolde'
 * are separate keys for the wallet and the business balance.
 */
export const walletGuides = {
  Portefeuille: [
    {
      icon: 'wallet-outline',
      title: { fr: 'Votre argent', en: 'Your money' },
      text: {
        fr: 'En haut, votre solde. « Retirable » peut sortir ; le cashback se dépense dans SORIMO.',
        en: 'At the top, your balance. "Withdrawable" can leave; cashback is spent in SORIMO.',
      },
    },
    {
      icon: 'swap-vertical-outline',
      title: { fr: 'Ajouter ou retirer', en: 'Add or withdraw' },
      text: {
        fr: '« Ajouter » fait entrer de l’argent. « Retirer » l’envoie sur votre Mobile Money.',
        en: '"Add" brings money in. "Withdraw" sends it to your mobile money.',
      },
    },
    {
      icon: 'list-outline',
      title: { fr: 'Suivre chaque franc', en: 'Follow every franc' },
      text: {
        fr: 'Touchez un mouvement pour voir d’où vient l’argent, ou où il va.',
        en: 'Touch an operation to see where the money comes from, or where it goes.',
      },
    },
  ],
  AjouterArgent: [
    {
      icon: 'cash-outline',
      title: { fr: 'Le montant', en: 'The amount' },
      text: {
        fr: 'Écrivez ce que vous voulez recevoir. Les frais s’affichent avant de payer.',
        en: 'Write what you want to receive. The fee is shown before you pay.',
      },
    },
    {
      icon: 'phone-portrait-outline',
      title: { fr: 'Mobile Money ou carte', en: 'Mobile money or card' },
      text: {
        fr: 'Choisissez le pays, le réseau et le numéro qui paie, ou payez par carte.',
        en: 'Choose the country, the network and the number that pays, or pay by card.',
      },
    },
    {
      icon: 'checkmark-circle-outline',
      title: { fr: 'Validez', en: 'Approve' },
      text: {
        fr: 'Touchez « Payer », puis tapez votre code Mobile Money sur votre téléphone.',
        en: 'Tap "Pay", then type your mobile money code on your phone.',
      },
    },
  ],
  RetirerArgent: [
    {
      icon: 'cash-outline',
      title: { fr: 'Combien retirer', en: 'How much' },
      text: {
        fr: 'Écrivez le montant que vous voulez recevoir. Les frais s’affichent dessous.',
        en: 'Write the amount that you want to receive. The fee is shown below.',
      },
    },
    {
      icon: 'phone-portrait-outline',
      title: { fr: 'Vers quel numéro', en: 'To which number' },
      text: {
        fr: 'Choisissez le réseau et vérifiez bien le numéro : l’argent part là.',
        en: 'Choose the network and check the number well: the money goes there.',
      },
    },
    {
      icon: 'lock-closed-outline',
      title: { fr: 'Votre code secret', en: 'Your secret code' },
      text: {
        fr: 'Touchez « Retirer », puis tapez vos 6 chiffres. L’argent part aussitôt.',
        en: 'Tap "Withdraw", then type your 6 digits. The money leaves at once.',
      },
    },
  ],
  CodeRetrait: [
    {
      icon: 'eye-outline',
      title: { fr: 'Vérifiez d’abord', en: 'Check first' },
      text: {
        fr: 'Relisez le montant et le numéro. La flèche en haut vous ramène pour corriger.',
        en: 'Read the amount and the number again. The arrow at the top lets you correct them.',
      },
    },
    {
      icon: 'keypad-outline',
      title: { fr: 'Vos 6 chiffres', en: 'Your 6 digits' },
      text: {
        fr: 'Au sixième chiffre, l’argent part. Ne donnez ce code à personne.',
        en: 'At the sixth digit, the money leaves. Give this code to nobody.',
      },
    },
  ],
  CodeSecret: [
    {
      icon: 'keypad-outline',
      title: { fr: 'Un code à vous', en: 'A code of your own' },
      text: {
        fr: 'Choisissez 6 chiffres faciles à retenir pour vous, difficiles à deviner.',
        en: 'Choose 6 digits that are easy for you to remember and hard to guess.',
      },
    },
    {
      icon: 'lock-closed-outline',
      title: { fr: 'Gardez-le secret', en: 'Keep it secret' },
      text: {
        fr: 'Il protège vos retraits. SORIMO ne vous le demandera jamais au téléphone.',
        en: 'It protects your withdrawals. SORIMO will never ask you for it by phone.',
      },
    },
  ],
  HistoriquePm: [
    {
      icon: 'list-outline',
      title: { fr: 'Tous vos mouvements', en: 'All your operations' },
      text: {
        fr: 'Ils sont rangés par jour. Touchez-en un pour voir le détail.',
        en: 'They are listed day by day. Touch one to see its details.',
      },
    },
    {
      icon: 'filter-outline',
      title: { fr: 'Trier', en: 'Filter' },
      text: {
        fr: 'En haut, ne gardez que les entrées, les sorties ou ce qui est en attente.',
        en: 'At the top, keep only what came in, what went out or what is pending.',
      },
    },
  ],
  OperationPm: [
    {
      icon: 'receipt-outline',
      title: { fr: 'Une opération', en: 'One operation' },
      text: {
        fr: 'Son état, sa date et sa référence. Donnez la référence si vous demandez de l’aide.',
        en: 'Its state, date and reference. Give the reference when you ask for help.',
      },
    },
  ],
  ProtectionPm: [
    {
      icon: 'shield-checkmark-outline',
      title: { fr: 'Votre argent est gardé', en: 'Your money is safe' },
      text: {
        fr: 'Lisez ici ce qui protège votre porte-monnaie, même si on vole votre téléphone.',
        en: 'Read here what protects your wallet, even if your phone is stolen.',
      },
    },
  ],
  VirementCommerce: [
    {
      icon: 'storefront-outline',
      title: { fr: 'Vers votre commerce', en: 'To your business' },
      text: {
        fr: 'Passez de l’argent de votre porte-monnaie au solde de votre commerce, sans frais.',
        en: 'Move money from your wallet to the balance of your business, for free.',
      },
    },
    {
      icon: 'swap-horizontal-outline',
      title: { fr: 'Virer', en: 'Transfer' },
      text: {
        fr: 'Écrivez le montant, 100 F au moins, puis touchez « Virer ».',
        en: 'Write the amount, at least 100 F, then tap "Transfer".',
      },
    },
  ],
  RetirerSolde: [
    {
      icon: 'cash-outline',
      title: { fr: 'L’argent du commerce', en: 'The business’s money' },
      text: {
        fr: 'Écrivez le montant que vous voulez recevoir. Les frais s’affichent dessous.',
        en: 'Write the amount that you want to receive. The fee is shown below.',
      },
    },
    {
      icon: 'phone-portrait-outline',
      title: { fr: 'Vérifiez le numéro', en: 'Check the number' },
      text: {
        fr: 'L’argent part vers ce numéro. Touchez « Retirer », puis tapez votre code secret.',
        en: 'The money goes to this number. Tap "Withdraw", then type your secret code.',
      },
    },
  ],
} satisfies Guides;
