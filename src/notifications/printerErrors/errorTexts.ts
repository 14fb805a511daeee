interface Texts {
  /** Shown in capitals on one line of a narrow phone: some 24 letters, or 15 Japanese or Chinese characters. */
  readonly title: string;
  readonly message: string;
}

/** Stands for several causes. In brackets it leads to the printer's screen for the exact one, unless the printer names it. */
interface BroadTexts extends Texts {
  readonly message: `${string}[${string}]${string}`;
}

interface RiskTexts extends BroadTexts {
  /** Asked before the user goes on in spite of the error. It names everything that may follow, depending on the cause. */
  readonly ifIgnored: string;
}

/**
 * What a language says about the errors of a printer. Many codes share a text. It is true for each of them, and leads to
 * the support where the user cannot help himself.
 */
export interface PrinterErrorTexts {
  /** Marks the printer's own words, which are English. */
  readonly quote: (words: string) => string;
  /** Nothing that a user could understand or mend. */
  readonly internal: Texts;
  /** Motors, sensors, boards, cover, debris, or firmware that does not fit. */
  readonly machine: BroadTexts;
  /** The link between the boards. */
  readonly electronics: Texts;
  /** A part that cannot be reached, diagnostics that cannot be sent, or a restart during a print. */
  readonly system: BroadTexts;
  readonly wifi: BroadTexts;
  /** Taking photos, streaming or recording. */
  readonly camera: BroadTexts;
  /** The printer is not level, or cannot tell. */
  readonly levelling: BroadTexts;
  /** A step of the guided calibration, or its result. */
  readonly calibration: BroadTexts;
  /** Heating the resin, or measuring its temperature. */
  readonly heating: BroadTexts;
  /** Not found, too hot, or without power. */
  readonly lightEngine: BroadTexts;
  readonly lightEngineFan: BroadTexts;
  /** The light engine is not connected or worn, or a print cannot be loaded. */
  readonly lightEngineOrFile: BroadTexts;
  readonly coverOpen: Texts;
  /** Cured resin in the tank, or a search for it that failed. */
  readonly debris: BroadTexts;
  readonly debrisOnPlatform: Texts;
  /** The printer's own message says the rest. */
  readonly platformNotDetected: Pick<Texts, 'title'>;
  /** Missing, not fitting, or at a limit. */
  readonly tankOrCartridge: RiskTexts;
  readonly wrongTank: BroadTexts;
  readonly wrongCartridge: BroadTexts;
  /** Tank and cartridge differ in the colour or the type of their resin. */
  readonly resinMismatch: RiskTexts;
  /** Too little or too much resin, or trouble in measuring or filling. */
  readonly resinLevel: RiskTexts;
  /** The pump or its container. */
  readonly resinPump: BroadTexts;
  /** The tank may run over, or resin may spatter. */
  readonly resinSpill: Texts;
  readonly mixer: Texts;
  /** A print that cannot be loaded, or is not valid. */
  readonly printFile: Texts;
  /** The printer's own title stands above. */
  readonly printInterrupted: Pick<BroadTexts, 'message'>;
  readonly alreadyPrinting: Texts;
  readonly busy: Texts;
  readonly wrongMaterial: Texts;
  readonly tooLittleMaterial: Texts;
  /** Parts around the print that are not those which it needs. */
  readonly wrongBuildArea: BroadTexts;
  readonly incompleteBuildArea: BroadTexts;
  readonly buildUnitNotEmpty: Texts;
  /** A feature that cannot be switched, or an operation that was aborted. */
  readonly featureOrOperation: BroadTexts;
  /** A print that does not suit the printer, an operation that was aborted, or a printer that still starts. */
  readonly notNow: BroadTexts;
}

export type ErrorSubject = Exclude<keyof PrinterErrorTexts, 'quote'>;
