/*
 * Gives the help cards for the screens on selling, booking, ordering and reviewing, with French
 * and English side by side. It is plain data with no logic: guides.ts spreads the object into
 * `GUIDES`, where `getGuide` finds a list by screen name, picks one language and returns the cards
 * in the order written here. A key must therefore match the name passed to `getGuide` letter for
 * letter, or the screen falls back to the general help card. The texts describe what buttons do
 * and what is allowed, such as one reply per review, but nothing here enforces it, so they must be
 * reworded when a screen changes.
 */
import type { Guides } from '../guideTypes';

/**
 * `satisfies` checks icons and both languages against `Guides` yet keeps the exact keys in the
 * type, which an annotation would widen to any string. For 'LeaveReview' in 'en', `getGuide`
 * returns two cards, "Rate your purchase" and then "One by one"; 'ExternalContentBrowser' gives
 * one. Keep at least one card per key: an empty list passes the type check and would reach the
 * screen as no cards, because the fallback replaces a missing list, not an empty one. French texts
 * use the curved ’ since a straight one would end the single-quoted string.
 */
export const shopGuides = {
  Calendar: [
    {
      icon: 'calendar-outline',
      title: { fr: 'Votre semaine', en: 'Your week' },
      text: {
        fr: 'Touchez un jour pour voir ses créneaux. Les flèches changent de semaine.',
        en: 'Touch a day to see its slots. The arrows change the week.',
      },
    },
    {
      icon: 'lock-closed-outline',
      title: { fr: 'Bloquer une heure', en: 'Block an hour' },
      text: {
        fr: '« Bloquer un créneau » réserve une heure. Marquée occupée, personne ne peut la prendre.',
        en: '"Block a slot" keeps an hour. Marked as busy, nobody can book it.',
      },
    },
  ],
  BoutiqueManage: [
    {
      icon: 'storefront-outline',
      title: { fr: 'Votre boutique en ligne', en: 'Your online shop' },
      text: {
        fr: 'Ici vous réglez ce que vos clients voient : articles, avis, agenda et couleurs.',
        en: 'Here you set what customers see: items, reviews, calendar and colours.',
      },
    },
    {
      icon: 'pricetag-outline',
      title: { fr: 'Un article', en: 'An item' },
      text: {
        fr: 'Touchez un article pour lui donner une catégorie, des liens ou un prix de réservation.',
        en: 'Touch an item to give it a category, links or a booking price.',
      },
    },
  ],
  ReviewsManagement: [
    {
      icon: 'star-outline',
      title: { fr: 'Ce que disent vos clients', en: 'What customers say' },
      text: {
        fr: 'Les avis sur votre commerce, vos articles et vos employés sont réunis ici.',
        en: 'Reviews of your business, your items and your employees are all here.',
      },
    },
    {
      icon: 'chatbubble-outline',
      title: { fr: 'Répondre', en: 'Reply' },
      text: {
        fr: 'Écrivez sous un avis, puis touchez « Envoyer ». On ne répond qu’une fois.',
        en: 'Write under a review, then touch "Send". You can reply only once.',
      },
    },
  ],
  VisageBoutique: [
    {
      icon: 'color-palette-outline',
      title: { fr: 'Trois visages', en: 'Three looks' },
      text: {
        fr: 'Choisissez les couleurs que vos clients verront dans votre boutique.',
        en: 'Choose the colours that customers will see in your shop.',
      },
    },
    {
      icon: 'checkmark-circle-outline',
      title: { fr: 'Enregistrer', en: 'Save' },
      text: {
        fr: 'Touchez un visage, puis le bouton en bas pour l’enregistrer.',
        en: 'Touch a look, then the button at the bottom to save it.',
      },
    },
  ],
  Commander: [
    {
      icon: 'cart-outline',
      title: { fr: 'Vérifiez votre commande', en: 'Check your order' },
      text: {
        fr: 'Changez les quantités avec − et +, puis choisissez le jour de livraison.',
        en: 'Change quantities with − and +, then choose the delivery day.',
      },
    },
    {
      icon: 'wallet-outline',
      title: { fr: 'Payez comme vous voulez', en: 'Pay as you like' },
      text: {
        fr: 'Payez tout de suite ou à la livraison. Le bouton du bas envoie la commande.',
        en: 'Pay at once or on delivery. The button at the bottom sends the order.',
      },
    },
  ],
  DemanderCheckout: [
    {
      icon: 'calendar-outline',
      title: { fr: 'Dites quand', en: 'Say when' },
      text: {
        fr: 'Choisissez le jour et l’heure, et ajoutez ce que le commerçant doit savoir.',
        en: 'Choose the day and the hour, and add what the merchant should know.',
      },
    },
    {
      icon: 'checkmark-circle-outline',
      title: { fr: 'Demander ou réserver', en: 'Ask or reserve' },
      text: {
        fr: 'Envoyez une demande, ou réservez avec un acompte quand le service le permet.',
        en: 'Send a request, or reserve with a deposit where the service allows it.',
      },
    },
  ],
  LeaveReview: [
    {
      icon: 'star-outline',
      title: { fr: 'Notez votre achat', en: 'Rate your purchase' },
      text: {
        fr: 'Touchez les étoiles, ajoutez un mot si vous voulez, puis confirmez.',
        en: 'Touch the stars, add a word if you like, then confirm.',
      },
    },
    {
      icon: 'list-outline',
      title: { fr: 'Chacun à part', en: 'One by one' },
      text: {
        fr: 'Vous pouvez noter le commerce, la personne et chaque article.',
        en: 'You can rate the business, the person and each item.',
      },
    },
  ],
  ExternalContentBrowser: [
    {
      icon: 'globe-outline',
      title: { fr: 'Une page du web', en: 'A page of the web' },
      text: {
        fr: 'Cette page vient d’un autre site. La flèche en haut vous ramène à SORIMO.',
        en: 'This page comes from another site. The arrow at the top brings you back to SORIMO.',
      },
    },
  ],
} satisfies Guides;
