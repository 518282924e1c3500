/*
 * Renders the wallet edit sheet over a given ledger and follows the way from the warning on an
 * overdrawn purse to the reconciling page. The request for the number of entries is stubbed, so
 * the path depends on the ledger passed in and on what is pressed and typed.
 */
import { fireEvent, screen } from '@testing-library/react-native';

import { succeeded } from '@/core/outcome';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { wallet } from '@/spending/jest-rows';
import * as walletRequests from '@/spending/wallet-requests';

import { WalletEditSheet } from './wallet-edit-sheet';

test('a purse below zero leads to reconciling, which first asks about money moved from the bank', async () => {
  jest.spyOn(walletRequests, 'fetchWalletTxnCount').mockResolvedValue(succeeded(5));
  const purse = wallet('purse', { kind: 'cash', balance: -400 });
  const span = { from: '2000-01-01', to: '9999-12-31', readFrom: '2000-01-01' };
  const txnWindow = { ...span, rows: [], truncated: false, error: null };
  await openTestScreen(<WalletEditSheet wallet={purse} onClose={() => {}} />, {
    ledger: { wallets: [purse, wallet('bank')], txnWindow, currencyPending: null },
  });
  expect(screen.getByText(t('flow.wallet.belowZero'))).toBeOnTheScreen();
  await fireEvent.press(screen.getAllByText(t('flow.rebalance.title'))[0]!);

  const actual = screen.getByLabelText(t('flow.rebalance.actual'));
  // The purse stands at -400: 300 is 700 more than recorded and brings the question up, -500 is
  // 100 less and takes it away.
  await fireEvent.changeText(actual, '300');
  expect(screen.getByText(t('flow.rebalance.moved'))).toBeOnTheScreen();
  // What a purse lacks was mostly spent.
  await fireEvent.changeText(actual, '-500');
  expect(screen.queryByText(t('flow.rebalance.moved'))).toBeNull();
});
