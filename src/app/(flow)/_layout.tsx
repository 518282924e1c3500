import { Tabs } from 'expo-router';

const TABS = ['overview', 'transactions', 'invest', 'budget'] as const;

export default function FlowLayout() {
  return (
    <Tabs screenOptions={{ headerShown: false }}>
      {TABS.map((name) => (
        <Tabs.Screen key={name} name={name} />
      ))}
    </Tabs>
  );
}
