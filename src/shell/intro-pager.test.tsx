import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { speakNow } from '@/i18n/jest-texts';
import { t } from '@/i18n/text';

import { introPages } from './intro';
import { IntroPager, PageDots } from './intro-pager';

beforeEach(() => {
  speakNow('en');
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

const pages = introPages(false);

function Intro() {
  const [page, setPage] = useState(0);
  return (
    <>
      <IntroPager pages={pages} page={page} onPage={setPage} />
      <PageDots pages={pages} page={page} onPage={setPage} />
    </>
  );
}

const current = () => screen.getAllByRole('button').findIndex((dot) => dot.props['aria-current'] === 'step');

/** So many pages to the right; then the device reports nothing for a while. */
async function scrollTo(place: number) {
  const page = screen.getAllByRole('heading', { includeHiddenElements: true })[0]!.parent!;
  const { width } = page.props.style[1];
  await fireEvent.scroll(page.parent!.parent!, {
    nativeEvent: { contentOffset: { x: place * width, y: 0 } },
  });
  await act(async () => jest.advanceTimersByTime(200));
}

it('stays with the page chosen by its dot while a busy device is slow to scroll there', async () => {
  await render(<Intro />);
  await fireEvent.press(screen.getByRole('button', { name: t('intro.sloganAuth') }));
  for (const place of [0.01, 1.2, 3]) {
    await scrollTo(place);
    expect(current()).toBe(3);
  }
  await scrollTo(2);
  expect(current()).toBe(2);
});
