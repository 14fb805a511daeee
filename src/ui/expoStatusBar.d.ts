export {};

// The library's browser types leave out what its bar is given, which does nothing there.
declare module 'expo-status-bar' {
  function StatusBar(props: { style: 'light' | 'dark' }): null;
}
