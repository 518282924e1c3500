import type { ScrollViewProps } from 'react-native';

type Styles = Pick<ScrollViewProps, 'style' | 'contentContainerStyle'>;

/** Only a browser's window has a wheel to turn beside the page's column. */
export const usePageSides = (styles: Styles): Styles => styles;
