import { useLocalSearchParams, useNavigation } from 'expo-router';
import { useLayoutEffect } from 'react';

type Asked<Name extends string> = Partial<Record<Name, string>>;

/**
 * Hands over what another screen asks of this tab. It leaves the address then, so that neither a tap on the tab nor a
 * reload brings it back.
 */
export function useArrival<Name extends string>(
  names: readonly Name[],
  arrive: (asked: Asked<Name>) => void,
) {
  // Not the router, which still means the screen that led here.
  const navigation = useNavigation<{ setParams: (params: Partial<Record<Name, undefined>>) => void }>();
  const params = useLocalSearchParams<Asked<Name>>();
  const asked = names.map((name) => params[name]);
  useLayoutEffect(() => {
    if (!asked.some(Boolean)) return;
    arrive(params);
    navigation.setParams(
      Object.fromEntries(names.map((name) => [name, undefined])) as Record<Name, undefined>,
    );
    // Once for each arrival.
    // oxlint-disable-next-line react/exhaustive-deps
  }, asked);
}
