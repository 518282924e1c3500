import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { dotted } from '@/core/dotted';
import { useErrorText } from '@/core/errors';
import { useNumberFormat } from '@/core/number-format';
import { CardTermsFields, EMPTY_TERMS, termsOf } from '@/debts/card-link';
import { useText } from '@/i18n/text';
import { isDebtOfWallet } from '@/spending/cards';
import { Button } from '@/ui/button';
import { ErrorBanner } from '@/ui/error-banner';
import { InfoBox } from '@/ui/info-box';
import { SelectField } from '@/ui/select-field';
import { buttonGap, text } from '@/ui/theme';

import type { FreeCards } from './free-cards';
import type { CardChoice } from './wallet-saving';

type CardMode = CardChoice['mode'];

/**
 * How a new card is to stand to the wealth ledger, as far as the person's role and the household's debts allow. A debt of its
 * name is preselected.
 */
export function useNewCard({ cards }: FreeCards, name: string) {
  const { canWrite, me } = useApp();
  const namesake = cards.find((card) => isDebtOfWallet(card, name, me?.id));
  const [pickedMode, setMode] = useState<CardMode>();
  const [chosenCard, setCard] = useState<string>();
  const [terms, setTerms] = useState(EMPTY_TERMS);

  const modes: readonly CardMode[] = [
    ...(canWrite ? (['new'] as const) : []),
    ...(canWrite && cards.length > 0 ? (['existing'] as const) : []),
    'none',
  ];
  const wanted = pickedMode ?? (namesake ? 'existing' : 'new');
  const mode = modes.includes(wanted) ? wanted : (modes[0] ?? 'none');
  const liabilityId = (cards.find(({ id }) => id === chosenCard) ?? namesake ?? cards[0])?.id ?? '';
  const choices: Record<CardMode, CardChoice> = {
    new: { mode: 'new', terms: termsOf(terms) },
    existing: { mode: 'existing', liabilityId },
    none: { mode: 'none' },
  };
  return {
    modes,
    choice: choices[mode],
    incomplete: mode === 'existing' && liabilityId === '',
    terms,
    setMode,
    setCard,
    setTerms,
  };
}

type NewCardFieldsProps = { card: ReturnType<typeof useNewCard>; free: FreeCards };

export function NewCardFields({ card, free: { cards, linked } }: NewCardFieldsProps) {
  const t = useText();
  const errorText = useErrorText();
  const { money } = useApp();
  const { choice, modes } = card;
  const texts = {
    new: { title: t('flow.card.modeNew'), sub: t('flow.card.modeNewSub') },
    existing: { title: t('flow.card.modeExisting'), sub: t('flow.card.modeExistingSub') },
    none: { title: t('flow.card.modeNone'), sub: t('flow.card.modeNoneSub') },
  };
  return (
    <>
      {linked.error && <ErrorBanner message={errorText(linked.error)} onRetry={() => void linked.reload()} />}
      <SelectField
        label={t('flow.card.mode')}
        hint={texts[choice.mode].sub}
        value={choice.mode}
        options={modes.map((value) => ({ value, ...texts[value] }))}
        onChange={card.setMode}
      />
      {choice.mode === 'existing' && (
        <SelectField
          label={t('flow.card.pickCard')}
          value={choice.liabilityId}
          options={cards.map(({ id, name, current_balance: owed }) => ({
            value: id,
            title: name,
            sub: money(owed),
          }))}
          onChange={card.setCard}
        />
      )}
      {choice.mode === 'new' && <CardTermsFields value={card.terms} onChange={card.setTerms} />}
    </>
  );
}

type LinkedCardBoxProps = { liabilityId: string; onLeave: () => void; onUnlink: () => void };

/** What a card wallet that follows a debt shows in place of its kind. */
export function LinkedCardBox({ liabilityId, onLeave, onUnlink }: LinkedCardBoxProps) {
  const t = useText();
  const router = useRouter();
  const { money, liabilities } = useApp();
  const { pctUpTo } = useNumberFormat();
  const debt = liabilities.find(({ id }) => id === liabilityId);
  const terms = [
    debt?.original_amount && t('flow.card.limitOf', { amount: money(debt.original_amount) }),
    debt?.interest_rate && t('flow.card.rateOf', { rate: pctUpTo(debt.interest_rate) }),
  ].filter(Boolean);
  return (
    <InfoBox tone="mint">
      <Text style={text.title}>
        {t('flow.card.linkedTo', { name: debt?.name ?? t('flow.card.liability') })}
      </Text>
      <Text style={text.fine}>{t('flow.card.linkedSub')}</Text>
      {terms.length > 0 && <Text style={text.muted}>{dotted(...terms)}</Text>}
      <View style={styles.buttons}>
        {debt && (
          <Button
            size="sm"
            variant="line"
            title={t('flow.card.openDebt')}
            onPress={() => {
              onLeave();
              router.push(`/liability/${debt.id}`);
            }}
          />
        )}
        <Button size="sm" variant="ghost" title={t('flow.card.unlink')} onPress={onUnlink} />
      </View>
    </InfoBox>
  );
}

const styles = StyleSheet.create({ buttons: { gap: buttonGap / 2, marginTop: buttonGap / 2 } });
