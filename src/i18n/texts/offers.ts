import type { Texts } from '.';

export const offersTexts = {
  'charter.title': { fr: 'Charte du commerce sain', en: 'Healthy business charter' },
  'charter.intro': {
    fr: 'Les règles du Réseau SORIMO : vendre des produits et des services respectueux des personnes et de la nature.',
    en: 'The rules of the SORIMO Network: selling products and services that respect people and nature.',
  },
  'charter.version': {
    fr: 'Version {version} · en vigueur depuis le {date}',
    en: 'Version {version} · in force since {date}',
  },
  'charter.criteria': {
    fr: 'Vérifié selon des critères publiés.',
    en: 'Verified against published criteria.',
  },
  'charter.refused': { fr: 'Refusé', en: 'Refused' },
  'charter.refusedMeaning': {
    fr: 'Pas de vérification tant que vous vendez cela.',
    en: 'No verification while you sell this.',
  },
  'charter.refusedExamples': {
    fr: 'Faune protégée, drogues, travail des enfants, produits dangereux interdits',
    en: 'Protected wildlife, drugs, child labour, banned dangerous products',
  },
  'charter.watch': { fr: 'À surveiller', en: 'Watch' },
  'charter.watchMeaning': {
    fr: 'Possible si vous vous engagez à améliorer.',
    en: 'Possible if you commit to improving.',
  },
  'charter.watchExamples': {
    fr: 'Alcool, plastique à usage unique, essence en bidons',
    en: 'Alcohol, single-use plastic, roadside fuel',
  },
  'charter.encouraged': { fr: 'Encouragé', en: 'Encouraged' },
  'charter.encouragedMeaning': { fr: 'Mis en avant dans le Réseau.', en: 'Highlighted in the Network.' },
  'charter.encouragedExamples': {
    fr: 'Produits locaux, emballages réutilisables, énergie propre',
    en: 'Local products, reusable packaging, clean energy',
  },
  'charter.byFamily': { fr: 'Lire par famille', en: 'Read by family' },
  'charter.oneRefused': { fr: '{count}\u00a0refusé', en: '{count} refused' },
  'charter.severalRefused': { fr: '{count}\u00a0refusés', en: '{count} refused' },
  'charter.familyIntro': {
    fr: "Ce qui est refusé, surveillé ou encouragé, avec l'alternative proposée.",
    en: 'What is refused, watched or encouraged, with the alternative suggested.',
  },
  'charter.alternative': { fr: 'Alternative : {alternative}', en: 'Alternative: {alternative}' },
  'charter.watchNote': {
    fr: 'Si vous êtes « à surveiller », vous gardez la vérification en vous engageant à améliorer. Vous pouvez vous engager depuis votre demande.',
    en: 'If you are on "watch", you keep verification by committing to improve. You can commit from your request.',
  },
} satisfies Texts;
