import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';

import { localISODate } from '@/core/today';
import type { DatePicker } from '@/ui/date-picker';

const LATEST_DATE = new Date(2100, 0, 1);

/** The system's own dialog, which stands above every overlay. */
export function useDatePicker(start: Date, onPick: (date: string) => void): DatePicker {
  function open() {
    DateTimePickerAndroid.open({
      mode: 'date',
      value: start,
      maximumDate: LATEST_DATE,
      onValueChange: (_event, date) => onPick(localISODate(date)),
    });
  }
  return { open, element: null, cover: null, opensAtOnce: true };
}
