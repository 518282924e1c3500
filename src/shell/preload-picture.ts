import { Asset } from 'expo-asset';
import type { ImageRequireSource } from 'react-native';

export function preloadPicture(picture: ImageRequireSource) {
  Asset.loadAsync(picture).catch(() => {}); // It loads when it is first shown.
}
