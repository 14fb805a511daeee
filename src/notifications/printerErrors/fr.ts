/*
 * Holds the French texts for printer errors, keyed by what the error is about, plus quote, which
 * wraps what the printer itself says. getPrinterErrorTranslation loads this table when it first
 * needs French, takes quote out and picks an entry by the subject that belongs to the error code.
 * The title then goes out as it stands, the bracketed part of the message gives way to the
 * printer's words if it sent any, and ifIgnored becomes the warning shown before the user goes on.
 * A text that an entry leaves out becomes null, which means that the printer's own text is used.
 */
import type { PrinterErrorTexts } from './errorTexts';

/**
 * Square brackets are markup for withCause and never reach the user. Without words from the
 * printer only the two signs are dropped; with them, everything from the first [ to the last ]
 * goes, along with the spaces around it. So a message can hold one pair at most, and the rest must
 * make sense without it: in machine, "le régler" refers to the problem named before the brackets.
 * There a cause X gives "… un problème technique.", a blank line, the quoted X, a blank line and
 * "Si vous ne pouvez pas …". An entry without brackets, such as coverOpen, drops X.
 */
export const fr: PrinterErrorTexts = {
  // The no-break spaces keep the colon and the guillemets on the same line as the words they
  // belong to. The words stay in the printer's English: the title "Tank full" and the message
  // "Empty it." arrive joined and give « Tank full. Empty it. ». Where we show no title of our
  // own, as for printInterrupted, only the printer's message is quoted, because its title already
  // stands above. The same function quotes the printer's warning, and ifIgnored follows it after a
  // blank line, so the question whether to continue has to be the last sentence of ifIgnored.
  quote: (words) => `L'imprimante indique\u00a0: «\u00a0${words}\u00a0»`,
  internal: {
    title: 'Erreur interne',
    message:
      "Une erreur interne est survenue dans l'imprimante. Redémarrez-la quand aucune impression n'est en cours. Si cela ne suffit pas, contactez l'assistance Velmarin.",
  },
  machine: {
    title: 'Imprimante à vérifier',
    message:
      "L'imprimante signale un problème technique. [Son écran tactile indique la cause exacte.] Si vous ne pouvez pas le régler, contactez l'assistance Velmarin.",
  },
  electronics: {
    title: 'Problème électronique',
    message:
      "Une partie de l'électronique de l'imprimante répond mal. Redémarrez l'imprimante quand aucune impression n'est en cours. Si cela ne suffit pas, contactez l'assistance Velmarin.",
  },
  system: {
    title: 'Problème système',
    message:
      "L'imprimante a redémarré pendant une impression, n'a pas pu envoyer des données de diagnostic ou n'a pas pu utiliser un de ses composants. [Son écran tactile indique de quoi il s'agit.]",
  },
  wifi: {
    title: 'Problème de Wi-Fi',
    message:
      "La connexion Wi-Fi de l'imprimante pose problème. [Vérifiez le réseau, le mot de passe et le signal sur son écran tactile.]",
  },
  camera: {
    title: 'Problème de caméra',
    message:
      "La caméra de l'imprimante a un problème. Des photos, le direct ou des timelapses peuvent manquer. [L'écran tactile de l'imprimante en dit plus.]",
  },
  levelling: {
    title: 'Niveau à vérifier',
    message:
      "L'imprimante n'est pas de niveau ou ne peut pas mesurer son inclinaison. [Suivez les instructions sur son écran tactile.]",
  },
  calibration: {
    title: 'Calibrage',
    message: "[L'écran tactile de l'imprimante montre la suite du calibrage, ou son résultat.]",
  },
  heating: {
    title: 'Problème de chauffage',
    message:
      "L'imprimante n'arrive pas à bien chauffer la résine ou à mesurer sa température. [Son écran tactile indique la cause exacte.] Si le problème persiste, contactez l'assistance Velmarin.",
  },
  lightEngine: {
    title: 'Problème de lumière',
    message:
      "L'unité de lumière a un problème. [L'écran tactile de l'imprimante indique la cause exacte.] Si le problème persiste, contactez l'assistance Velmarin.",
  },
  lightEngineFan: {
    title: 'Problème de ventilateur',
    message:
      "Le ventilateur de l'unité de lumière fonctionne mal. [L'écran tactile de l'imprimante indique la cause exacte.] Si le problème persiste, contactez l'assistance Velmarin.",
  },
  lightEngineOrFile: {
    title: 'Intervention requise',
    message:
      "Soit l'unité de lumière est à vérifier, soit une impression n'a pas pu être chargée. [L'écran tactile de l'imprimante indique laquelle des deux.]",
  },
  coverOpen: {
    title: 'Capot ouvert',
    message: "Fermez le capot de l'imprimante pour qu'elle puisse continuer.",
  },
  debris: {
    title: 'Débris à chercher',
    message:
      "Il y a peut-être des débris de résine durcie dans l'imprimante. Regardez dans le bac et sur le plateau avant de continuer à imprimer. [L'écran tactile de l'imprimante en dit plus.]",
  },
  debrisOnPlatform: {
    title: 'Débris sur le plateau',
    message: 'Il y a des débris sur le plateau. Retirez-le, nettoyez-le et remettez-le en place.',
  },
  platformNotDetected: {
    title: 'Plateau non détecté',
  },
  tankOrCartridge: {
    title: 'Bac ou cartouche',
    message:
      "Le bac à résine ou une cartouche manque, ne convient pas ou a atteint une limite. [L'écran tactile de l'imprimante indique quoi faire.]",
    ifIgnored:
      "Si vous continuez, selon la cause, la résine peut manquer, l'impression échouer, le bac ou la cartouche s'abîmer, ou le bac rester définitivement associé à la résine de cette impression. Continuer quand même\u00a0?",
  },
  wrongTank: {
    title: 'Bac inadapté',
    message:
      "Ce bac n'est pas fait pour la résine de l'impression. Installez-en un qui convient. [L'écran tactile de l'imprimante indique lequel.]",
  },
  wrongCartridge: {
    title: 'Cartouche inadaptée',
    message:
      "Une cartouche n'est pas compatible. Installez-en une qui convient. [L'écran tactile de l'imprimante indique laquelle.]",
  },
  resinMismatch: {
    title: 'Résines différentes',
    message:
      "La résine du bac et celle de la cartouche n'ont pas la même couleur ou ne sont pas du même type. [L'écran tactile de l'imprimante indique quoi faire.]",
    ifIgnored:
      "Si vous continuez, selon la cause, les résines peuvent se mélanger, la couleur et les propriétés de l'impression changer, l'impression échouer, ou le bac rester définitivement associé à la nouvelle résine. Continuer quand même\u00a0?",
  },
  resinLevel: {
    title: 'Résine à vérifier',
    message:
      "Il y a trop peu ou trop de résine dans le bac, ou l'imprimante n'arrive pas à bien la mesurer ou à en ajouter. [Son écran tactile indique quoi faire.]",
    ifIgnored:
      "Si vous continuez, selon la cause, la résine peut manquer ou déborder, l'impression échouer ou l'imprimante se salir. Continuer quand même\u00a0?",
  },
  resinPump: {
    title: 'Pompe à vérifier',
    message: "La pompe à résine ou son récipient est à vérifier. [L'écran tactile de l'imprimante indique quoi faire.]",
  },
  resinSpill: {
    title: 'Débordement possible',
    message:
      "La résine peut déborder du bac ou éclabousser. Allez voir l'imprimante et portez des gants pour essuyer la résine.",
  },
  mixer: {
    title: 'Mélangeur à vérifier',
    message: "L'imprimante détecte mal le mélangeur du bac. Vérifiez qu'il est en place et verrouillé.",
  },
  printFile: {
    title: 'Impression illisible',
    message:
      "L'imprimante ne peut pas charger ou utiliser une impression. Préparez-la à nouveau dans Layerly et renvoyez-la.",
  },
  printInterrupted: {
    message: "L'impression a été interrompue. [L'écran tactile de l'imprimante indique comment continuer.]",
  },
  alreadyPrinting: {
    title: 'Impression déjà en cours',
    message:
      "L'imprimante est déjà en train d'imprimer autre chose. Lancez cette impression quand l'autre sera terminée.",
  },
  busy: {
    title: 'Imprimante occupée',
    message: "L'imprimante fait autre chose pour le moment. Réessayez plus tard.",
  },
  wrongMaterial: {
    title: 'Matériau incompatible',
    message: "Le matériau en place n'est pas compatible avec cette impression. Installez le bon pour la lancer.",
  },
  tooLittleMaterial: {
    title: 'Pas assez de matériau',
    message: "Il n'y a pas assez de matériau pour terminer cette impression. Ajoutez-en pour la lancer.",
  },
  wrongBuildArea: {
    title: 'Éléments inadaptés',
    message:
      "La zone d'impression ne contient pas les éléments qu'il faut pour cette impression. [L'écran tactile de l'imprimante indique lesquels.]",
  },
  incompleteBuildArea: {
    title: 'Il manque un élément',
    message:
      "Il manque un élément dans la zone d'impression, et rien ne peut démarrer sans lui. [L'écran tactile de l'imprimante indique lequel.]",
  },
  buildUnitNotEmpty: {
    title: 'Zone non vide',
    message: "Il reste quelque chose dans la zone d'impression. Videz-la avant de lancer l'impression suivante.",
  },
  featureOrOperation: {
    title: 'Opération inachevée',
    message:
      "Une fonction n'a pas pu être activée ou désactivée, ou une opération a été arrêtée. [L'écran tactile de l'imprimante en dit plus.]",
  },
  notNow: {
    title: 'Impossible maintenant',
    message:
      "L'imprimante démarre encore, une opération a été arrêtée, ou l'impression ne convient pas à cette imprimante. [Son écran tactile indique de quoi il s'agit.]",
  },
};
