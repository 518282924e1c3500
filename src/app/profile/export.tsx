/*
 * Exports the account's data as CSV files and hands them over for sharing or saving. One button
 * drives two stages: the first press reads the rows and builds the files, which are shared at once
 * or, where sharing needs a tap of its own, parked in state for the next presses. Both stages give
 * back an error text or null, and that ends up in the banner.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { canShareCsv, type CsvFile, removeSharedFiles, shareAtTap, sharesAtTap } from '@/core/share-csv';
import { shareCsvFiles } from '@/core/share-csv-files';
import { useText } from '@/i18n/text';
import { EXPORT_KEYS, exportFiles } from '@/profile/export-files';
import { readExport } from '@/profile/export-read';
import { Bullet } from '@/ui/bullet';
import { Button } from '@/ui/button';
import { DemoWall } from '@/ui/demo';
import { ErrorBanner } from '@/ui/error-banner';
import { InfoBox } from '@/ui/info-box';
import { PageScrollView } from '@/ui/page-scroll-view';
import { buttonColumn } from '@/ui/responsive';
import { spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

export default function ExportData() {
  const t = useText();
  const errorText = useErrorText();
  const showToast = useToast();
  const { demo, session } = useApp();
  const [busy, setBusy] = useState(false);
  const [failure, setFailure] = useState<string | null>(null);
  /** What is ready and waits for a tap of its own. */
  const [waiting, setWaiting] = useState<readonly CsvFile[]>([]);
  if (demo) return <DemoWall />;

  /** Gives what went wrong. */
  async function run(): Promise<string | null> {
    // Asked first, so nothing is removed or read when the files could not be handed over anyway.
    if (!(await canShareCsv())) return t('exportData.unavailable');
    removeSharedFiles();
    const { data: rows, error } = await readExport();
    if (error) return errorText(error);
    const files = exportFiles(rows, session?.user.id ?? '');
    // The reading above was awaited, so the tap that started it may no longer count. The files are
    // kept and the button changes to saving them; null means only that nothing failed.
    if (sharesAtTap()) {
      setWaiting(files);
      return null;
    }
    if ((await shareCsvFiles(files, t('exportData.title'))) === 'unavailable')
      return t('exportData.unavailable');
    showToast(t('exportData.done', { count: files.length }));
    return null;
  }

  async function handOver(): Promise<string | null> {
    // The result counts the files handed over from the front of the list. With 3 waiting and a
    // result of 1, slice(1) keeps 2 for the next tap.
    const left = waiting.slice(await shareAtTap(waiting));
    setWaiting(left);
    // The waiting list is used up by now, so the total comes from the export keys.
    if (left.length === 0) showToast(t('exportData.done', { count: EXPORT_KEYS.length }));
    return null;
  }

  // Also serves the banner's retry, which goes on with waiting files rather than reading again.
  // Nothing may be awaited before handOver, or the tap would be lost. A thrown error becomes
  // banner text, so busy is released after it too.
  async function exportAll() {
    setBusy(true);
    setFailure(null);
    setFailure(
      await (waiting.length > 0 ? handOver() : run()).catch((cause: unknown) =>
        errorText({ message: String(cause) }),
      ),
    );
    setBusy(false);
  }

  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <View style={styles.head}>
        <Text role="heading" aria-level={2} style={text.h3}>
          {t('exportData.heading')}
        </Text>
        <Text style={styles.body}>{t('exportData.lead')}</Text>
      </View>
      <InfoBox>
        <Text style={text.title}>{t('exportData.whatTitle')}</Text>
        {EXPORT_KEYS.map((key) => (
          <Bullet key={key}>{t(`exportData.what.${key}`)}</Bullet>
        ))}
        <Text style={text.fine}>{t('exportData.excelNote')}</Text>
      </InfoBox>
      {failure !== null && <ErrorBanner message={failure} onRetry={() => void exportAll()} />}
      <Button
        style={buttonColumn}
        title={
          waiting.length > 0
            ? t('exportData.save', { count: waiting.length })
            : t(busy ? 'exportData.working' : 'exportData.action')
        }
        disabled={busy}
        onPress={() => void exportAll()}
      />
    </PageScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  head: { gap: spacing.sm },
  body: { ...text.muted, lineHeight: 21 },
});
