/*
 * Draws the pickers for assets, debts, types, owners and exchange rates over one demo household,
 * with the choices held as state. The type field, the owner field and the new-asset card edit the
 * same draft, so a change made in one is handed to the others. Creating, cancelling and applying
 * are wired to an empty function.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';

import { AssetCategoryField, AssetOwnerField, NewAssetCard, type NewAssetValue } from '@/assets/asset-fields';
import { AppStandIn } from '@/core/app-stand-in';
import type { LiabilityCategory } from '@/core/records';
import { today } from '@/core/today';
import { LiabilityCategoryField } from '@/debts/liability-category-field';
import { makeDemo } from '@/demo/household';
import { AssetSelectField, LiabilitySelectField } from '@/ledger/entity-pickers';
import { ConfirmProvider } from '@/ui/confirm';
import { Field } from '@/ui/field';
import { FxRateNote } from '@/ui/fx-rate-note';
import { spacing } from '@/ui/theme';
import { ToastProvider } from '@/ui/toast';

/**
 * Built once when the module loads and not on each render, so the ids kept in state go on matching
 * the lists. The household stays that of the day it was loaded on, even past midnight.
 */
const { household } = makeDemo(today());
/**
 * The part both rate notes have in common. Each spreads it first and adds its own quote; the
 * second also replaces `fail`, which works only because it is written after the spread.
 */
const quoted = { loading: false, fail: null, retry: () => {} } as const;
/**
 * At this rate 1,000,000 VND come to 39 USD.
 */
const quote = { rate: 0.000039, fetchedAt: new Date().toISOString(), source: '' };
const nothing = () => {};

export default function Pickers() {
  // Begins with the second demo asset chosen, or with none if the household has fewer than two.
  const [assetId, setAssetId] = useState<string | null>(household.assets[1]?.id ?? null);
  const [debtId, setDebtId] = useState<string | null>(null);
  const [debtType, setDebtType] = useState<LiabilityCategory>('Mortgage');
  // The type and owner fields hand back only their own part, which is spread over the old draft;
  // storing the part alone would lose the name and the rest.
  const [asset, setAsset] = useState<NewAssetValue>({
    name: '',
    category: 'Gold',
    shared: false,
    ownerIds: [],
  });
  return (
    <AppStandIn {...household}>
      <ConfirmProvider>
        <ToastProvider>
          <ScrollView contentContainerStyle={{ padding: spacing.md, gap: spacing.lg }}>
            <AssetSelectField
              label="Asset"
              assets={household.assets}
              selectedId={assetId}
              onSelect={setAssetId}
              createLabel="Add a new asset"
              onCreate={nothing}
            />
            <LiabilitySelectField
              label="Debt"
              liabilities={household.liabilities}
              selectedId={debtId}
              onSelect={setDebtId}
              noneLabel="Don’t link"
              noneSub="Nothing changes in Wealth."
              onNone={() => setDebtId(null)}
            />
            <Field label="Type">
              <AssetCategoryField
                value={asset.category}
                onChange={(category) => setAsset({ ...asset, category })}
              />
            </Field>
            <Field label="Debt type">
              <LiabilityCategoryField value={debtType} onChange={setDebtType} />
            </Field>
            <Field label="Owner">
              <AssetOwnerField {...asset} onChange={(owners) => setAsset({ ...asset, ...owners })} />
            </Field>
            <FxRateNote
              from="VND"
              to="USD"
              fx={{ ...quoted, quote }}
              pastDate="2026-01-31"
              showApply
              onApply={nothing}
            />
            <FxRateNote
              from="VND"
              to="USD"
              fx={{ ...quoted, quote: null, fail: 'error' }}
              showApply
              onApply={nothing}
            />
            <NewAssetCard
              title="New asset"
              value={asset}
              onChange={setAsset}
              onCancel={nothing}
              namePlaceholder="e.g. Gold"
            />
          </ScrollView>
        </ToastProvider>
      </ConfirmProvider>
    </AppStandIn>
  );
}
