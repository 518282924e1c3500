import { useState } from 'react';

import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { DateField } from '@/ui/date-field';
import { Field } from '@/ui/field';
import { Sheet } from '@/ui/sheet';

/** Calendar dates; an open end is empty. */
export type DatePair = { from: string; to: string };

type DateRangeSheetProps = {
  /** What the fields start with; the sheet is closed without it. */
  start: DatePair | null;
  onClose: () => void;
  onApply: (range: DatePair) => void;
  title: string;
  fromLabel: string;
  toLabel: string;
  /** Whether both dates are needed. */
  required?: boolean;
};

export function DateRangeSheet({ start, onClose, title, ...form }: DateRangeSheetProps) {
  return (
    <Sheet visible={start !== null} onClose={onClose} title={title}>
      {start && <Dates start={start} {...form} />}
    </Sheet>
  );
}

type DatesProps = Omit<DateRangeSheetProps, 'start' | 'onClose' | 'title'> & { start: DatePair };

function Dates({ start, onApply, fromLabel, toLabel, required = false }: DatesProps) {
  const t = useText();
  const [range, setRange] = useState(start);
  return (
    <>
      <Field label={fromLabel}>
        <DateField value={range.from} onChange={(from) => setRange({ ...range, from })} />
      </Field>
      <Field label={toLabel}>
        <DateField value={range.to} onChange={(to) => setRange({ ...range, to })} />
      </Field>
      <Button
        title={t('common.apply')}
        disabled={required && !(range.from && range.to)}
        onPress={() => onApply(range)}
      />
    </>
  );
}
