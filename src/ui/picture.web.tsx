import type { SyntheticEvent } from 'react';
import { StyleSheet, View } from 'react-native';

import type { PictureProps } from './picture';

/** A browser draws these itself, at once and without a library that every first load would carry. */
export function Picture({ source, contentFit = 'contain', style }: PictureProps) {
  // The app's own pictures are numbers on phones alone.
  const address = typeof source === 'object' ? source.uri : undefined;
  return (
    <View style={[styles.frame, style]}>
      {/* Without the empty text a reader speaks the name of the file; a mouse that moves in a click would drag the picture. */}
      <img
        src={address}
        alt=""
        draggable={false}
        loading="lazy"
        onLoad={show}
        onError={hide}
        style={{ ...fill, objectFit: contentFit }}
      />
    </View>
  );
}

type Loading = SyntheticEvent<HTMLImageElement>;

/** Some browsers draw a mark and a frame in the place of a picture that could not be loaded. */
function hide({ currentTarget }: Loading) {
  currentTarget.style.visibility = 'hidden';
}

function show({ currentTarget }: Loading) {
  currentTarget.style.visibility = '';
}

const fill = { position: 'absolute', inset: 0, width: '100%', height: '100%' } as const;

const styles = StyleSheet.create({ frame: { overflow: 'hidden' } });
