import { render, screen } from '@testing-library/react-native';

import { speakNow } from '@/i18n/jest-texts';
import { t } from '@/i18n/text';

import { legalDoc } from './legal-doc';
import { LegalDocument } from './legal-document';
import { policyDateOf } from './policy-date';

afterEach(() => speakNow('en'));

it('reads the day only from a well-formed policy version', () => {
  const versions = [
    'policy-2026-11-29b',
    'policy-2026-11-29',
    'policy-2026-11-29bc',
    'policy-2026-11-29B',
    '2026-11-29',
  ];
  expect(versions.map((version) => policyDateOf(version))).toEqual([
    '2026-11-29',
    '2026-11-29',
    null,
    null,
    null,
  ]);
});

it('gives English readers the rendering and everybody else the binding text', () => {
  for (const kind of ['privacy', 'terms'] as const) {
    const [en, vi] = [legalDoc(kind, 'en'), legalDoc(kind, 'vi')];
    expect(en).not.toBe(vi);
    expect(['EN', 'en-GB'].map((language) => legalDoc(kind, language))).toEqual([en, en]);
    expect(['ja', 'zh-HK', '', undefined].map((language) => legalDoc(kind, language))).toEqual([
      vi,
      vi,
      vi,
      vi,
    ]);
  }
});

it('has the same articles and clauses in both languages, and no reference leads nowhere', () => {
  for (const kind of ['privacy', 'terms'] as const) {
    const forms = ['en', 'vi'].map((language) => {
      const { articles } = legalDoc(kind, language);
      const headings = articles.map(({ heading }) => heading);
      // Only headings of other articles stand in quotation marks.
      const referencesOf = (clauses: readonly string[]) =>
        [...clauses.join().matchAll(/“(.+?)”/g)].map(([, heading = '']) => headings.indexOf(heading));
      return articles.map(({ lead, clauses }) => ({
        lead: !!lead,
        clauses: clauses.length,
        references: referencesOf(clauses),
      }));
    });
    expect(forms[0]).toEqual(forms[1]);
    expect(forms[0]!.flatMap(({ references }) => references)).not.toContain(-1);
  }
});

it('numbers articles and clauses, and tells readers of other languages which text they see', async () => {
  await render(<LegalDocument docKey="privacy" />);
  expect(screen.getByText('Article 1. The data controller')).toBeTruthy();
  expect(screen.getByText('1.2.')).toBeTruthy();
  expect(screen.getByText('Effective from 1 Nov 2026')).toBeTruthy();
  expect(screen.queryByText(/only in Vietnamese/)).toBeNull();
  await screen.unmount();

  speakNow('ja');
  await render(<LegalDocument docKey="privacy" />);
  expect(screen.getByText(t('legal.viOnlyNotice'))).toBeTruthy();
  expect(screen.getByText(/Bên kiểm soát dữ liệu$/)).toBeTruthy();
});
