import { Linking } from 'react-native';

/** Whether the device has an app that takes the message. Asking beforehand would need a permission on Android. */
export function openMail(link: string): Promise<boolean> {
  return Linking.openURL(link).then(
    () => true,
    () => false,
  );
}
