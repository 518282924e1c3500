import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import type { Look, LookArt } from '@/spending/looks';

import { HfLookPicker } from './look-picker';

const chosen = jest.fn<void, [Look]>();

function Host({ start, arts }: { start: Look; arts?: LookArt['kind'][] }) {
  const [value, setValue] = useState(start);
  function choose(look: Look) {
    chosen(look);
    setValue(look);
  }
  return <HfLookPicker value={value} onChange={choose} arts={arts} logoQuery="Spotify" />;
}

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('a colour keeps the logo, a glyph removes it', async () => {
  await render(<Host start={{ glyph: 'gift', color: 'mint' }} arts={['logo']} />);
  await press('Logo');
  expect(screen.queryByRole('button', { name: 'Netflix' })).toBeNull();
  await press('Spotify');
  expect(chosen).toHaveBeenLastCalledWith({
    glyph: 'gift',
    color: 'mint',
    art: { kind: 'logo', key: 'spotify' },
  });
  expect(screen.queryByRole('button', { name: 'Colour 1' })).toBeNull();
  await press('Icon');
  await press('Colour 1');
  expect(chosen).toHaveBeenLastCalledWith({
    glyph: 'gift',
    color: 'peach',
    art: { kind: 'logo', key: 'spotify' },
  });
  await press('coffee');
  expect(chosen).toHaveBeenLastCalledWith({ glyph: 'coffee', color: 'peach', art: null });
});

test('the search outlives a visit to another tab', async () => {
  await render(<Host start={{ glyph: 'gift', color: 'mint' }} arts={['logo']} />);
  await press('Logo');
  await fireEvent.changeText(screen.getByLabelText(/Search logos/), 'zoom');
  await press('Icon');
  await press('Logo');
  expect(screen.getByRole('button', { name: 'Zoom' })).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Spotify' })).toBeNull();
});

test('art that the record may not carry opens the icons', async () => {
  const start: Look = { glyph: 'gift', color: 'mint', art: { kind: 'illus', key: 'rice' } };
  await render(<Host start={start} arts={['logo']} />);
  expect(screen.getByRole('button', { name: 'fork_knife' })).toBeTruthy();
});
