import { render, screen } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { ConfirmProvider } from '@/ui/confirm';
import { ToastProvider } from '@/ui/toast';

import { HoldingsFilterSheet } from './holdings-filter-sheet';
import { NO_FILTER } from './holdings-lists';

it('names the type chosen though nothing of it is left', async () => {
  await render(
    <AppStandIn liveAssets={[]}>
      <ConfirmProvider>
        <ToastProvider>
          <HoldingsFilterSheet
            view="layer"
            filter={{ ...NO_FILTER, category: 'Gold' }}
            onChange={() => {}}
            onClose={() => {}}
          />
        </ToastProvider>
      </ConfirmProvider>
    </AppStandIn>,
  );
  expect(screen.getByRole('button', { name: 'By type: Gold' })).toBeOnTheScreen();
});
