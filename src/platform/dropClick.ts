/** The system itself takes a touch from the buttons as soon as it is a drag. */
export function dropClick(): void {}
