import { useState } from 'react';
import { Linking, Platform, StyleSheet, Text } from 'react-native';

import { LEGAL_ENTITY } from '@/core/settings';
import { useText } from '@/i18n/text';
import { feedbackBody, feedbackMailto } from '@/profile/feedback-mail';
import { openMail } from '@/profile/mail-app';
import { storeUrlFor } from '@/profile/store-review';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { EmptyState } from '@/ui/empty-state';
import { Field, Input } from '@/ui/field';
import { SYSTEM } from '@/ui/illustrations';
import { KeyboardScrollView } from '@/ui/keyboard';
import { PageForm } from '@/ui/page-form';
import { useRefusal } from '@/ui/refusal';
import { buttonColumn } from '@/ui/responsive';
import { spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

const { email } = LEGAL_ENTITY;

export default function Feedback() {
  const t = useText();
  const showToast = useToast();
  const { refuse, refusalOf } = useRefusal<'text'>();
  const [typed, setTyped] = useState('');
  const [sent, setSent] = useState('');
  const reviewPage = storeUrlFor(Platform.OS);

  async function send() {
    if (typed.trim() === '') return refuse('text', t('feedback.empty'));
    const link = feedbackMailto(email, t('feedback.subject'), feedbackBody(typed, Platform.OS));
    if (await openMail(link)) setSent(typed);
    else showToast(t('feedback.cannotOpen', { email }), 'error');
  }

  return (
    <KeyboardScrollView contentContainerStyle={styles.page}>
      <EmptyState image={SYSTEM.rating} title={t('feedback.title')} sub={t('feedback.lead')} />
      {/* What the mail holds is no longer lost with this page. */}
      <PageForm key={sent}>
        <Field label={t('feedback.label')} refusal={refusalOf('text')}>
          <Input
            multiline
            value={typed}
            onChangeText={setTyped}
            placeholder={t('feedback.ph')}
            style={styles.input}
          />
        </Field>
      </PageForm>
      <Text style={text.muted}>{t('feedback.note')}</Text>
      <Button style={buttonColumn} title={t('feedback.send')} onPress={() => void send()} />
      {/* A browser says that it can open mail whether it can or not. */}
      {Platform.OS === 'web' && (
        <Text selectable style={text.muted}>
          {email}
        </Text>
      )}
      {reviewPage !== null && (
        <Card style={styles.card}>
          <Text style={text.title}>{t('feedback.rateTitle')}</Text>
          <Text style={text.muted}>{t('feedback.rateBody')}</Text>
          <Button
            style={buttonColumn}
            variant="secondary"
            title={t('feedback.rateCta')}
            onPress={() => void Linking.openURL(reviewPage).catch(() => {})}
          />
        </Card>
      )}
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  input: { minHeight: 132, textAlignVertical: 'top' },
  card: { gap: 12 },
});
