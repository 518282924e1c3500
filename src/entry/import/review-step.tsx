/*
 * Shows what importing the parsed file would do and lets the person settle how each of its wallets
 * lands. The outer component waits for the categories and the former imports; the inner one then
 * works out the plan and the landings anew on each render. The choices are held by the parent: a
 * card reports one through a callback, and the changed props run through the same derivation
 * again. Nothing is saved here; onImport only tells the parent to start.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useErrorText } from '@/core/errors';
import { groupedBy } from '@/core/grouped';
import { useNumberFormat } from '@/core/number-format';
import { type BackendError, failed, type Outcome, succeeded } from '@/core/outcome';
import { type Read, useRead } from '@/core/read';
import { listed } from '@/i18n/listed';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { FormerImports, ImportCategories } from '@/spending/import-requests';
import { useCategoryLabel } from '@/spending/labels';
import { nameKey } from '@/spending/name-key';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { ErrorBanner } from '@/ui/error-banner';
import { FigureLine } from '@/ui/figure-row';
import { buttonColumn } from '@/ui/responsive';
import { SkeletonScreen } from '@/ui/skeleton';
import { TextLink } from '@/ui/text-link';
import { buttonGap, colors, spacing, text } from '@/ui/theme';

import { categoryIdsByKey, categoryKey, systemKeysOf } from './import-categories';
import { buildMoneyLoverPlan, type MlPlan } from './import-plan';
import {
  type BalanceRule,
  balanceRuleOf,
  landingsOf,
  type MlLanding,
  saidUntil,
  takerOf,
  unmetWallets,
} from './import-wallets';
import type { MlIssue, MlParseResult } from './money-lover-file';

/**
 * The choices about wallets are keyed by the name a wallet has in the file, not by the name under
 * which it lands, so they still fit when a choice changes the landing.
 */
type ReviewStepProps = {
  file: MlParseResult;
  /** Names of wallets that are not merged. */
  separate: ReadonlySet<string>;
  /**
   * True sets the wallet apart, false merges it.
   */
  onSeparate: (name: string, separate: boolean) => void;
  /** Whether merged wallets keep their balance, where the person chose. */
  kept: ReadonlyMap<string, boolean>;
  /**
   * False takes the balance that the file comes to, true leaves the wallet the one it has.
   */
  onKeep: (name: string, keeps: boolean) => void;
  /** Takes a wallet out of the file. */
  onLeaveOut: (name: string) => void;
  /** Why the last run broke off. */
  error: BackendError | null;
  onImport: () => void;
  onBack: () => void;
};

/** What an import will do; before the ledger is there nobody knows. */
export function ReviewStep({ former, ...props }: ReviewStepProps & { former: Read<FormerImports> }) {
  const errorText = useErrorText();
  const { loading, error, myCategories, reload } = useHf();
  // Waiting is tested before the missing data below, otherwise the error banner would show while
  // the former imports are still being read.
  if (loading || former.waiting) return <SkeletonScreen parts={['list']} />;
  // A failed load blocks the review only when there are no categories at all. With some at hand
  // the review goes on with those.
  if (error && myCategories.length === 0)
    return <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />;
  // Nothing is being waited for here, so missing data means that the read failed. Without the
  // former imports the landings and balance rules could not be worked out, hence a retry instead
  // of a review.
  if (!former.data)
    return <ErrorBanner message={errorText(former.error)} onRetry={() => void former.reload()} />;
  return <Review {...props} former={former.data} />;
}

function Review({
  file,
  separate,
  onSeparate,
  kept,
  onKeep,
  onLeaveOut,
  error,
  onImport,
  onBack,
  former,
}: ReviewStepProps & { former: FormerImports }) {
  const t = useText();
  const errorText = useErrorText();
  const { numUpTo } = useNumberFormat();
  const { baseCurrency } = useApp();
  const { wallets, myWallets, archivedWallets, myCategories } = useHf();
  const outside = t('flow.import.outsideWallet');
  // The translated name for the outside goes into the plan as the name of a wallet, and the same
  // string is looked up again below to tell where those entries land. Both uses must keep sharing
  // one value.
  const plan = buildMoneyLoverPlan(file.rows, outside, systemKeysOf(myCategories));
  // Instead of a code some files hold a sign, which may stand for several currencies.
  const foreign = [...new Set(file.rows.map(({ currency }) => currency ?? ''))].filter(
    (code) => /^[A-Z]{3}$/.test(code) && code !== baseCurrency,
  );
  // This depends on the choices in separate, so pressing a chip on a card can change where that
  // wallet lands, its rule and its note in the next render.
  const landings = landingsOf(plan.wallets, myWallets, separate, former.names, archivedWallets);
  // Wallets that the person can see but does not own. The names are stored through nameKey, so
  // whatever is looked up here has to pass through nameKey as well. A match offers to leave the
  // file's wallet out, but only where it would not go into an existing one.
  const sharedNames = new Set(
    wallets.filter(({ my_role: role }) => role !== 'owner').map(({ name }) => nameKey(name)),
  );
  const unmet = unmetWallets(landings, myWallets, former.names).map(({ name }) => name);
  // The warning about missing minus signs needs more than half of the operations to be income: 6
  // of 10 bring it, 5 of 10 do not, and an empty plan compares 0 with 0 and stays quiet. A file
  // without rows has neither a summary nor the import button, so the way to another file is what
  // remains.
  return (
    <>
      <View>
        {error && <ErrorBanner message={`${errorText(error)} ${t('flow.import.retryNote')}`} />}
        <Card style={styles.card}>
          <Text role="heading" aria-level={2} style={text.h3}>
            {t('flow.import.found', { count: numUpTo(file.rows.length) })}
          </Text>
          {file.rows.length > 0 && <Summary plan={plan} former={former.categories} />}
          <Issues issues={file.issues} />
          {plan.ops.filter(({ kind }) => kind === 'income').length > plan.ops.length / 2 && (
            <Text style={[text.note, styles.danger]}>{t('flow.import.noMinus')}</Text>
          )}
          {foreign.length > 0 && (
            <Text style={[text.note, styles.danger]}>
              {t('flow.import.foreign', { currencies: listed(t, foreign), base: baseCurrency })}
            </Text>
          )}
          {plan.usesOutside && (
            <Text style={text.note}>
              {t('flow.import.outsideNote', {
                count: numUpTo(plan.lone),
                name: takerOf(outside, myWallets, former.names)?.name ?? outside,
              })}
            </Text>
          )}
          {unmet.length > 0 && (
            <Text style={text.note}>{t('flow.import.otherNames', { names: listed(t, unmet) })}</Text>
          )}
        </Card>
      </View>
      {landings.map((landing) => (
        <WalletCard
          key={landing.wallet.name}
          landing={landing}
          rule={balanceRuleOf(landing, former, kept.get(landing.wallet.name))}
          said={landing.into ? saidUntil(landing.into, former.said) : undefined}
          separate={separate.has(landing.wallet.name)}
          onSeparate={(apart) => onSeparate(landing.wallet.name, apart)}
          onKeep={(keeps) => onKeep(landing.wallet.name, keeps)}
          onLeaveOut={
            !landing.into && sharedNames.has(nameKey(landing.wallet.name))
              ? () => onLeaveOut(landing.wallet.name)
              : undefined
          }
        />
      ))}
      <View style={styles.ways}>
        {file.rows.length > 0 && (
          <Button title={t('flow.import.run', { count: numUpTo(plan.ops.length) })} onPress={onImport} />
        )}
        <Button variant="ghost" title={t('flow.import.another')} onPress={onBack} />
      </View>
    </>
  );
}

/**
 * Wallets and pairs are known from the plan at once, while the number of new categories depends on
 * a read. Until that has brought its ids an ellipsis holds the place, so the count is never shown
 * as 0 by mistake.
 */
function Summary({ plan, former }: { plan: MlPlan; former: ImportCategories }) {
  const t = useText();
  const labelOf = useCategoryLabel();
  const { numUpTo } = useNumberFormat();
  const { myCategories } = useHf();
  // What the app's categories are called in its other languages has to be loaded.
  async function readIds(): Promise<Outcome<ReadonlyMap<string, string>>> {
    try {
      return succeeded(await categoryIdsByKey(myCategories, labelOf, former));
    } catch (cause) {
      // The declared result is an outcome, so a rejection is turned into a failed one here instead
      // of escaping. String() copes with whatever was thrown, even if it is no Error.
      return failed({ message: String(cause) });
    }
  }
  const { data: ids } = useRead('categories', readIds, undefined, myCategories);
  // New are the categories whose key has no id yet: of 12 in the plan with 9 found, 3 are counted.
  // The kind is part of what the key is made from, so a name is looked up for its own kind.
  const added = ids && plan.categories.filter(({ kind, name }) => !ids.has(categoryKey(kind, name)));
  return (
    <Text style={text.note}>
      {t('flow.import.summary', {
        wallets: numUpTo(plan.wallets.length),
        pairs: numUpTo(plan.pairs),
        cats: added ? numUpTo(added.length) : '…',
      })}
    </Text>
  );
}

/**
 * How many line numbers are named for one reason before an ellipsis stands for the rest.
 */
const NAMED_LINES = 5;

/** For each reason how many lines are left out, and the first of them. */
function Issues({ issues }: { issues: readonly MlIssue[] }) {
  const t = useText();
  const { numUpTo } = useNumberFormat();
  // One text for each reason, which is why the reason can be the key. Without issues the array is
  // empty and nothing is drawn.
  return [...groupedBy(issues, ({ reason }) => reason)].map(([reason, alike]) => {
    // Seven lines with one reason, say 3, 8, 9, 14, 20, 31 and 40, are counted as 7 and listed as
    // 3, 8, 9, 14, 20 and an ellipsis. Exactly five are listed in full.
    const lines = alike.slice(0, NAMED_LINES).map(({ line }) => String(line));
    if (alike.length > NAMED_LINES) lines.push('…');
    return (
      <Text key={reason} style={[text.note, styles.danger]}>
        {t('flow.import.issues', { count: numUpTo(alike.length), lines: listed(t, lines) })}
        {`\n${t(`flow.import.issue.${reason}`)}`}
      </Text>
    );
  });
}

type WalletCardProps = {
  landing: MlLanding;
  /**
   * Decides the note below and which balance chip is active: 'file' marks the file's balance,
   * while 'today' and 'goesOn' both mark the kept one.
   */
  rule: BalanceRule;
  /** Until when entries are in what somebody has said it held. */
  said: string | undefined;
  separate: boolean;
  onSeparate: (separate: boolean) => void;
  onKeep: (keeps: boolean) => void;
  /** For one that somebody else shares under its name: it may be the same. */
  onLeaveOut: (() => void) | undefined;
};

function WalletCard({ landing, rule, said, separate, onSeparate, onKeep, onLeaveOut }: WalletCardProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { numUpTo } = useNumberFormat();
  const { money } = useApp();
  // The wallet is the one in the file, same is the namesake in the app if there is one, and into
  // is the wallet that the entries go to. Without into a new wallet is made.
  const { wallet, same, into } = landing;
  const isArchived = Boolean(into?.archived_at);
  // What an earlier import made beside it takes this one too, without a choice.
  const known = isArchived ? same : (into ?? same);
  // Merging or setting apart is offered only while the namesake is what counts. A wallet set apart
  // with no into falls back to same, so the chips stay and the choice can be undone. When into is
  // another, unarchived wallet, known differs from same and the chips go. The comparison is by
  // identity, so both must be the very same object.
  const choosing = same !== undefined && known === same;

  // The order of the tests matters. 'goesOn' comes first, or a wallet with into would get the
  // merge note. 'today' quotes the balance of the app's wallet, any other rule with into the
  // file's total on its last day. Without into the name decides: "Cash" landing as "Cash" is
  // simply new, "Cash" landing as "Cash 2" has to be told.
  function note(): string {
    if (rule === 'goesOn') return t('flow.import.continueNote');
    if (into && rule === 'today') return t('flow.import.keepNote', { amount: money(into.balance) });
    if (into)
      return t('flow.import.mergeNote', { amount: money(wallet.total), date: dateText(wallet.lastDate) });
    if (landing.name === wallet.name) return t('flow.import.newWallet');
    return t('flow.import.separateNote', { name: landing.name });
  }

  // The balance chips need an existing wallet, since a new one has no balance to keep. The last
  // line names the first day that the stated balance does not cover: entries are in it up to and
  // including said, so 31 May is shown as 1 June.
  return (
    <Card style={styles.card}>
      <FigureLine
        label={wallet.name}
        labelStyle={text.title}
        figure={money(wallet.total)}
        figureStyle={text.title}
      />
      <Text style={text.muted}>
        {t('flow.import.walletLine', {
          count: numUpTo(wallet.rows),
          from: dateText(wallet.firstDate),
          to: dateText(wallet.lastDate),
        })}
      </Text>
      {known && <Text style={text.note}>{t('flow.import.sameName', { name: known.name })}</Text>}
      {choosing && (
        <View style={styles.chips}>
          <Chip label={t('flow.import.merge')} active={!separate} onPress={() => onSeparate(false)} />
          <Chip label={t('flow.import.separate')} active={separate} onPress={() => onSeparate(true)} />
        </View>
      )}
      {isArchived && <Text style={text.note}>{t('flow.import.archivedWallet')}</Text>}
      {into && (
        <View style={styles.chips}>
          <Chip label={t('flow.import.fileBalance')} active={rule === 'file'} onPress={() => onKeep(false)} />
          <Chip label={t('flow.import.keepBalance')} active={rule !== 'file'} onPress={() => onKeep(true)} />
        </View>
      )}
      {rule !== 'goesOn' && wallet.opening === 0 && <Text style={text.fine}>{t('flow.import.noStart')}</Text>}
      <Text style={text.fine}>{note()}</Text>
      {onLeaveOut && (
        <View>
          <Text style={text.note}>{t('flow.import.sharedWallet')}</Text>
          <TextLink atStart title={t('flow.import.leaveOut')} of={wallet.name} onPress={onLeaveOut} />
        </View>
      )}
      {rule === 'goesOn' && said && (
        <Text style={text.fine}>{t('flow.import.continueKept', { date: dateText(addDays(said, 1)) })}</Text>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, paddingVertical: spacing.xs },
  danger: { color: colors.danger },
  ways: { ...buttonColumn, alignSelf: 'center', gap: buttonGap, marginTop: spacing.sm },
});
