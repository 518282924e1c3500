import { StatusBar } from 'expo-status-bar';

/** While it is mounted, the clock and its neighbours are white: for a dark page. */
export const LightStatusBar = () => <StatusBar style="light" />;

const NOTHING = {};

/** What the stack's screens need for it. */
export const useStatusBarStyle = () => NOTHING;
