import { render, screen } from '@testing-library/react-native';
import { StyleSheet, Text } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { PageScrollView } from './page-scroll-view';

test.each([
  { over: "Android's three buttons", bottom: 48, own: { padding: 16 }, room: 64 },
  { over: 'the home indicator', bottom: 34, own: { padding: 16, paddingBottom: 80 }, room: 80 },
])('a page ends clear of $over', async ({ bottom, own, room }) => {
  await render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom, left: 0 }}>
      <PageScrollView contentContainerStyle={own}>
        <Text>Last line</Text>
      </PageScrollView>
    </SafeAreaInsetsContext>,
  );
  const { contentContainerStyle } = screen.getByText('Last line').parent?.parent?.props ?? {};
  expect(StyleSheet.flatten(contentContainerStyle)).toMatchObject({ paddingBottom: room });
});
