import type { Texts } from '../textTypes';

/**
 * People who work for a business: `team`, `positions`, `inviteEmployee…`, `editEmployeeRole`, `employeeProfile`,
 * `employeeSpace`, `cv`, `salaireJuste`.
 */
export const teamTexts = {
  'team.title': { fr: 'Mon équipe', en: 'My team' },
  'team.activeMembers': { fr: 'membres actifs', en: 'active members' },
  'team.limitedScope': { fr: 'Vue limitée', en: 'Limited view' },
  'team.wideScope': { fr: 'Accès large', en: 'Wide access' },
  'team.inviteButton': { fr: 'Inviter un employé', en: 'Invite an employee' },
  'team.scopeNotice': {
    fr: "« Vue limitée » : l'employé ne voit que ses propres clients et transactions. « Accès large » : une permission lui donne une vue élargie sur le commerce.",
    en: '“Limited view”: the employee only sees their own customers and transactions. “Wide access”: a permission gives them a wider view of the business.',
  },
  'team.removeConfirmTitle': { fr: 'Retirer cet employé ?', en: 'Remove this employee?' },
  'team.removeConfirmBody': {
    fr: "Il perdra l'accès à ce commerce. Cette action peut être annulée en l'invitant à nouveau. Ce que son téléphone n'a pas encore envoyé peut manquer dans vos comptes.",
    en: 'They will lose access to this business. You can undo this by inviting them again. What their phone has not sent yet may be missing from your books.',
  },

  'employeeProfile.notFound': { fr: 'Employé introuvable.', en: 'Employee not found.' },
  'employeeProfile.memberSincePrefix': { fr: 'Membre depuis', en: 'Member since' },
  'employeeProfile.salesCountLabel': { fr: 'Ventes réalisées', en: 'Sales made' },
  'employeeProfile.clientsServedLabel': { fr: 'Clients servis', en: 'Customers served' },
  'employeeProfile.averageRatingLabel': { fr: 'Note moyenne', en: 'Average rating' },
  'employeeProfile.messageButton': { fr: 'Message', en: 'Message' },
  'employeeProfile.editRoleButton': { fr: 'Modifier le rôle', en: 'Edit the role' },
  'employeeProfile.permissionsTitle': { fr: 'Permissions accordées', en: 'Permissions granted' },
  'employeeProfile.removeLink': {
    fr: 'Retirer cet employé du commerce',
    en: 'Remove this employee from the business',
  },

  'inviteEmployee.title': { fr: 'Inviter un employé', en: 'Invite an employee' },
  'inviteEmployee.phoneLabel': { fr: 'Numéro de téléphone', en: 'Phone number' },
  'inviteEmployee.roleLabel': { fr: 'Rôle', en: 'Role' },
  'inviteEmployee.invalidPhone': { fr: 'Numéro de téléphone invalide.', en: 'Invalid phone number.' },
  'inviteEmployee.genericError': { fr: 'Erreur.', en: 'Error.' },
  'inviteEmployee.invitedTitle': { fr: 'Invitation envoyée', en: 'Invitation sent' },
  'inviteEmployee.invitedBody': {
    fr: 'Cette personne verra désormais ce commerce dès sa prochaine connexion avec ce numéro.',
    en: 'This person will see this business as soon as they next sign in with this number.',
  },
  'inviteEmployee.noEmployees': { fr: "Aucun employé pour l'instant.", en: 'No employee yet.' },
  'inviteEmployee.removeButton': { fr: 'Retirer', en: 'Remove' },
  'inviteEmployeeForm.title': { fr: 'Inviter un employé', en: 'Invite an employee' },
  'inviteEmployeeForm.positionLabel': { fr: 'Poste', en: 'Position' },
  'inviteEmployeeForm.newPositionOption': { fr: '+ Nouveau poste', en: '+ New position' },
  'inviteEmployeeForm.selectPositionFirst': { fr: 'Choisissez un poste.', en: 'Choose a position.' },
  'inviteEmployeeForm.catalogSharedNotice': {
    fr: "Le catalogue d'articles reste toujours partagé entre tous les employés.",
    en: 'The catalogue of items is always shared by all employees.',
  },
  'inviteEmployeeForm.sendButton': { fr: "Envoyer l'invitation", en: 'Send the invitation' },
  'inviteEmployeeForm.createAndSendButton': {
    fr: "Créer ce poste et envoyer l'invitation",
    en: 'Create this position and send the invitation',
  },
  'inviteEmployeeForm.noPermissionsNotice': {
    fr: 'Vue limitée : il ne voit que ce qui le concerne lui-même.',
    en: 'Limited view: they only see what concerns themselves.',
  },
  'inviteEmployeeForm.permissionsSectionLabel': { fr: 'SES PERMISSIONS', en: 'THEIR PERMISSIONS' },
  'positions.newLabelPlaceholder': { fr: 'Nom du poste', en: 'Name of the position' },
  'positions.roleRequired': {
    fr: 'Choisissez ou créez un rôle pour ce poste.',
    en: 'Choose or create a role for this position.',
  },
  'editEmployeeRole.notice': {
    fr: "Modifier ces permissions les modifie pour ce poste : tous les employés qui l'occupent en seront affectés dès leur prochaine connexion.",
    en: 'Changing these permissions changes them for this position: all employees who hold it will be affected as soon as they next connect.',
  },
  'editEmployeeRole.missing': { fr: "Ce rôle n'existe plus.", en: 'This role no longer exists.' },

  'employeeSpace.title': { fr: 'Espace Employé', en: 'Employee space' },
  'employeeSpace.subtitle': {
    fr: 'Votre parcours, vos avis, votre salaire juste',
    en: 'Your work history, your reviews, your fair wage',
  },
  'employeeSpace.rolePendingLabel': { fr: 'Rôle proposé : {role}', en: 'Role offered: {role}' },
  'employeeSpace.acceptButton': { fr: 'Accepter', en: 'Accept' },
  'employeeSpace.declineButton': { fr: 'Refuser', en: 'Decline' },
  'employeeSpace.cvCardTitle': { fr: 'Mon CV SORIMO', en: 'My SORIMO CV' },
  'employeeSpace.cvCardDiscoverSubtitle': {
    fr: 'Découvrez votre parcours SORIMO',
    en: 'Discover your SORIMO history',
  },
  'employeeSpace.cvCardBusinessCount': { fr: '{count} commerce', en: '{count} business' },
  'employeeSpace.cvCardBusinessCountPlural': { fr: '{count} commerces', en: '{count} businesses' },
  'employeeSpace.cvCardReviewsSuffix': {
    fr: ' · {rating}/5 sur {count} avis',
    en: ' · {rating}/5 from {count} reviews',
  },
  'employeeSpace.salaireCardTitle': { fr: 'Calculer mon salaire juste', en: 'Work out my fair wage' },
  'employeeSpace.salaireCardSubtitle': { fr: 'Dépenses, temps, dignité', en: 'Expenses, time, dignity' },
  'employeeSpace.noInvitations': {
    fr: "Aucune invitation en attente pour l'instant.",
    en: 'No invitation is waiting.',
  },
  'employeeSpace.invitationsUnread': {
    fr: "Vos invitations n'ont pas pu être lues.",
    en: 'Your invitations could not be read.',
  },
  'employeeSpace.confirmNumber': {
    fr: 'Confirmez votre numéro pour les voir',
    en: 'Confirm your number to see them',
  },
  'employeeSpace.addNumber': {
    fr: 'Ajoutez votre numéro pour recevoir vos invitations',
    en: 'Add your number to receive your invitations',
  },

  'cv.notFound': { fr: 'CV introuvable.', en: 'CV not found.' },
  'cv.subtitle': { fr: 'CV SORIMO', en: 'SORIMO CV' },
  'cv.businessCountLabel': { fr: 'Commerce', en: 'Business' },
  'cv.businessCountLabelPlural': { fr: 'Commerces', en: 'Businesses' },
  'cv.averageRatingLabel': { fr: 'Note moyenne', en: 'Average rating' },
  'cv.reviewsReceivedLabel': { fr: 'Avis reçus', en: 'Reviews received' },
  'cv.professionalPathTitle': { fr: 'Parcours professionnel', en: 'Work history' },
  'cv.noPathYet': { fr: "Aucun parcours enregistré pour l'instant.", en: 'No work history yet.' },
  'cv.noReviewsYet': { fr: "Aucun avis reçu pour l'instant.", en: 'No review yet.' },
  'cv.achievementsTitle': { fr: 'Réalisations', en: 'Achievements' },
  'cv.roleManager': { fr: 'Gérant', en: 'Manager' },
  'cv.roleSeller': { fr: 'Vendeur', en: 'Seller' },
  'cv.roleCashier': { fr: 'Caissier', en: 'Cashier' },
  'cv.roleAccountant': { fr: 'Comptable', en: 'Accountant' },
  'cv.roleDelivery': { fr: 'Livreur', en: 'Delivery' },

  'salaireJuste.title': { fr: 'Salaire Juste', en: 'Fair wage' },
  'salaireJuste.subtitle': {
    fr: 'SORIMO dit non au manque de respect pour le temps humain et la dignité humaine.',
    en: 'SORIMO says no to disrespect for human time and human dignity.',
  },
  'salaireJuste.noEmployerYet': {
    fr: "Vous devez être employé d'au moins un commerce pour calculer votre salaire juste.",
    en: 'You must work for at least one business to work out your fair wage.',
  },
  'salaireJuste.employerLabel': { fr: 'Votre employeur', en: 'Your employer' },
  'salaireJuste.hoursPerDayLabel': { fr: 'Heures travaillées par jour', en: 'Hours worked per day' },
  'salaireJuste.daysPerMonthLabel': { fr: 'Jours travaillés par mois', en: 'Days worked per month' },
  'salaireJuste.hourlyValueLabel': {
    fr: 'Valeur de votre temps par heure ({currency})',
    en: 'Value of your time per hour ({currency})',
  },
  'salaireJuste.currentSalaryLabel': {
    fr: 'Votre salaire actuel par mois ({currency})',
    en: 'Your current wage per month ({currency})',
  },
  'salaireJuste.expensesQuestionLabel': {
    fr: 'Combien vous coûte une journée de travail ?',
    en: 'What does a working day cost you?',
  },
  'salaireJuste.addExpenseButton': { fr: 'Ajouter une dépense', en: 'Add an expense' },
  'salaireJuste.resultLabel': { fr: 'Votre salaire juste par mois', en: 'Your fair wage per month' },
  'salaireJuste.underpaidTitle': {
    fr: 'Vous êtes sous-payé de {gap}/mois',
    en: 'You are underpaid by {gap}/month',
  },
  'salaireJuste.underpaidBody': {
    fr: 'Votre salaire actuel ne couvre pas vos dépenses réelles ni la vraie valeur de votre temps. Utilisez ce chiffre pour en parler calmement avec votre employeur.',
    en: 'Your current wage covers neither your real expenses nor the true value of your time. Use this figure to talk about it calmly with your employer.',
  },
  'salaireJuste.fairTitle': {
    fr: 'Votre salaire actuel couvre déjà votre vrai plancher minimum',
    en: 'Your current wage already covers your true minimum',
  },
  'salaireJuste.fairBody': {
    fr: 'Ce plancher est un minimum, pas un objectif — vous pouvez viser plus haut pour mieux vivre et faire face à vos autres charges.',
    en: 'This minimum is a floor, not a goal — you can aim higher to live better and meet your other costs.',
  },
  'salaireJuste.saveButton': { fr: 'Enregistrer ce calcul', en: 'Save this calculation' },
  'salaireJuste.historyTitle': { fr: 'Historique', en: 'History' },
  'salaireJuste.addExpenseModalTitle': { fr: 'Ajouter une dépense', en: 'Add an expense' },
  'salaireJuste.expenseLabelPlaceholder': { fr: 'Ex : Transport', en: 'E.g. Transport' },
  'salaireJuste.expenseAmountPlaceholder': { fr: 'Montant ({currency})', en: 'Amount ({currency})' },
  'salaireJuste.addButton': { fr: 'Ajouter', en: 'Add' },
  'salaireJuste.cancelButton': { fr: 'Annuler', en: 'Cancel' },
} satisfies Texts;
