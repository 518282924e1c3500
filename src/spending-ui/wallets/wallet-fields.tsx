/*
 * Provides the fields of the wallet form. They keep no form state of their own: each draws from
 * the `WalletForm` it is given and reports a change to its parent. The name and the opening amount
 * hand up just the changed part, while `KindField` hands up a whole form, because another kind can
 * also empty the opening amount. Which kinds are on offer and which look is shown is worked out in
 * the form and kind helpers.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { currencyName } from '@/core/currencies';
import { useText } from '@/i18n/text';
import { isPayLater } from '@/spending/cards';
import type { WalletKind } from '@/spending/records';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { Field, Input } from '@/ui/field';
import { MoneyInput } from '@/ui/money-input';
import type { usePhoto } from '@/ui/photo-upload';
import { Picture } from '@/ui/picture';
import { colors, spacing } from '@/ui/theme';

import { FieldWarning } from '../field-warning';
import { HfLookRow } from '../looks/look-choices';
import { HfLookThumb } from '../looks/look-glyph';
import { shownLook, type WalletForm, withKind } from './wallet-form';
import { allowedWalletKinds } from './wallet-kinds';

type Change = (changed: Partial<WalletForm>) => void;

/**
 * Gives picture, look and loading veil one size, so that they cover each other; half of it, 32, as
 * the radius makes the picture and the veil round.
 */
const THUMB = 64;
const NAME_MAX = 60;

type PhotoRowProps = { form: WalletForm; photo: ReturnType<typeof usePhoto>; onRemove: () => void };

export function PhotoRow({ form, photo, onRemove }: PhotoRowProps) {
  const t = useText();
  const { image } = form;
  // Covers a stored photo as well as a freshly picked one. Only the picked one is drawn from its
  // base64 data; a stored one goes by its address through `HfLookThumb`.
  const hasPhoto = image.kind !== 'default';
  return (
    <View style={styles.photo}>
      <View>
        {image.kind === 'upload' ? (
          <Picture
            source={{ uri: `data:image/jpeg;base64,${image.base64}` }}
            contentFit="cover"
            style={styles.thumb}
          />
        ) : (
          <HfLookThumb
            look={shownLook(form)}
            avatarUrl={image.kind === 'url' ? image.url : null}
            size={THUMB}
          />
        )}
        {photo.preparing && (
          <View style={[styles.thumb, styles.preparing]}>
            <ActivityIndicator color={colors.forest} accessibilityLabel={t('common.loading')} />
          </View>
        )}
      </View>
      <View style={styles.photoButtons}>
        <Button
          size="sm"
          variant="secondary"
          title={t(hasPhoto ? 'flow.wallet.changePhoto' : 'flow.wallet.addPhoto')}
          disabled={photo.preparing}
          onPress={() => void photo.upload()}
          style={styles.photoButton}
        />
        {hasPhoto && (
          <Button
            size="sm"
            variant="ghost"
            title={t('flow.wallet.removePhoto')}
            onPress={() => {
              // `onRemove` resets only the image in the form, so the photo hook has to be told
              // separately.
              photo.drop();
              onRemove();
            }}
            style={styles.photoButton}
          />
        )}
      </View>
    </View>
  );
}

export function NameField({ form, taken, onChange }: { form: WalletForm; taken: boolean; onChange: Change }) {
  const t = useText();
  return (
    <Field label={t('flow.wallet.name')}>
      <Input
        value={form.name}
        onChangeText={(name) => onChange({ name })}
        placeholder={t('flow.wallet.namePh')}
        maxLength={NAME_MAX}
      />
      {taken && <FieldWarning>{t('flow.wallet.nameTaken')}</FieldWarning>}
    </Field>
  );
}

type KindFieldProps = {
  form: WalletForm;
  /**
   * Undefined as long as the wallet is not stored.
   */
  saved: WalletKind | undefined;
  used: boolean;
  count: number | null | undefined;
  onChange: (form: WalletForm) => void;
};

/**
 * `used` narrows the choice, `count` only explains it. While the count is still being read, `used`
 * is already true and the kinds are narrowed, but no hint claims that entries are the reason.
 */
export function KindField({ form, saved, used, count, onChange }: KindFieldProps) {
  const t = useText();
  // Names the side the wallet is held to: a card stays a card, and the other kinds cannot become
  // one.
  const locked = saved === 'credit_card' ? 'flow.wallet.kindLockedFromCard' : 'flow.wallet.kindLockedToCard';
  const kinds = allowedWalletKinds(saved, used);
  const isCard = form.kind === 'credit_card';
  // Suggests the card only where it can be picked; a cash wallet in use offers cash, bank and
  // ewallet, so the advice would lead nowhere.
  const isOwed = !isCard && isPayLater(form.name) && kinds.includes('credit_card');
  // Whoever takes any card for a credit card could put no money on it.
  const mayBePaidNow = isCard && !saved && !isPayLater(form.name);
  // The lock goes before any advice. A count of 0, null or undefined passes on to the advice drawn
  // from the name.
  const hint = count ? locked : isOwed ? 'flow.wallet.payLater' : mayBePaidNow ? 'flow.wallet.payNow' : null;
  return (
    <Field label={t('flow.wallet.kind')} hint={hint ? t(hint) : undefined}>
      <View style={styles.kinds}>
        {kinds.map((kind) => (
          <Chip
            key={kind}
            label={t(`flow.wallet.kinds.${kind}`)}
            active={kind === form.kind}
            onPress={() => onChange(withKind(form, kind))}
          />
        ))}
      </View>
    </Field>
  );
}

type OpeningFieldProps = {
  form: WalletForm;
  /** Entries rest on it. */
  locked: boolean;
  /**
   * Null when it could not be read, undefined while unknown; neither brings up the hint about
   * entries.
   */
  count: number | null | undefined;
  onChange: Change;
};

/**
 * A card takes what is owed, without a minus: 70 typed here is stored as an opening balance of
 * -70. Other kinds allow the sign, since an account may start overdrawn.
 */
export function OpeningField({ form, locked, count, onChange }: OpeningFieldProps) {
  const t = useText();
  const { baseCurrency } = useApp();
  // The first label of each pair is for the locked field, the second for one that can be filled
  // in. `as const` keeps the keys as literal types instead of widening them to `string`.
  const labels =
    form.kind === 'credit_card'
      ? (['flow.card.debtOpening', 'flow.card.debt'] as const)
      : (['flow.wallet.openingEdit', 'flow.wallet.opening'] as const);
  return (
    <Field
      label={t(labels[locked ? 0 : 1])}
      hint={locked && count ? t('flow.wallet.openingLocked') : currencyName(t, baseCurrency)}
    >
      <MoneyInput
        value={form.opening}
        onChangeText={(opening) => onChange({ opening })}
        placeholder="0"
        signed={form.kind !== 'credit_card' && 'seldom'}
        readOnly={locked}
      />
    </Field>
  );
}

/**
 * The look can still be chosen while a photo covers it; the label then says that it lies under the
 * photo.
 */
export function WalletLookField({ form, onOpen }: { form: WalletForm; onOpen: () => void }) {
  const t = useText();
  const underPhoto = form.image.kind !== 'default';
  return (
    <Field label={t(underPhoto ? 'flow.wallet.iconUnderPhoto' : 'flow.look.label')}>
      <HfLookRow look={shownLook(form)} onPress={onOpen} />
    </Field>
  );
}

/**
 * `preparing` is laid over the thumb by its absolute position, so the row does not shift while a
 * photo is loading.
 */
const styles = StyleSheet.create({
  photo: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  thumb: { width: THUMB, height: THUMB, borderRadius: THUMB / 2 },
  preparing: {
    position: 'absolute',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.7)',
  },
  photoButtons: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  photoButton: { flexShrink: 1 },
  kinds: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
