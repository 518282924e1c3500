import { provideDemo } from '@/core/demo-source';
import { today } from '@/core/today';

import { makeDemo } from './household';

provideDemo(() => makeDemo(today()));
