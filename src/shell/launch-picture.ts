import { hide, preventAutoHideAsync } from 'expo-splash-screen';

// The system's own picture of the launch stays until the app has drawn something to see under it.
preventAutoHideAsync().catch(() => {});

export const removeLaunchPicture = hide;
