/*
 * Builds the list of permissions that a role can hold, each with its French label, its description
 * and whether it is the owner's alone. The team's paths send this list to the app and also derive
 * from it which codes they accept, so an entry here changes both what is shown and what is
 * allowed.
 */
import type { PermissionCatalogEntry } from '@/api/team';
import type { PermissionCode } from '@/services/accounts/permissionCodes';

/**
 * The `Record` type demands an entry for each `PermissionCode`, so a new code fails the type check
 * until it has its texts. The order written here is the order of the catalog.
 */
const entries: Record<PermissionCode, [label: string, description: string]> = {
  CLIENTS_VOIR_TOUS: ['Voir tous les clients', 'Aussi les clients que ses collègues ont enregistrés.'],
  TRANSACTIONS_VOIR_TOUTES: ['Voir toutes les ventes', 'Aussi les ventes et les reçus de ses collègues.'],
  STOCK_MOUVEMENTS_FAIRE: ['Gérer le stock', 'Compter les articles, ajouter ou retirer du stock.'],
  REAPPRO_GERER: ['Commander chez les fournisseurs', 'Préparer et suivre les réapprovisionnements.'],
  SOLDES_VOIR: ['Voir les soldes', "L'argent du commerce en ligne et son journal."],
  RESEAU_NAVIGUER: ['Utiliser le réseau', 'Chercher des commerces et leurs offres.'],
  DEVIS_GERER: ['Gérer les devis', 'Faire des devis et les envoyer aux clients.'],
  MESSAGERIE_VOIR_TOUTE: ['Lire toute la messagerie', 'Aussi les conversations de ses collègues.'],
  CONSEIL_GERER: ['Suivre les conseils', 'Voir les conseils donnés au commerce et y répondre.'],
  TRESORERIE_GERER: ["Retirer l'argent du commerce", 'Le propriétaire seul.'],
  RESEAU_ACHETER: ['Acheter sur le réseau', 'Commander au nom du commerce.'],
  RESEAU_REFERENCER: ['Faire vérifier le commerce', 'Demander la vérification et publier des offres.'],
  PARAMETRES_GERER: ['Modifier le profil du commerce', 'Son nom, ses horaires, ses numéros.'],
  BOUTIQUE_GERER: ['Gérer la boutique en ligne', "L'ouvrir, la fermer et répondre aux commandes."],
  ACCES_GERER: ["Gérer l'équipe", 'Inviter des employés et choisir leurs permissions.'],
};

/** Whoever manages the team could otherwise take the money out. */
const OWNER_ONLY: readonly string[] = ['TRESORERIE_GERER'] satisfies PermissionCode[];

/**
 * `Object.entries` gives the codes as plain strings, which is why `OWNER_ONLY` is typed as strings
 * too. `TRESORERIE_GERER` comes out with `ownerOnly: true`, `SOLDES_VOIR` with `false`.
 */
export const PERMISSION_CATALOG: readonly PermissionCatalogEntry[] = Object.entries(entries).map(
  ([code, [label, description]]) => ({ code, label, description, ownerOnly: OWNER_ONLY.includes(code) }),
);
