/*
 * Supplies the German wording for the errors that a printer can report. A numeric code is first
 * mapped to a subject by the table in errorCodes, and the subject is the key of an entry here.
 * Code 0x01e10003, for instance, belongs to area 0xe1 and so to wifi, which gives the title
 * "WLAN-Problem". Since whole areas share one entry, a message lists the possible causes side by
 * side instead of claiming one of them. The texts address the user with "du" throughout, and new
 * ones should keep to that.
 */
import type { PrinterErrorTexts } from './errorTexts';

/**
 * The annotation makes the compiler demand an entry for each subject, and square brackets in those
 * that stand for several causes. A bracket encloses whole sentences with their full stops, so that
 * what is outside still reads well alone: in "machine", the advice to turn to the support follows
 * the bracket and refers back to the problem named before it. Titles are plain strings to the
 * compiler, so their length has to be counted by hand. The longest, "Plattform nicht erkannt", has
 * 23 letters and spaces, and an "ß" would become two letters in capitals.
 */
export const de: PrinterErrorTexts = {
  // A function instead of a prefix, because the closing mark has to follow the words. German opens
  // a quotation with a low mark and closes it with a high one, which differs from the Spanish
  // pair. The words are inserted as they come, neither trimmed nor escaped: "Tank empty" becomes
  // „Tank empty“ behind the German introduction, and an empty text would leave a bare pair of
  // marks.
  quote: (words) => `Der Drucker meldet: „${words}“`,
  internal: {
    title: 'Interner Fehler',
    message:
      'Im Drucker ist ein interner Fehler aufgetreten. Starte ihn neu, sobald kein Druck mehr läuft. Hilft das nicht, wende dich an den Velmarin-Support.',
  },
  machine: {
    title: 'Drucker prüfen',
    message:
      'Der Drucker meldet ein technisches Problem. [Die genaue Ursache steht auf seinem Touchscreen.] Lässt es sich nicht beheben, wende dich an den Velmarin-Support.',
  },
  electronics: {
    title: 'Elektronik gestört',
    message:
      'Ein Teil der Elektronik im Drucker ist nicht richtig erreichbar. Starte den Drucker neu, sobald kein Druck mehr läuft. Hilft das nicht, wende dich an den Velmarin-Support.',
  },
  system: {
    title: 'Systemproblem',
    message:
      'Der Drucker wurde während eines Drucks neu gestartet, konnte Diagnosedaten nicht senden oder ein Bauteil nicht ansprechen. [Was davon zutrifft, steht auf seinem Touchscreen.]',
  },
  wifi: {
    title: 'WLAN-Problem',
    message:
      'Mit der WLAN-Verbindung des Druckers stimmt etwas nicht. [Prüfe am Touchscreen des Druckers das Netzwerk, das Passwort und den Empfang.]',
  },
  camera: {
    title: 'Kamera gestört',
    message:
      'Die Kamera des Druckers hat ein Problem. Fotos, Livebild oder Zeitraffer können fehlen. [Mehr dazu steht auf dem Touchscreen des Druckers.]',
  },
  levelling: {
    title: 'Ausrichtung prüfen',
    message:
      'Der Drucker steht nicht waagerecht oder kann seine Lage nicht messen. [Folge den Anweisungen auf seinem Touchscreen.]',
  },
  calibration: {
    title: 'Kalibrierung',
    message:
      '[Wie es mit der Kalibrierung weitergeht oder wie sie ausgegangen ist, zeigt der Touchscreen des Druckers.]',
  },
  heating: {
    title: 'Heizung gestört',
    message:
      'Der Drucker kann das Resin nicht richtig erwärmen oder seine Temperatur nicht messen. [Die genaue Ursache steht auf seinem Touchscreen.] Bleibt das Problem, wende dich an den Velmarin-Support.',
  },
  lightEngine: {
    title: 'Belichtung gestört',
    message:
      'Die Belichtungseinheit hat ein Problem. [Die genaue Ursache steht auf dem Touchscreen des Druckers.] Bleibt das Problem, wende dich an den Velmarin-Support.',
  },
  lightEngineFan: {
    title: 'Lüfter gestört',
    message:
      'Der Lüfter der Belichtungseinheit arbeitet nicht richtig. [Die genaue Ursache steht auf dem Touchscreen des Druckers.] Bleibt das Problem, wende dich an den Velmarin-Support.',
  },
  lightEngineOrFile: {
    title: 'Eingriff nötig',
    message:
      'Entweder braucht die Belichtungseinheit deine Aufmerksamkeit, oder ein Druck ließ sich nicht laden. [Was davon zutrifft, steht auf dem Touchscreen des Druckers.]',
  },
  coverOpen: {
    title: 'Abdeckung offen',
    message: 'Schließe die Abdeckung des Druckers, damit er weiterarbeiten kann.',
  },
  debris: {
    title: 'Auf Reste prüfen',
    message:
      'Im Drucker könnten ausgehärtete Reste liegen. Sieh im Tank und an der Bauplattform nach, bevor du weiterdruckst. [Mehr dazu steht auf dem Touchscreen des Druckers.]',
  },
  debrisOnPlatform: {
    title: 'Reste auf Plattform',
    message: 'Auf der Bauplattform sind Reste. Nimm sie heraus, reinige sie und setze sie wieder ein.',
  },
  platformNotDetected: {
    title: 'Plattform nicht erkannt',
  },
  tankOrCartridge: {
    title: 'Tank oder Kartusche',
    message:
      'Der Resintank oder eine Kartusche fehlt, passt nicht oder hat eine Grenze erreicht. [Was zu tun ist, steht auf dem Touchscreen des Druckers.]',
    ifIgnored:
      'Wenn du weitermachst, kann je nach Ursache das Resin ausgehen, der Druck misslingen, Tank oder Kartusche Schaden nehmen oder der Tank dauerhaft auf das Resin dieses Drucks umgestellt werden. Trotzdem weitermachen?',
  },
  wrongTank: {
    title: 'Falscher Resintank',
    message:
      'Dieser Tank ist nicht für das Resin des Drucks gedacht. Setze einen passenden ein. [Welcher passt, steht auf dem Touchscreen des Druckers.]',
  },
  wrongCartridge: {
    title: 'Kartusche passt nicht',
    message:
      'Eine Kartusche ist hier nicht kompatibel. Setze eine passende ein. [Welche passt, steht auf dem Touchscreen des Druckers.]',
  },
  resinMismatch: {
    title: 'Resin passt nicht',
    message:
      'Das Resin im Tank und das in der Kartusche unterscheiden sich in Farbe oder Sorte. [Was zu tun ist, steht auf dem Touchscreen des Druckers.]',
    ifIgnored:
      'Wenn du weitermachst, können sich je nach Ursache die Resins vermischen, Farbe und Eigenschaften des Drucks anders ausfallen, der Druck misslingen oder der Tank dauerhaft auf das neue Resin umgestellt werden. Trotzdem weitermachen?',
  },
  resinLevel: {
    title: 'Resinstand prüfen',
    message:
      'Im Tank ist zu wenig oder zu viel Resin, oder der Drucker kann es nicht richtig messen oder nachfüllen. [Was zu tun ist, steht auf seinem Touchscreen.]',
    ifIgnored:
      'Wenn du weitermachst, kann je nach Ursache das Resin ausgehen oder überlaufen, der Druck misslingen oder der Drucker verschmutzen. Trotzdem weitermachen?',
  },
  resinPump: {
    title: 'Resinpumpe prüfen',
    message:
      'Die Resinpumpe oder ihr Behälter braucht deine Aufmerksamkeit. [Was zu tun ist, steht auf dem Touchscreen des Druckers.]',
  },
  resinSpill: {
    title: 'Resin kann austreten',
    message:
      'Resin kann über den Tankrand laufen oder verspritzen. Sieh nach dem Drucker, und trage Handschuhe, wenn du Resin wegwischst.',
  },
  mixer: {
    title: 'Mischer prüfen',
    message: 'Der Drucker kann den Mischer im Tank nicht sicher erkennen. Prüfe, ob er eingesetzt und verriegelt ist.',
  },
  printFile: {
    title: 'Druck nicht ladbar',
    message:
      'Der Drucker kann einen Druck nicht laden oder nicht verwenden. Bereite ihn in Layerly neu vor und lade ihn noch einmal hoch.',
  },
  printInterrupted: {
    message: 'Der Druck wurde unterbrochen. [Wie es weitergeht, steht auf dem Touchscreen des Druckers.]',
  },
  alreadyPrinting: {
    title: 'Drucker druckt schon',
    message: 'Der Drucker arbeitet schon an einem anderen Druck. Starte diesen hier, wenn der andere fertig ist.',
  },
  busy: {
    title: 'Drucker beschäftigt',
    message: 'Der Drucker hat gerade etwas anderes zu tun. Versuche es später noch einmal.',
  },
  wrongMaterial: {
    title: 'Falsches Material',
    message: 'Das eingesetzte Material passt nicht zu diesem Druck. Setze das richtige ein, um ihn zu starten.',
  },
  tooLittleMaterial: {
    title: 'Zu wenig Material',
    message: 'Das Material reicht nicht für den ganzen Druck. Sorge für Nachschub, um ihn zu starten.',
  },
  wrongBuildArea: {
    title: 'Bauraum passt nicht',
    message:
      'Im Bauraum sind nicht die Teile eingesetzt, die dieser Druck braucht. [Welche es sind, steht auf dem Touchscreen des Druckers.]',
  },
  incompleteBuildArea: {
    title: 'Bauraum unvollständig',
    message:
      'Im Bauraum fehlt ein Teil, ohne das der Druck nicht startet. [Welches, steht auf dem Touchscreen des Druckers.]',
  },
  buildUnitNotEmpty: {
    title: 'Bauraum nicht leer',
    message: 'Im Bauraum liegt noch etwas. Leere ihn, bevor du den nächsten Druck startest.',
  },
  featureOrOperation: {
    title: 'Vorgang nicht beendet',
    message:
      'Eine Funktion ließ sich nicht umschalten, oder ein Vorgang wurde abgebrochen. [Mehr dazu steht auf dem Touchscreen des Druckers.]',
  },
  notNow: {
    title: 'Gerade nicht möglich',
    message:
      'Der Drucker fährt noch hoch, ein Vorgang wurde abgebrochen, oder der Druck passt nicht zu diesem Drucker. [Was davon zutrifft, steht auf seinem Touchscreen.]',
  },
};
