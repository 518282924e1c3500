import { type ReactNode, useEffect } from 'react';
import { Text } from 'react-native';

// Takes the router's place in component tests, which `jest.setup.js` sees to. Tests import `router` from expo-router as
// screens do, and ask it where the screen has led.

export const router = {
  push: jest.fn(),
  navigate: jest.fn(),
  replace: jest.fn(),
  back: jest.fn(),
  canGoBack: jest.fn(() => true),
  dismiss: jest.fn(),
  dismissTo: jest.fn(),
  dismissAll: jest.fn(),
  canDismiss: jest.fn(() => true),
  setParams: jest.fn(),
  prefetch: jest.fn(),
};

const navigation = {
  addListener: () => () => {},
  isFocused: () => true,
  setOptions: () => {},
  getState: () => undefined,
};

export type TestPlace = { path?: string; params?: Readonly<Record<string, string>> };
let place: TestPlace = {};

/** From now on the router is here and has led nowhere. */
export function standAt(next: TestPlace) {
  place = next;
  for (const step of Object.values(router)) step.mockClear();
}

const NO_PARAMS = {};
export const useRouter = () => router;
export const useNavigation = () => navigation;
export const useIsFocused = () => true;
export const usePathname = () => place.path ?? '/';
export const useSegments = () => usePathname().split('/').slice(1);
export const useLocalSearchParams = () => place.params ?? NO_PARAMS;
export const useFocusEffect = (effect: () => void | (() => void)) => useEffect(effect, [effect]);

type Header = { options?: { headerRight?: (props: object) => ReactNode } };
/** Of a screen's header only the buttons are drawn. */
export const Stack = { Screen: ({ options }: Header) => options?.headerRight?.({}) };

type LinkProps = { href: unknown; children: ReactNode };
export const Link = ({ href, children }: LinkProps) => (
  <Text role="link" onPress={() => router.push(href)}>
    {children}
  </Text>
);

export function Redirect({ href }: { href: unknown }) {
  useEffect(() => router.replace(href), [href]);
  return null;
}
