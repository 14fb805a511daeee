/*
 * Small helpers for the samples: a handler without effect, a wrapping row, and a holder of state
 * for components that need a value and a setter.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

export const doNothing = () => {};

export function Row({ children }: { children: ReactNode }) {
  return <View style={styles.row}>{children}</View>;
}

/** Keeps the value of a controlled component. */
export function Holding<Value>({
  start,
  children,
}: {
  start: Value;
  children: (value: Value, set: (value: Value) => void) => ReactNode;
}) {
  // The start counts only on the first render; a later change of it is ignored.
  const [value, setValue] = useState(start);
  return children(value, setValue);
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
});
