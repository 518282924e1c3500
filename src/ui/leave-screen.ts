import { useNavigation, useRouter } from 'expo-router';

/** Goes back; a screen that was opened by a link has nothing behind it and leads to the first one of its space. */
export function useWayBack(): () => void {
  const router = useRouter();
  const navigation = useNavigation();
  return () => {
    if (router.canGoBack()) return router.back();
    const here = navigation.getState()?.routes.at(-1)?.name;
    router.replace(here?.startsWith('flow/') ? '/(flow)/overview' : '/');
  };
}

/** The same for the screen it is called in: after an answer that came late it does nothing once the person has moved on. */
export function useLeaveScreen(): () => void {
  const navigation = useNavigation();
  const goBack = useWayBack();
  return () => {
    if (navigation.isFocused()) goBack();
  };
}
