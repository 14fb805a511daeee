/** The phone's camera reads codes by itself. */
export const prepareCodeReader = () => {};
