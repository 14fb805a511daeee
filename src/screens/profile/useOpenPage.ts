import { useNavigation } from '@react-navigation/native';

/** Opens a web page inside the app. */
export function useOpenPage() {
  const navigation = useNavigation();
  return (url: string, title: string, { fillsSupportForm = false } = {}) =>
    navigation.navigate('InternalBrowser', { url, title, ...(fillsSupportForm && { fillsSupportForm }) });
}
