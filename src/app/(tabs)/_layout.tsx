import { Tabs } from 'expo-router';

const TABS = ['dashboard', 'holdings', 'cashflow', 'goals'] as const;

export default function TabsLayout() {
  return (
    <Tabs screenOptions={{ headerShown: false }}>
      {TABS.map((name) => (
        <Tabs.Screen key={name} name={name} />
      ))}
    </Tabs>
  );
}
