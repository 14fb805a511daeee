import type { ReactNode } from 'react';

// The library's browser types leave out that its elements take children.
declare module 'react-native-svg/lib/typescript/web/types' {
  interface BaseProps {
    children?: ReactNode;
  }
}
