/**
 * Describes the printers list's JSON from the printer down to its status, run, cartridges and
 * tank. These types are gone at run time and check nothing: a reply that differs passes unnoticed.
 * The question mark allows a field to be absent and Maybe allows null, so a reader has to expect
 * both, as loadPrinters does with `?.` and `??` before it parses a time.
 */
type Maybe<T> = T | null;

/** A printer as the detailed printers list of the REST API gives it. Only the serial is sure to be there. */
export interface SkyhubPrinter {
  serial: string;
  alias?: Maybe<string>;
  user_facing_name?: Maybe<string>;
  machine_type_id?: Maybe<string>;
  firmware_version?: Maybe<string>;
  location?: Maybe<string>;
  group?: Maybe<SkyhubPrinterGroup>;
  printer_status?: Maybe<SkyhubPrinterStatus>;
  /**
   * One entry or a list of them; tell them apart with Array.isArray before reading a cartridge.
   */
  cartridge_status?: Maybe<SkyhubCartridgeEntry | SkyhubCartridgeEntry[]>;
  tank_status?: Maybe<{ tank?: Maybe<SkyhubTank> }>;
}

export interface SkyhubPrinterGroup {
  /**
   * May be a number or a string, so 7 and "7" are unequal under === unless both are made strings
   * first.
   */
  id?: Maybe<string | number>;
  name?: Maybe<string>;
}

export interface SkyhubPrinterStatus {
  status?: Maybe<string>;
  ready_to_print?: Maybe<string>;
  /**
   * loadPrinters moves this time onto the phone's clock: with a lead of 90000 ms, 12:00:00 becomes
   * 12:01:30. A time that cannot be parsed stays as it came.
   */
  last_pinged_at?: Maybe<string>;
  build_platform_contents?: Maybe<string>;
  tank_mixer_state?: Maybe<string>;
  printer_capabilities?: Maybe<string[]>;
  skyhub_capabilities?: Maybe<string[]>;
  camera_status?: Maybe<string>;
  current_print_run?: Maybe<SkyhubPrintRun>;
}

export interface SkyhubPrintRun {
  status?: Maybe<string>;
  /** While the run waits for a resolution, its type. */
  message?: Maybe<string>;
  guid?: Maybe<string>;
  name?: Maybe<string>;
  user_custom_label?: Maybe<string>;
  /**
   * A count, while currently_printing_layer is an index: of 200 layers the last is 199.
   */
  layer_count?: Maybe<number>;
  /** Counted from 0. */
  currently_printing_layer?: Maybe<number>;
  elapsed_duration_ms?: Maybe<number>;
  estimated_time_remaining_ms?: Maybe<number>;
  estimated_duration_ms?: Maybe<number>;
  print_started_at?: Maybe<string>;
  print_finished_at?: Maybe<string>;
  created_at?: Maybe<string>;
  post_print_photo_url?: Maybe<string>;
  print_thumbnail?: Maybe<{ thumbnail?: Maybe<string> }>;
  material?: Maybe<string>;
  material_name?: Maybe<string>;
  volume_ml?: Maybe<number>;
  layer_thickness_mm?: Maybe<number>;
  user?: Maybe<SkyhubPrintRunUser>;
  /**
   * The elements are unknown, so each has to be narrowed before its fields can be read.
   */
  parts?: Maybe<unknown[]>;
  print_settings_name?: Maybe<string>;
}

export interface SkyhubPrintRunUser {
  first_name?: Maybe<string>;
  last_name?: Maybe<string>;
  username?: Maybe<string>;
}

/**
 * The wrapper can be there without its cartridge, so an entry in a list does not prove that a
 * cartridge is present.
 */
export interface SkyhubCartridgeEntry {
  cartridge?: Maybe<SkyhubCartridge>;
}

export interface SkyhubCartridge {
  initial_volume_ml?: Maybe<number>;
  volume_dispensed_ml?: Maybe<number>;
  material?: Maybe<string>;
  is_empty?: Maybe<boolean>;
  consumable_type?: Maybe<string>;
}

export interface SkyhubTank {
  /** "NONE" stands for no material. */
  material?: Maybe<string>;
  tank_type?: Maybe<string>;
  display_name?: Maybe<string>;
  layers_printed?: Maybe<number>;
}
