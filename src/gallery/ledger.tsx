/*
 * Prints the number of transactions of the past year and the balance as one text, and on a press
 * books a fixed expense of 1000 on the first wallet and reloads.
 */
import { Text, View } from 'react-native';

import { AppProvider } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { today } from '@/core/today';
import { HfProvider, useHf, useHfActive, useHfTxns } from '@/spending/hf-provider';
import { saveTransaction } from '@/spending/txn-requests';
import { Button } from '@/ui/button';

/** The ledger of whoever is signed in, with nothing around it: the measurements open this page. */
export default function LedgerPage() {
  return (
    <AppProvider>
      <HfProvider>
        <Ledger />
      </HfProvider>
    </AppProvider>
  );
}

function Ledger() {
  useHfActive();
  const { wallets, categories, scopeBalance, reload } = useHf();
  const day = today();
  const { rows, loading } = useHfTxns(addDays(day, -365), day);
  const [wallet] = wallets;

  async function save() {
    // Without a wallet there is nothing to book on, so a press does nothing.
    if (!wallet) return;
    // If no category has this key, the id is undefined and the expense is still sent.
    const food = categories.find((category) => category.default_key === 'food');
    await saveTransaction({
      ...{ id: null, kind: 'expense', walletId: wallet.id, categoryId: food?.id, amount: 1000 },
      ...{ note: null, tags: [], occurredOn: day },
    });
    // Reached only once the save has gone through; a rejected save skips the reload.
    await reload();
  }

  return (
    <View>
      {!loading && wallet && <Text testID="figures">{`${rows.length} ${scopeBalance}`}</Text>}
      <Button title="Save" onPress={() => void save()} />
    </View>
  );
}
