interface Texts {
  /** Shown in capitals on one line of a narrow phone: some 24 letters, or 15 Japanese or Chinese characters. */
  readonly title: string;
  readonly message: string;
}

interface RiskTexts extends Texts {
  /** Asked before the user goes on in spite of the error. It names everything that may follow. */
  readonly ifIgnored: string;
}

/**
 * What a language says about the errors of a printer. Many codes share a text. It is true for each of them, leads to
 * the printer's screen for the exact cause, and to the support where the user cannot help himself.
 */
export interface PrinterErrorTexts {
  /** Nothing that a user could understand or mend. */
  readonly internal: Texts;
  /** Motors, sensors, boards, cover, debris, or firmware that does not fit. */
  readonly machine: Texts;
  /** The link between the boards. */
  readonly electronics: Texts;
  /** A part that cannot be reached, diagnostics that cannot be sent, or a restart during a print. */
  readonly system: Texts;
  readonly wifi: Texts;
  /** Taking photos, streaming or recording. */
  readonly camera: Texts;
  /** The printer is not level, or cannot tell. */
  readonly levelling: Texts;
  /** A step of the guided calibration, or its result. */
  readonly calibration: Texts;
  /** Heating the resin, or measuring its temperature. */
  readonly heating: Texts;
  /** Not found, too hot, or without power. */
  readonly lightEngine: Texts;
  readonly lightEngineFan: Texts;
  /** The light engine is not connected or worn, or a print cannot be loaded. */
  readonly lightEngineOrFile: Texts;
  readonly coverOpen: Texts;
  /** Cured resin in the tank, or a search for it that failed. */
  readonly debris: Texts;
  readonly debrisOnPlatform: Texts;
  /** The printer's own message says the rest. */
  readonly platformNotDetected: Pick<Texts, 'title'>;
  /** Missing, not fitting, or at a limit. */
  readonly tankOrCartridge: RiskTexts;
  readonly wrongTank: Texts;
  readonly wrongCartridge: Texts;
  /** Tank and cartridge differ in the colour or the type of their resin. */
  readonly resinMismatch: RiskTexts;
  /** Too little or too much resin, or trouble in measuring or filling. */
  readonly resinLevel: RiskTexts;
  /** The pump or its container. */
  readonly resinPump: Texts;
  /** The tank may run over, or resin may spatter. */
  readonly resinSpill: Texts;
  readonly mixer: Texts;
  /** A print that cannot be loaded, or is not valid. */
  readonly printFile: Texts;
  /** The printer's own title stands above. */
  readonly printInterrupted: Pick<Texts, 'message'>;
  readonly alreadyPrinting: Texts;
  readonly busy: Texts;
  readonly wrongMaterial: Texts;
  readonly tooLittleMaterial: Texts;
  /** Parts around the print that are not those which it needs. */
  readonly wrongBuildArea: Texts;
  readonly incompleteBuildArea: Texts;
  readonly buildUnitNotEmpty: Texts;
  /** A feature that cannot be switched, or an operation that was aborted. */
  readonly featureOrOperation: Texts;
  /** A print that does not suit the printer, an operation that was aborted, or a printer that still starts. */
  readonly notNow: Texts;
}

export type ErrorSubject = keyof PrinterErrorTexts;
