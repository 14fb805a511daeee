import type { Ref } from 'react';
import type { TextInput } from 'react-native';

import { Icon, VelmarinIcon } from './Icon';
import { SentryMask } from './SentryMask';
import { TextInputField } from './TextInputField';
import { useThemeColors } from './theme/themeStore';

interface SearchFieldProps {
  /** Reaches the text input, for a screen that takes the focus away when it closes. */
  ref?: Ref<TextInput>;
  value: string;
  onChangeText: (text: string) => void;
  placeholder: string;
  testID?: string;
}

/** Filters the list below it. A new touch selects the old words, so that typing replaces them. */
export function SearchField(props: SearchFieldProps) {
  const { searchPlaceholder } = useThemeColors();
  return (
    <SentryMask>
      <TextInputField
        {...props}
        leftIcon={<VelmarinIcon name={Icon.Search} size={24} color={searchPlaceholder} />}
        placeholderTextColor={searchPlaceholder}
        autoCapitalize="none"
        autoCorrect={false}
        selectTextOnFocus
        returnKeyType="search"
      />
    </SentryMask>
  );
}
