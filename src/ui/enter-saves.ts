import type { TextInputProps } from 'react-native';

/** A phone's keyboard has a key that closes it; the form's button saves. */
export const savesOnEnter: Pick<TextInputProps, 'onSubmitEditing' | 'blurOnSubmit'> = {};

/** For one of many fields that are filled in one after the other. */
export const goesOnWithEnter = savesOnEnter;

export const pressedByEnter = {};
