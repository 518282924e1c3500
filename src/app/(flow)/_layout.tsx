import { Tabs } from 'expo-router';

export default function FlowLayout() {
  return <Tabs screenOptions={{ headerShown: false }} />;
}
