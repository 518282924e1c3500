import { useApp } from '@/core/app-state';
import { liabCatLabel } from '@/core/categories';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import type { Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import { InfoGroup } from '@/ledger/info-group';
import { Sheet } from '@/ui/sheet';

import { isSecured, isSecuredDeclared } from './classification';
import { useDebtTexts } from './debt-texts';

type LiabilityInfoSheetProps = { liability: Liability; visible: boolean; onClose: () => void };

/** Everything that is known of a debt beside its balance. */
export function LiabilityInfoSheet({ liability, visible, onClose }: LiabilityInfoSheetProps) {
  const t = useText();
  return (
    <Sheet visible={visible} onClose={onClose} title={t('liabilityDetail.infoTitle')}>
      <LiabilityInfo liability={liability} />
    </Sheet>
  );
}

function LiabilityInfo({ liability }: { liability: Liability }) {
  const t = useText();
  const { money } = useApp();
  const formatDate = useDateFormat();
  const { borrower, rate, method, term, remaining } = useDebtTexts(liability);
  const { category, original_amount: original, lender, reason, notes } = liability;
  const card = category === 'CreditCard';
  const secured = t(isSecured(liability) ? 'debtReport.secured' : 'debtReport.unsecured');
  return (
    <>
      <InfoGroup
        title={t('liabilityDetail.loanSection')}
        rows={[
          {
            label: t(card ? 'flow.card.limit' : 'liabilityDetail.originalAmount'),
            value: original === null ? '—' : money(original),
            figure: true,
          },
          { label: t('liabilityDetail.interestRate'), value: rate, figure: true },
          !card && { label: t('liabilityDetail.interestMethod'), value: method },
          !card && { label: t('liabilityDetail.term'), value: term },
          !card && { label: t('liabilityDetail.remainingLabel'), value: remaining },
          { label: t('liabilityDetail.loanStart'), value: formatDate(liability.start_date) },
        ]}
      />
      <InfoGroup
        title={t('assetDetail.general')}
        rows={[
          { label: t('liabilityDetail.lender'), value: lender || '—' },
          { label: t('liabilityDetail.debtType'), value: liabCatLabel(t, category) },
          {
            label: t('liabilityDetail.securedRow'),
            value: dotted(secured, !isSecuredDeclared(liability) && t('debtReport.securedGuess')),
          },
          { label: t('liabilityDetail.borrower'), value: borrower },
        ]}
      />
      <InfoGroup
        title={t('assetDetail.notes')}
        rows={[
          { label: t('liabilityDetail.reason'), value: reason },
          { label: t('assetDetail.notes'), value: notes },
        ]}
      />
    </>
  );
}
