/*
 * Holds the Italian texts for printer errors as plain data, with quote as the only function.
 * getPrinterErrorTranslation turns an error code into a subject and reads that entry. Whether its
 * texts are used also depends on the code: some codes keep the printer's title or message even
 * though the entry has one, and ifIgnored counts only for codes that can be ignored. Many codes
 * can share one entry, so a text has to be true for all of them, which is why entries such as
 * system or notNow list several possible causes and leave the exact one to the bracketed sentence.
 */
import type { PrinterErrorTexts } from './errorTexts';

/**
 * The part in square brackets points to the touchscreen and is replaced by the printer's words
 * when there are any. In resinPump it comes last, so a cause X gives "… richiede attenzione.", a
 * blank line and the quoted X, and the blank line after it is trimmed. In calibration it is the
 * whole message, so the quoted X stands alone. The full stop belongs inside the brackets, or it
 * would be left behind on its own. A sentence after them, such as the one about support in
 * heating, stays in both cases and so must not refer to the touchscreen.
 */
export const it: PrinterErrorTexts = {
  // Adds no full stop, since the printer's sentences bring their own: "Close the cover." becomes
  // La stampante segnala: “Close the cover.” with one stop only. It can run twice for one error,
  // once for the cause and once for the printer's warning, so the phrase has to fit both. It is
  // not called for a missing or empty text, so it needs no case for that. It shares the object
  // with the subjects but is split off before the lookup, so no subject can be named quote.
  quote: (words) => `La stampante segnala: “${words}”`,
  internal: {
    title: 'Errore interno',
    message:
      "Si è verificato un errore interno nella stampante. Riavviala quando non ci sono stampe in corso. Se non basta, contatta l'assistenza Velmarin.",
  },
  machine: {
    title: 'Controlla la stampante',
    message:
      "La stampante segnala un problema tecnico. [La causa precisa è sul suo touchscreen.] Se non si risolve, contatta l'assistenza Velmarin.",
  },
  electronics: {
    title: 'Errore elettronico',
    message:
      "Una parte dell'elettronica della stampante non risponde bene. Riavvia la stampante quando non ci sono stampe in corso. Se non basta, contatta l'assistenza Velmarin.",
  },
  system: {
    title: 'Problema di sistema',
    message:
      'La stampante si è riavviata durante una stampa, non ha potuto inviare i dati di diagnostica o non ha potuto usare un suo componente. [Il suo touchscreen dice quale di queste cose è successa.]',
  },
  wifi: {
    title: 'Problema Wi-Fi',
    message:
      'La connessione Wi-Fi della stampante ha un problema. [Controlla la rete, la password e il segnale sul suo touchscreen.]',
  },
  camera: {
    title: 'Errore telecamera',
    message:
      'La telecamera della stampante ha un problema. Possono mancare foto, diretta o timelapse. [Trovi i dettagli sul touchscreen della stampante.]',
  },
  levelling: {
    title: 'Controlla il livello',
    message:
      'La stampante non è in piano o non riesce a misurare la sua inclinazione. [Segui le istruzioni sul suo touchscreen.]',
  },
  calibration: {
    title: 'Calibrazione',
    message: '[Il touchscreen della stampante mostra come prosegue la calibrazione o come è finita.]',
  },
  heating: {
    title: 'Errore riscaldatore',
    message:
      "La stampante non riesce a scaldare bene la resina o a misurarne la temperatura. [La causa precisa è sul suo touchscreen.] Se il problema resta, contatta l'assistenza Velmarin.",
  },
  lightEngine: {
    title: 'Errore unità luce',
    message:
      "L'unità luce ha un problema. [La causa precisa è sul touchscreen della stampante.] Se il problema resta, contatta l'assistenza Velmarin.",
  },
  lightEngineFan: {
    title: 'Errore della ventola',
    message:
      "La ventola dell'unità luce non funziona bene. [La causa precisa è sul touchscreen della stampante.] Se il problema resta, contatta l'assistenza Velmarin.",
  },
  lightEngineOrFile: {
    title: 'Richiede attenzione',
    message:
      "O l'unità luce va controllata, o non è stato possibile caricare una stampa. [Il touchscreen della stampante dice quale delle due.]",
  },
  coverOpen: {
    title: 'Coperchio aperto',
    message: 'Chiudi il coperchio della stampante per farla continuare.',
  },
  debris: {
    title: 'Cerca residui',
    message:
      'Nella stampante potrebbero esserci residui di resina indurita. Guarda nella vasca e sul piatto prima di continuare a stampare. [Trovi i dettagli sul touchscreen della stampante.]',
  },
  debrisOnPlatform: {
    title: 'Residui sul piatto',
    message: 'Sul piatto di stampa ci sono residui. Toglilo, puliscilo e rimettilo a posto.',
  },
  platformNotDetected: {
    title: 'Piatto non rilevato',
  },
  tankOrCartridge: {
    title: 'Vasca o cartuccia',
    message:
      'La vasca della resina o una cartuccia manca, non è adatta o ha raggiunto un limite. [Il touchscreen della stampante dice cosa fare.]',
    ifIgnored:
      'Se continui, a seconda della causa, la resina può finire, la stampa può fallire, la vasca o la cartuccia possono danneggiarsi o la vasca può restare assegnata per sempre alla resina di questa stampa. Continuare comunque?',
  },
  wrongTank: {
    title: 'Vasca sbagliata',
    message:
      'Questa vasca non è adatta alla resina della stampa. Inseriscine una adatta. [Il touchscreen della stampante dice quale.]',
  },
  wrongCartridge: {
    title: 'Cartuccia sbagliata',
    message: 'Una cartuccia non è compatibile. Inseriscine una adatta. [Il touchscreen della stampante dice quale.]',
  },
  resinMismatch: {
    title: 'Resine diverse',
    message:
      'La resina nella vasca e quella nella cartuccia sono di colore o tipo diverso. [Il touchscreen della stampante dice cosa fare.]',
    ifIgnored:
      'Se continui, a seconda della causa, le resine possono mescolarsi, il colore e le proprietà della stampa possono cambiare, la stampa può fallire o la vasca può restare assegnata per sempre alla nuova resina. Continuare comunque?',
  },
  resinLevel: {
    title: 'Controlla la resina',
    message:
      "Nella vasca c'è troppo poca o troppa resina, oppure la stampante non riesce a misurarla o a rabboccarla bene. [Il suo touchscreen dice cosa fare.]",
    ifIgnored:
      'Se continui, a seconda della causa, la resina può finire o traboccare, la stampa può fallire o la stampante può sporcarsi. Continuare comunque?',
  },
  resinPump: {
    title: 'Controlla la pompa',
    message:
      'La pompa della resina o il suo contenitore richiede attenzione. [Il touchscreen della stampante dice cosa fare.]',
  },
  resinSpill: {
    title: 'Rischio di fuoriuscita',
    message:
      'La resina può traboccare dalla vasca o schizzare. Vai a vedere la stampante e usa i guanti per pulire la resina.',
  },
  mixer: {
    title: 'Verifica miscelatore',
    message: 'La stampante non rileva bene il miscelatore della vasca. Controlla che sia inserito e bloccato.',
  },
  printFile: {
    title: 'Stampa non valida',
    message: 'La stampante non riesce a caricare o a usare una stampa. Preparala di nuovo in Layerly e ricaricala.',
  },
  printInterrupted: {
    message: 'La stampa è stata interrotta. [Il touchscreen della stampante dice come proseguire.]',
  },
  alreadyPrinting: {
    title: 'Sta già stampando',
    message: "La stampante sta già eseguendo un'altra stampa. Avvia questa quando l'altra è finita.",
  },
  busy: {
    title: 'Stampante occupata',
    message: 'La stampante sta facendo altro. Riprova più tardi.',
  },
  wrongMaterial: {
    title: 'Materiale sbagliato',
    message: 'Il materiale caricato non è compatibile con questa stampa. Carica quello giusto per avviarla.',
  },
  tooLittleMaterial: {
    title: 'Manca materiale',
    message: 'Il materiale non basta per finire questa stampa. Aggiungine per avviarla.',
  },
  wrongBuildArea: {
    title: 'Componenti sbagliati',
    message:
      "Nell'area di stampa non sono inseriti i componenti che servono a questa stampa. [Il touchscreen della stampante dice quali sono.]",
  },
  incompleteBuildArea: {
    title: 'Manca un componente',
    message:
      "Nell'area di stampa manca un componente, e senza non si può iniziare. [Il touchscreen della stampante dice quale.]",
  },
  buildUnitNotEmpty: {
    title: 'Area non vuota',
    message: "Nell'area di stampa c'è ancora qualcosa. Svuotala prima di avviare la prossima stampa.",
  },
  featureOrOperation: {
    title: 'Operazione incompleta',
    message:
      "Non è stato possibile attivare o disattivare una funzione, oppure un'operazione è stata annullata. [Trovi i dettagli sul touchscreen della stampante.]",
  },
  notNow: {
    title: 'Ora non è possibile',
    message:
      "La stampante è ancora in avvio, un'operazione è stata annullata o la stampa non è compatibile con questa stampante. [Il suo touchscreen dice quale di queste cose è.]",
  },
};
