import type { Guides } from '../guideTypes';

export const networkGuides: Guides = {
  Messagerie: [
    {
      icon: 'chatbubbles-outline',
      title: { fr: 'Vos discussions', en: 'Your chats' },
      text: {
        fr: 'Touchez une discussion pour la lire et répondre. Un point orange signale un nouveau message.',
        en: 'Touch a chat to read it and answer. An orange dot marks a new message.',
      },
    },
    {
      icon: 'add-outline',
      title: { fr: 'Écrire à quelqu’un', en: 'Write to somebody' },
      text: {
        fr: 'Touchez « + » pour trouver vos contacts qui utilisent SORIMO et leur écrire.',
        en: 'Touch "+" to find your contacts who use SORIMO and write to them.',
      },
    },
  ],
  ContactsSorimo: [
    {
      icon: 'people-outline',
      title: { fr: 'Retrouver vos amis', en: 'Find your friends' },
      text: {
        fr: 'Vos contacts déjà sur SORIMO sont en haut de la liste. Touchez « Écrire » pour leur parler.',
        en: 'Your contacts who are on SORIMO are at the top. Touch "Write" to talk to them.',
      },
    },
    {
      icon: 'send-outline',
      title: { fr: 'Inviter les autres', en: 'Invite the others' },
      text: {
        fr: 'Touchez « Inviter » pour leur envoyer un message avec l’adresse de l’application.',
        en: 'Touch "Invite" to send them a message with the address of the app.',
      },
    },
  ],
  ShareToConversation: [
    {
      icon: 'send-outline',
      title: { fr: 'Choisir à qui envoyer', en: 'Choose who gets it' },
      text: {
        fr: 'Touchez la personne ou le commerce : votre message part aussitôt dans sa discussion.',
        en: 'Touch the person or business: your message goes into that chat at once.',
      },
    },
  ],
  ContactProfile: [
    {
      icon: 'person-add-outline',
      title: { fr: 'Garder ce contact', en: 'Keep this contact' },
      text: {
        fr: 'Ajoutez cette personne ou ce commerce à vos clients, pour vos ventes à crédit et vos reçus.',
        en: 'Add this person or business to your customers, for sales on credit and receipts.',
      },
    },
    {
      icon: 'storefront-outline',
      title: { fr: 'Voir sa boutique', en: 'See their shop' },
      text: {
        fr: 'Si ce contact vend en ligne, ouvrez sa boutique d’ici.',
        en: 'If this contact sells online, open their shop from here.',
      },
    },
  ],
  OrderStatus: [
    {
      icon: 'checkmark-done-outline',
      title: { fr: 'Suivre la commande', en: 'Follow the order' },
      text: {
        fr: 'Une étape cochée est faite, avec sa date. Pour une réservation, touchez les conditions pour voir ce qui est remboursé.',
        en: 'A ticked stage is done, with its date. For a reservation, touch the terms to see what is refunded.',
      },
    },
  ],
  ShareLocation: [
    {
      icon: 'location-outline',
      title: { fr: 'Envoyer un lieu', en: 'Send a place' },
      text: {
        fr: 'Touchez la carte ou cherchez un lieu pour placer l’épingle, puis envoyez cette position.',
        en: 'Touch the map or search for a place to set the pin, then send this position.',
      },
    },
  ],
  Livraison: [
    {
      icon: 'navigate-outline',
      title: { fr: 'Trouver le client', en: 'Find the customer' },
      text: {
        fr: 'Le point marque l’endroit exact. « Itinéraire » vous montre le chemin.',
        en: 'The dot marks the exact place. "Directions" shows you the way.',
      },
    },
    {
      icon: 'location-outline',
      title: { fr: 'Pas encore de lieu', en: 'No place yet' },
      text: {
        fr: 'Sans point sur la carte, demandez au client de partager sa position dans votre conversation.',
        en: 'Without a dot on the map, ask the customer to share their place in your conversation.',
      },
    },
  ],
  DecouverteCarte: [
    {
      icon: 'map-outline',
      title: { fr: 'Les commerces autour de vous', en: 'Businesses around you' },
      text: {
        fr: 'Touchez une épingle pour voir la boutique ou le chemin. Un rond avec un nombre en cache plusieurs : touchez-le pour vous approcher.',
        en: 'Touch a pin for the shop or the way there. A disc with a number hides several: touch it to get closer.',
      },
    },
    {
      icon: 'search-outline',
      title: { fr: 'Chercher par le nom', en: 'Search by name' },
      text: {
        fr: 'Écrivez une partie du nom : la carte vous mène au commerce. Déplacez la carte pour en voir d’autres.',
        en: 'Write a part of the name: the map takes you to the business. Move the map to see others.',
      },
    },
  ],
  Complaint: [
    {
      icon: 'flag-outline',
      title: { fr: 'Signaler un problème', en: 'Report a problem' },
      text: {
        fr: 'Choisissez un motif, ajoutez quelques mots si vous le souhaitez, puis envoyez. SORIMO examine chaque signalement.',
        en: 'Choose a reason, add a few words if you wish, then send. SORIMO looks at every report.',
      },
    },
    {
      icon: 'eye-off-outline',
      title: { fr: 'Qui le voit ?', en: 'Who sees it?' },
      text: {
        fr: 'Votre signalement va à SORIMO. Suivez-le ensuite dans vos signalements.',
        en: 'Your report goes to SORIMO. Follow it afterwards among your reports.',
      },
    },
  ],
  MyComplaints: [
    {
      icon: 'flag-outline',
      title: { fr: 'Vos signalements', en: 'Your reports' },
      text: {
        fr: 'Vous voyez ici chaque problème signalé et où en est son examen.',
        en: 'Here you see each problem that you reported and how far its review is.',
      },
    },
    {
      icon: 'time-outline',
      title: { fr: 'Et après ?', en: 'And then?' },
      text: {
        fr: 'L’étiquette de chaque signalement change quand SORIMO l’a examiné.',
        en: 'The label of each report changes once SORIMO has looked at it.',
      },
    },
  ],
};
