/*
 * Shows someone what deleting their account would cost them and then carries the deletion out. The
 * screen waits until the household and the viewer's own member record are known, turns them into
 * one departure value and passes it down, so the texts and the deletion go by the same facts.
 * Deleting runs in a fixed order: confirm, gather the photo paths, delete the account, sign out.
 * Signed-out visitors get a login button instead, and a demo gets its wall.
 */
import { useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { deleteMyAccount, type Departure, departureOf, photosOfAccount } from '@/profile/account-deletion';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { useConfirm } from '@/ui/confirm';
import { DemoWall } from '@/ui/demo';
import { ErrorBanner } from '@/ui/error-banner';
import { useFailedWrite } from '@/ui/failed-write';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { PageScrollView } from '@/ui/page-scroll-view';
import { buttonColumn } from '@/ui/responsive';
import { SkeletonScreen } from '@/ui/skeleton';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

export default function DeleteAccount() {
  const { session, loading, demo, family, members, me, householdKnown, error, refresh, requestRightsData } =
    useApp();
  // Whoever has not agreed to the terms must be able to leave all the same.
  useEffect(requestRightsData, [requestRightsData]);
  if (demo) return <DemoWall />;
  // While loading is still true, a missing session proves nothing yet, so the login prompt waits
  // for it.
  if (!session && !loading) return <SignedOut />;
  // Without it nobody can tell what would be lost.
  const ready = householdKnown && (!family || me !== null);
  // Ready is tested before error, so a failed refresh does not take away a page whose data is
  // already there. No household at all counts as ready once that is known, but a household without
  // the viewer's own record does not. Missing data without an error is taken as still loading.
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      {ready ? (
        <Farewell departure={departureOf(family, members, me)} />
      ) : error !== null ? (
        <ErrorBanner message={error} onRetry={() => void refresh()} />
      ) : (
        <SkeletonScreen parts={['list']} />
      )}
    </PageScrollView>
  );
}

/** For people who look up how it is done, from a store's page for instance. */
function SignedOut() {
  const t = useText();
  const router = useRouter();
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <Text style={styles.body}>{t('deleteAccount.signedOut')}</Text>
      <Button title={t('auth.loginBtn')} onPress={() => router.push('/(auth)/login')} />
    </PageScrollView>
  );
}

/**
 * The departure picks the texts. An owner with two others in the household sees their names and
 * the offer to hand over; an owner alone or a plain member sees one info box instead. The export
 * offer and the delete button follow in either case.
 */
function Farewell({ departure }: { departure: Departure }) {
  const t = useText();
  const router = useRouter();
  const { family } = useApp();
  const { isOwner, others, canTransfer } = departure;
  // Both halves count: a plain member gets the leaving text whatever others holds, and an owner
  // with an empty list gets the one about starting over.
  const takesOthers = isOwner && others.length > 0;
  return (
    <>
      <View style={styles.block}>
        <Text role="heading" aria-level={2} style={styles.title}>
          {t(isOwner ? 'deleteAccount.lossTitle' : 'deleteAccount.lossTitleMember')}
        </Text>
        {family && (
          <Text style={styles.body}>
            {t(isOwner ? 'deleteAccount.lossBody' : 'deleteAccount.lossBodyMember')}
          </Text>
        )}
        <Text style={styles.body}>{t('deleteAccount.spendingNote')}</Text>
      </View>
      {!takesOthers && (
        <InfoBox>
          <Text style={styles.body}>
            {t(isOwner ? 'deleteAccount.startOver' : 'deleteAccount.leaveBody')}
          </Text>
        </InfoBox>
      )}
      {takesOthers && (
        <>
          <Card style={styles.others}>
            <Text style={text.title}>{t('deleteAccount.othersTitle', { count: others.length })}</Text>
            <Text style={styles.body}>{t('deleteAccount.othersBody', { count: others.length })}</Text>
            {others.map(({ id, name }) => (
              <Text key={id} style={styles.body}>
                {`• ${name}`}
              </Text>
            ))}
          </Card>
          <View style={styles.block}>
            <Text style={text.title}>{t('deleteAccount.transferTitle')}</Text>
            <Text style={styles.body}>{t('deleteAccount.transferBody')}</Text>
            {canTransfer ? (
              <Button
                style={buttonColumn}
                title={t('deleteAccount.transferCta')}
                onPress={() => router.push('/family/transfer-owner')}
              />
            ) : (
              <InfoBox>
                <Text style={styles.body}>{t('deleteAccount.transferBlocked')}</Text>
              </InfoBox>
            )}
          </View>
        </>
      )}
      <View style={styles.block}>
        <Text style={text.title}>{t('deleteAccount.exportTitle')}</Text>
        <Text style={styles.body}>{t('deleteAccount.exportBody')}</Text>
        <Button
          style={buttonColumn}
          variant="secondary"
          title={t('deleteAccount.exportCta')}
          onPress={() => router.push('/profile/export')}
        />
      </View>
      <DangerZone departure={departure} />
    </>
  );
}

/**
 * Holds the deletion itself and what a second try needs. The photo paths sit in a ref, so they
 * outlast renders and refreshes for as long as this component stays mounted.
 */
function DangerZone({ departure }: { departure: Departure }) {
  const t = useText();
  const confirm = useConfirm();
  const showToast = useToast();
  const failedWrite = useFailedWrite();
  const { members, assets, liabilities, me, refresh, signOut } = useApp();
  const [busy, setBusy] = useState(false);
  /** Kept for another try: after a lost answer the records that named them may be gone. */
  const photos = useRef<{ isOwner: boolean; paths: string[] } | null>(null);

  async function remove() {
    const agreed = await confirm({
      image: SYSTEM.warning,
      title: t('deleteAccount.finalTitle'),
      message: t('deleteAccount.finalMsg'),
      confirmLabel: t('deleteAccount.finalConfirm'),
      danger: true,
    });
    // Nothing has been touched up to here, so saying no in the dialog leaves everything as it was.
    if (!agreed || busy) return;
    setBusy(true);
    // True on the first try, when nothing is stored, and after a change of role. If the first try
    // stored isOwner true and a refresh then reports false, the paths are gathered again; with the
    // same role the stored list is reused. It must run before the deletion, which is given the
    // paths.
    if (photos.current?.isOwner !== departure.isOwner) {
      const paths = await photosOfAccount({ members, assets, liabilities }, departure, me);
      photos.current = { isOwner: departure.isOwner, paths };
    }
    // Sends the role this screen was showing, or null for somebody without a member record.
    const { data, error } = await deleteMyAccount(me?.family_role ?? null, photos.current.paths);
    // The person stays signed in after a failure, the button is released, and the gathered paths
    // wait in the ref.
    if (error) {
      setBusy(false);
      failedWrite(error);
      // Ownership may have passed meanwhile, and with it what would be lost.
      return void refresh();
    }
    // The deletion went through in both cases. Photos left behind only change the message and do
    // not hold up signing out.
    if (data.photosGone) showToast(t('settings.deleted'));
    else showToast(t('settings.deleteAvatarsFailed'), 'error');
    // Busy is left on, so the button cannot be pressed again while the session is being closed.
    await signOut();
  }

  return (
    <View style={styles.block}>
      <Button
        style={buttonColumn}
        variant="negative"
        title={t(busy ? 'deleteAccount.deleting' : 'deleteAccount.deleteCta')}
        disabled={busy}
        onPress={() => void remove()}
      />
      <Text style={[text.fine, buttonColumn, styles.centred]}>{t('deleteAccount.deleteNote')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.xl, padding: spacing.md, paddingBottom: spacing.xxl },
  block: { gap: 12 },
  title: { fontSize: font.h3, lineHeight: 28, fontFamily: fontFamily.bold, color: colors.danger },
  body: { ...text.muted, lineHeight: 21 },
  others: { gap: spacing.sm, borderColor: colors.danger },
  centred: { textAlign: 'center' },
});
