import { useNavigation } from '@react-navigation/native';
import { useCallback } from 'react';

/** Which print, and where it is read: a printer tells of its own jobs and prints, the service of all past ones. */
type PrintDetailParams = ReactNavigation.RootParamList['PrintDetail'];

/**
 * Opens the details of a print. A row of a list says where its print is read, and the list whose it is:
 * `open({ ...row.navTarget, serial })`.
 */
export function useOpenPrintDetail(): (params: PrintDetailParams) => void {
  const navigation = useNavigation();
  return useCallback((params) => navigation.navigate('PrintDetail', params), [navigation]);
}
