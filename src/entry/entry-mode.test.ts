/*
 * Checks how the sheet's mode is remembered for each user, which mode it opens with, and when an
 * entry can be saved at once. The storage tests share the device's storage and the module's map in
 * memory, so each works with user ids of its own; a user who was loaded before would be answered
 * from the map. The other tests are plain calls on fixed input.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

import { loadEntryMode, peekEntryMode, quickReady, saveEntryMode, startMode } from './entry-mode';

test('a person finds the sheet as they left it, on this device', async () => {
  await AsyncStorage.setItem('lorimel.hf.entryMode.v1.lan', 'sentence');
  // 'photo' is never a mode to open with again, so reading it back has to give 'keypad'.
  await AsyncStorage.setItem('lorimel.hf.entryMode.v1.minh', 'photo');
  expect(peekEntryMode('lan')).toBeNull();
  expect([await loadEntryMode('lan'), await loadEntryMode('minh')]).toEqual(['sentence', 'keypad']);
  expect(peekEntryMode('lan')).toBe('sentence');
});

test('a choice made while the old one is still being read is the one that counts', async () => {
  await AsyncStorage.setItem('lorimel.hf.entryMode.v1.hoa', 'sentence');
  // Left running on purpose: the map is still empty when the read starts, and the save fills it
  // before the read is used.
  const reading = loadEntryMode('hoa');
  await saveEntryMode('hoa', 'keypad');
  expect([await reading, peekEntryMode('hoa')]).toEqual(['keypad', 'keypad']);
});

test('photos are asked for in vain while the assistant is off', () => {
  const start = { remembered: 'sentence', aiOn: false } as const;
  expect(startMode({ ...start, asked: 'photo' })).toBe('sentence');
  expect(startMode({ ...start, asked: 'photo', aiOn: true })).toBe('photo');
  expect(startMode({ ...start, asked: 'keypad' })).toBe('keypad');
  expect(startMode({ ...start, asked: undefined })).toBe('sentence');
});

/**
 * The amount equals `max`, so the first case also shows that the limit itself is allowed; 45_001
 * is the first to fail.
 */
const coffee = {
  amount: 45_000,
  max: 45_000,
  kind: 'expense',
  walletId: 'cash',
  toWalletId: null,
  categoryId: 'coffee',
  systemKey: null,
  walletLiability: null,
  toWalletLiability: null,
} as const;
const move = { kind: 'transfer', categoryId: null, toWalletId: 'bank' } as const;

test.each([
  ['a coffee', {}, true],
  ['no amount', { amount: null }, false],
  ['nothing', { amount: 0 }, false],
  ['too much', { amount: 45_001 }, false],
  ['no wallet', { walletId: null }, false],
  ['no category', { categoryId: null }, false],
  ['an investment', { systemKey: 'invest' }, false],
  ['a repayment', { systemKey: 'debt_repay' }, false],
  ['an expense by card', { walletLiability: 'card' }, true],
  ['a transfer', move, true],
  ['one to the same wallet', { ...move, toWalletId: 'cash' }, false],
  ['one from card to card', { ...move, walletLiability: 'card', toWalletLiability: 'other' }, false],
] as const)('%s can be saved from the sentence alone: %s', (_name, change, ready) => {
  expect(quickReady({ ...coffee, ...change })).toBe(ready);
});
