import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import type { AppOperations } from '@/core/app-value';
import { useApp } from '@/core/app-state';
import type { CurrencyCode } from '@/core/currencies';
import { useDateFormat } from '@/core/date-pattern';
import { useErrorText } from '@/core/errors';
import { currentLanguage, type TextKey, useText } from '@/i18n/text';
import { ProfileAvatarButton } from '@/shell/profile-avatar-button';
import { LogoHalcyra } from '@/ui/brand';
import { Button } from '@/ui/button';
import { CurrencySelectField } from '@/ui/currency-select-field';
import { Field, Input } from '@/ui/field';
import { Icon, type IconName } from '@/ui/icon';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLargeText } from '@/ui/large-text';
import { useRefusal } from '@/ui/refusal';
import { formColumn } from '@/ui/responsive';
import { useStillOpen } from '@/ui/still-open';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';
import { useToast } from '@/ui/toast';

import { type AccountUnlink, fetchLastUnlink, fetchSpendingCurrency } from './data';
import { usualCurrency } from './usual-currency';

type HouseholdDraft = {
  step: 'intro' | 'form';
  name: string;
  myName: string;
  /** Null until somebody chooses one. */
  currency: CurrencyCode | null;
};

export const newHousehold = (myName: string): HouseholdDraft => ({
  step: 'intro',
  name: '',
  myName,
  currency: null,
});

type OnboardFamilyProps = {
  /** The caller keeps it, since a failed load may take this page away for a while. */
  draft: HouseholdDraft;
  onDraft: (draft: HouseholdDraft) => void;
  onCreate: AppOperations['createFamily'];
};

/** Where a person without a household starts one. */
export function OnboardFamily({ draft, onDraft, onCreate }: OnboardFamilyProps) {
  const { removal, currency } = useFormerHousehold();
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <View style={styles.bar}>
        <LogoHalcyra height={20} />
        {/* Their own wallets, and the ways to sign out, export and delete the account. */}
        <ProfileAvatarButton />
      </View>
      {draft.step === 'intro' ? (
        <Promises removal={removal} onStart={() => onDraft({ ...draft, step: 'form' })} />
      ) : (
        <HouseholdForm draft={draft} usual={currency} onDraft={onDraft} onCreate={onCreate} />
      )}
    </SafeAreaView>
  );
}

/** What is left of a household that somebody was in: how it ended, and what their own wallets are kept in. */
function useFormerHousehold() {
  const [removal, setRemoval] = useState<AccountUnlink | null>(null);
  const [kept, setKept] = useState<CurrencyCode | null>(null);
  useEffect(() => {
    void fetchLastUnlink().then(({ data }) => setRemoval(data));
    void fetchSpendingCurrency().then(({ data }) => setKept(data));
  }, []);
  return { removal, currency: kept ?? usualCurrency(currentLanguage()) };
}

const promises: readonly { icon: IconName; title: TextKey; sub: TextKey }[] = [
  { icon: 'ShieldCheck', title: 'onboarding.privacy1Title', sub: 'onboarding.privacy1Sub' },
  { icon: 'HandCoins', title: 'onboarding.privacy2Title', sub: 'onboarding.privacy2Sub' },
  { icon: 'Eye', title: 'onboarding.privacy3Title', sub: 'onboarding.privacy3Sub' },
  { icon: 'LockKey', title: 'onboarding.privacy4Title', sub: 'onboarding.privacy4Sub' },
];

function Promises({ removal, onStart }: { removal: AccountUnlink | null; onStart: () => void }) {
  const t = useText();
  const router = useRouter();
  const { session } = useApp();
  const title = t('onboarding.heroTitle');
  const large = useLargeText(); // What stands below the promises would leave them a few lines.
  // Whoever has a household under another address finds this page in its place.
  const used = t('join.signedInAs', { email: session?.user.email ?? '' });
  const invited = <Text style={[text.fine, styles.invited]}>{`${used}\n${t('onboarding.invited')}`}</Text>;
  return (
    <>
      <ScrollView contentContainerStyle={styles.page}>
        {removal && <RemovalNotice removal={removal} />}
        <View style={styles.head}>
          <Text role="heading" style={[text.pageTitle, titleFace(title), styles.hero]}>
            {title}
          </Text>
          <Text style={styles.lead}>{t('onboarding.heroLead')}</Text>
        </View>
        <View style={styles.promises}>
          {promises.map(({ icon, title, sub }) => (
            <View key={title} style={styles.promise}>
              <View style={styles.tile}>
                <Icon name={icon} size={22} color={colors.forest} />
              </View>
              <View style={styles.texts}>
                <Text style={styles.promiseTitle}>{t(title)}</Text>
                <Text style={text.paragraph}>{t(sub)}</Text>
              </View>
            </View>
          ))}
        </View>
        {large && invited}
      </ScrollView>
      <View style={styles.footer}>
        {!large && invited}
        <Button title={t('onboarding.start')} onPress={onStart} />
        <TextLink title={t('onboarding.viewPrivacy')} onPress={() => router.push('/profile/privacy')} />
      </View>
    </>
  );
}

function RemovalNotice({ removal }: { removal: AccountUnlink }) {
  const t = useText();
  const dateText = useDateFormat();
  const [title, body] = removal.household_deleted
    ? (['onboarding.deletedTitle', 'onboarding.deletedBody'] as const)
    : (['onboarding.removedTitle', 'onboarding.removedBody'] as const);
  return (
    <View role="status" style={styles.notice}>
      <Icon name="UserMinus" size={22} color={colors.warning} />
      <View style={styles.texts}>
        <Text style={text.title}>{t(title, { family: removal.family_name })}</Text>
        <Text style={text.paragraph}>{t(body, { date: dateText(removal.unlinked_at) })}</Text>
      </View>
    </View>
  );
}

function HouseholdForm({ draft, usual, onDraft, onCreate }: OnboardFamilyProps & { usual: CurrencyCode }) {
  const t = useText();
  const { refresh } = useApp();
  const errorText = useErrorText();
  const showToast = useToast();
  const stillOpen = useStillOpen();
  const { refuse, refusalOf } = useRefusal<'name' | 'myName'>();
  const [busy, setBusy] = useState(false);
  const { name, myName } = draft;
  const currency = draft.currency ?? usual;
  const change = (changes: Partial<HouseholdDraft>) => onDraft({ ...draft, ...changes });

  async function create() {
    if (busy) return;
    if (!name) return refuse('name', t('familyInfo.noName'));
    if (!myName) return refuse('myName', t('auth.noName'));
    setBusy(true);
    const { error } = await onCreate(name, myName, currency);
    if (error) {
      // It may have been made all the same: on another device, or by a request whose answer was lost.
      await refresh();
      if (!stillOpen()) return;
      showToast(error.code ? errorText(error) : t('onboarding.errorMsg'), 'error');
    }
    setBusy(false);
  }

  return (
    <KeyboardScrollView contentContainerStyle={[styles.page, styles.form]}>
      <View style={styles.head}>
        <Text role="heading" style={text.pageTitle}>
          {t('onboarding.title')}
        </Text>
        <Text style={styles.lead}>{t('onboarding.subtitle')}</Text>
      </View>
      <Field label={t('onboarding.familyName')} refusal={refusalOf('name')}>
        <Input value={name} onChangeText={(typed) => change({ name: typed })} autoCapitalize="words" />
      </Field>
      <Field label={t('onboarding.yourName')} refusal={refusalOf('myName')}>
        <Input
          value={myName}
          onChangeText={(typed) => change({ myName: typed })}
          autoCapitalize="words"
          autoComplete="name"
        />
      </Field>
      <Field label={t('onboarding.baseCurrency')}>
        <CurrencySelectField value={currency} onChange={(chosen) => change({ currency: chosen })} />
      </Field>
      <View style={styles.actions}>
        <Button
          title={t(busy ? 'onboarding.creating' : 'onboarding.start')}
          disabled={busy}
          onPress={create}
        />
        <TextLink title={t('common.back')} onPress={() => change({ step: 'intro' })} />
      </View>
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  bar: {
    ...formColumn,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingTop: spacing.md,
    paddingHorizontal: spacing.lg,
  },
  page: { ...formColumn, gap: spacing.lg, padding: spacing.lg },
  form: { gap: spacing.md },
  head: { gap: spacing.sm },
  hero: { fontSize: 30, lineHeight: 37 },
  lead: { fontSize: font.body, lineHeight: 24, fontFamily: fontFamily.regular, color: colors.slate },
  promises: { gap: 20 },
  promise: { flexDirection: 'row', gap: spacing.md },
  tile: {
    width: 44,
    height: 44,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mint,
  },
  texts: { flex: 1, gap: 2 },
  promiseTitle: { fontSize: font.body, fontFamily: fontFamily.bold, color: colors.ink },
  footer: {
    ...formColumn,
    gap: spacing.sm,
    paddingTop: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing.sm,
  },
  invited: { textAlign: 'center' },
  notice: {
    flexDirection: 'row',
    gap: 12,
    padding: spacing.md,
    borderRadius: radius.md,
    backgroundColor: colors.warningSoft,
  },
  actions: { gap: spacing.md, marginTop: spacing.sm },
});
