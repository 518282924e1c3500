import type { TextInputProps } from 'react-native';

/** For a field whose former text the next one replaces, without a delete before it. */
export const replacedByTyping: Pick<TextInputProps, 'selectTextOnFocus' | 'onFocus'> = {
  selectTextOnFocus: true,
};
