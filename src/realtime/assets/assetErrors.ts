/** The object is not there, or the reading of it failed in a way that none of the other classes names. */
export class AssetMissingError extends Error {}

/** Fewer or more bytes arrived than the object holds. */
export class AssetTruncatedError extends Error {}

/** The printer's JetStream stopped answering in the middle of a read. */
export class PrinterUnreachableError extends Error {}
