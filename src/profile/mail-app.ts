import { Linking } from 'react-native';

/** Whether the device has an app that takes the message. */
export async function openMail(link: string): Promise<boolean> {
  if (!(await Linking.canOpenURL(link).catch(() => false))) return false;
  return Linking.openURL(link).then(
    () => true,
    () => false,
  );
}
