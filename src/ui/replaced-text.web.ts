import type { TextInputProps } from 'react-native';

/**
 * A browser puts its caret where a field was pressed, after the focus has come: the text is selected then, but for quick
 * hands, who have begun to type.
 */
export const replacedByTyping: Pick<TextInputProps, 'selectTextOnFocus' | 'onFocus'> = {
  onFocus({ target }) {
    const input: unknown = target;
    if (!(input instanceof HTMLInputElement)) return;
    const selecting = setTimeout(() => document.activeElement === input && input.select());
    input.addEventListener('beforeinput', () => clearTimeout(selecting), { once: true });
  },
};
