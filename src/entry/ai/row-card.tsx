import { StyleSheet, Text } from 'react-native';

import type { AiTxnRow } from '@/core/ai-rows';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { AiRowCard } from '@/shell/ai-review';
import { useHf } from '@/spending/hf-provider';
import { useCategoryItems, useWalletItems } from '@/spending/labels';
import type { Category } from '@/spending/records';
import { SearchPicker } from '@/spending-ui/search-picker';
import { font, text } from '@/ui/theme';

type RowCardProps = {
  row: AiTxnRow;
  categories: readonly Category[];
  disabled: boolean;
  onChange: (row: AiTxnRow) => void;
};

/** An entry as the assistant read it, with its wallets and category to correct. */
export function RowCard({ row, disabled, onChange, categories }: RowCardProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const { money } = useApp();
  const { keep, kind, amount, date, note } = row;
  const title = `${t(`ai.kind.${kind}`)} · ${formatDate(date)}`;
  return (
    <AiRowCard
      keep={keep}
      onKeep={(next) => onChange({ ...row, keep: next })}
      disabled={disabled}
      label={[title, note, money(amount)].filter(Boolean).join(', ')}
      texts={
        <>
          <Text style={styles.title}>{title}</Text>
          {note !== '' && (
            <Text numberOfLines={2} style={text.fine}>
              {note}
            </Text>
          )}
        </>
      }
      figure={money(amount)}
    >
      <Choices row={row} disabled={disabled} onChange={onChange} categories={categories} />
    </AiRowCard>
  );
}

function Choices({ row, categories, disabled, onChange }: RowCardProps) {
  const t = useText();
  const wallets = useWalletItems()(useHf().writableWallets);
  const categoryItems = useCategoryItems();
  const transfer = row.kind === 'transfer';
  const walletTexts = {
    title: t('flow.wallet.pickTitle'),
    placeholder: t('flow.add.walletPh'),
    searchPlaceholder: t('flow.add.walletSearch'),
  };
  return (
    <>
      <SearchPicker
        {...walletTexts}
        label={t(transfer ? 'flow.add.from' : 'flow.add.wallet')}
        items={wallets}
        selectedId={row.wallet_id}
        onSelect={(id) => onChange({ ...row, wallet_id: id })}
        disabled={disabled}
      />
      {transfer ? (
        <SearchPicker
          {...walletTexts}
          label={t('flow.add.to')}
          items={wallets.filter(({ id }) => id !== row.wallet_id)}
          selectedId={row.to_wallet_id}
          onSelect={(id) => onChange({ ...row, to_wallet_id: id })}
          disabled={disabled}
        />
      ) : (
        <SearchPicker
          label={t('flow.add.category')}
          title={t('flow.add.category')}
          placeholder={t('flow.add.needCategory')}
          searchPlaceholder={t('flow.add.categorySearch')}
          items={categoryItems(categories.filter(({ kind }) => kind === row.kind))}
          selectedId={row.category_id}
          onSelect={(id) => onChange({ ...row, category_id: id })}
          disabled={disabled}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  // On a phone most dates then fit on one line beside the amount.
  title: { ...text.title, fontSize: font.small },
});
