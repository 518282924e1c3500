import { SvgXml } from 'react-native-svg';

export type ArtworkProps = { xml: string; width: number | '100%'; height: number | '100%' };

/** Draws our own vector markup. */
export function Artwork(props: ArtworkProps) {
  return <SvgXml {...props} />;
}
