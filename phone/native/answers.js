// Short forms for native functions that have little to do here.
const nothing = () => {};

exports.nothing = nothing;

/** A function that the app waits for. */
exports.answers = (value) => async () => value;

/** Functions that the app calls and that change nothing here, by their names. */
exports.ignores = (names) => Object.fromEntries(names.split(' ').map((name) => [name, nothing]));
