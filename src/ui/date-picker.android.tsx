import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';

import { localISODate } from '@/core/today';
import type { DatePicker } from '@/ui/date-picker';

// Without an earliest date, one with a latest turns every day before 1970 into 1 January 1970.
const EARLIEST_DATE = new Date(1900, 0, 1);
const LATEST_DATE = new Date(2100, 0, 1);

/** The system's own dialog, which stands above every overlay. */
export function useDatePicker(start: Date, onPick: (date: string) => void): DatePicker {
  function open() {
    DateTimePickerAndroid.open({
      mode: 'date',
      value: start,
      minimumDate: EARLIEST_DATE,
      maximumDate: LATEST_DATE,
      onValueChange: (_event, date) => onPick(localISODate(date)),
    });
  }
  return { open, element: null, cover: null, opensAtOnce: true };
}
