import { type PropsWithChildren, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { useNumberFormat } from '@/core/number-format';
import { useRead } from '@/core/read';
import { rowsWithout } from '@/entry/import/import-plan';
import { forgetEndedRun, runImport, useImportRun } from '@/entry/import/import-run';
import type { MlParseResult } from '@/entry/import/money-lover-file';
import { PickStep } from '@/entry/import/pick-step';
import { ReviewStep } from '@/entry/import/review-step';
import { DoneStep, RunningStep } from '@/entry/import/run-steps';
import { SourceStep } from '@/entry/import/source-step';
import { useText } from '@/i18n/text';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { fetchFormerImports } from '@/spending/import-requests';
import { DemoWall } from '@/ui/demo';
import { PageScrollView } from '@/ui/page-scroll-view';
import { useStillOpen } from '@/ui/still-open';
import { spacing } from '@/ui/theme';
import { useToast } from '@/ui/toast';

export default function FlowImport() {
  const { demo, session } = useApp();
  useHfActive();
  if (demo) return <DemoWall />;
  return session && <Import key={session.user.id} me={session.user.id} />;
}

/** One for each step, so that each begins at its top. */
function Page({ children }: PropsWithChildren) {
  return <PageScrollView contentContainerStyle={styles.page}>{children}</PageScrollView>;
}

const lastDate = ({ rows }: MlParseResult) =>
  rows.reduce((last, { date }) => (date > last ? date : last), '');

const none: ReadonlySet<string> = new Set();
const noChoices: ReadonlyMap<string, boolean> = new Map();

function Import({ me }: { me: string }) {
  const t = useText();
  const { numUpTo } = useNumberFormat();
  const errorText = useErrorText();
  const showToast = useToast();
  const stillOpen = useStillOpen();
  const { myWallets, reload } = useHf();
  // Read here, they are still known after a run that lost the connection.
  const former = useRead('former imports', fetchFormerImports, undefined, myWallets);
  const run = useImportRun();
  const [step, setStep] = useState<'source' | 'pick' | 'review'>(run ? 'review' : 'source');
  const [file, setFile] = useState<MlParseResult | null>(run?.file ?? null);
  const [separate, setSeparate] = useState(run?.separate ?? none);
  const [kept, setKept] = useState(run?.kept ?? noChoices);
  useEffect(() => forgetEndedRun, []);

  function review(read: MlParseResult) {
    forgetEndedRun();
    setFile(read);
    setSeparate(none);
    setKept(noChoices);
    setStep('review');
  }

  function keepApart(name: string, apart: boolean) {
    const others = [...separate].filter((other) => other !== name);
    setSeparate(new Set(apart ? [...others, name] : others));
  }

  async function start(read: MlParseResult) {
    const outcome = await runImport(me, { file: read, separate, kept }, reload);
    if (outcome?.data) showToast(t('flow.import.doneToast', { count: numUpTo(outcome.data.imported) }));
    // The open screen tells it with what to do now.
    else if (outcome && !stillOpen()) showToast(errorText(outcome.error), 'error');
  }

  if (run?.result)
    return (
      <Page key="done">
        <DoneStep {...run.result} until={lastDate(run.file)} />
      </Page>
    );
  if (run && !run.error)
    return (
      <Page key="running">
        <RunningStep saved={run.saved} total={run.total} />
      </Page>
    );
  // After a failure the file and the choices are still there.
  return (
    <Page key={step}>
      {step === 'source' && <SourceStep onChoose={() => setStep('pick')} />}
      {step === 'pick' && <PickStep onRead={review} onBack={() => setStep('source')} />}
      {step === 'review' && file && (
        <ReviewStep
          file={file}
          former={former}
          separate={separate}
          onSeparate={keepApart}
          kept={kept}
          onKeep={(name, keeps) => setKept(new Map(kept).set(name, keeps))}
          onLeaveOut={(name) => setFile({ ...file, rows: rowsWithout(name, file.rows) })}
          error={run?.error ?? null}
          onImport={() => start(file)}
          onBack={() => setStep('pick')}
        />
      )}
    </Page>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
});
