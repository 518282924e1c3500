export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

export type Database = {
  public: {
    Tables: {
      account_unlinks: {
        Row: {
          family_name: string;
          household_deleted: boolean;
          id: string;
          member_id: string | null;
          unlinked_at: string;
          user_id: string;
        };
        ComputedFields: never;
        Insert: {
          family_name: string;
          household_deleted?: boolean;
          id?: string;
          member_id?: string | null;
          unlinked_at?: string;
          user_id: string;
        };
        Update: {
          family_name?: string;
          household_deleted?: boolean;
          id?: string;
          member_id?: string | null;
          unlinked_at?: string;
          user_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'account_unlinks_member_id_fkey';
            columns: ['member_id'];
            isOneToOne: false;
            referencedRelation: 'family_members';
            referencedColumns: ['id'];
          },
        ];
      };
      activity_log: {
        Row: {
          action: string;
          actor_name: string | null;
          at: string;
          details: Json | null;
          entity: string;
          family_id: string;
          id: string;
        };
        ComputedFields: never;
        Insert: {
          action: string;
          actor_name?: string | null;
          at?: string;
          details?: Json | null;
          entity?: string;
          family_id: string;
          id?: string;
        };
        Update: {
          action?: string;
          actor_name?: string | null;
          at?: string;
          details?: Json | null;
          entity?: string;
          family_id?: string;
          id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'activity_log_family_id_fkey';
            columns: ['family_id'];
            isOneToOne: false;
            referencedRelation: 'families';
            referencedColumns: ['id'];
          },
        ];
      };
      ai_access: {
        Row: {
          enabled: boolean;
          user_id: string;
        };
        ComputedFields: never;
        Insert: {
          enabled: boolean;
          user_id: string;
        };
        Update: {
          enabled?: boolean;
          user_id?: string;
        };
        Relationships: [];
      };
      ai_usage: {
        Row: {
          calls: number;
          day: string;
          person: string;
        };
        ComputedFields: never;
        Insert: {
          calls: number;
          day: string;
          person: string;
        };
        Update: {
          calls?: number;
          day?: string;
          person?: string;
        };
        Relationships: [];
      };
      app_settings: {
        Row: {
          key: string;
          value: NonNullable<Json>;
        };
        ComputedFields: never;
        Insert: {
          key: string;
          value: NonNullable<Json>;
        };
        Update: {
          key?: string;
          value?: NonNullable<Json>;
        };
        Relationships: [];
      };
      asset_contributors: {
        Row: {
          asset_id: string;
          member_id: string;
          place: number;
        };
        ComputedFields: never;
        Insert: {
          asset_id: string;
          member_id: string;
          place?: number;
        };
        Update: {
          asset_id?: string;
          member_id?: string;
          place?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'asset_contributors_asset_id_fkey';
            columns: ['asset_id'];
            isOneToOne: false;
            referencedRelation: 'assets';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'asset_contributors_member_id_fkey';
            columns: ['member_id'];
            isOneToOne: false;
            referencedRelation: 'family_members';
            referencedColumns: ['id'];
          },
        ];
      };
      asset_snapshots: {
        Row: {
          asset_id: string;
          known_at: string;
          principal: number;
          snapshot_id: string;
          value: number;
        };
        ComputedFields: never;
        Insert: {
          asset_id: string;
          known_at?: string;
          principal: number;
          snapshot_id: string;
          value: number;
        };
        Update: {
          asset_id?: string;
          known_at?: string;
          principal?: number;
          snapshot_id?: string;
          value?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'asset_snapshots_asset_id_fkey';
            columns: ['asset_id'];
            isOneToOne: false;
            referencedRelation: 'assets';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'asset_snapshots_snapshot_id_fkey';
            columns: ['snapshot_id'];
            isOneToOne: false;
            referencedRelation: 'snapshots';
            referencedColumns: ['id'];
          },
        ];
      };
      assets: {
        Row: {
          avatar_url: string | null;
          brand: string | null;
          category:
            | 'Cash'
            | 'Savings'
            | 'MutualFund'
            | 'ETF'
            | 'Stock'
            | 'Gold'
            | 'RealEstate'
            | 'Insurance'
            | 'Crypto'
            | 'Bond'
            | 'ForeignCurrency'
            | 'WeddingGold'
            | 'EmergencyFund'
            | 'B2BLending'
            | 'Business';
          created_at: string;
          created_by: string | null;
          currency: string;
          current_value: number;
          do_not_sell: boolean;
          family_id: string;
          foreign_amount: number | null;
          id: string;
          liquidity: 'High' | 'Medium' | 'Low';
          name: string;
          notes: string | null;
          owner_id: string | null;
          principal: number;
          revalued_at: string | null;
          revalued_on: string | null;
          risk_level: 'Low' | 'Medium' | 'High' | null;
          start_date: string | null;
          status: 'Active' | 'Closed';
          updated_at: string;
          updated_by: string | null;
          value_adjustment: number;
        };
        ComputedFields: never;
        Insert: {
          avatar_url?: string | null;
          brand?: string | null;
          category:
            | 'Cash'
            | 'Savings'
            | 'MutualFund'
            | 'ETF'
            | 'Stock'
            | 'Gold'
            | 'RealEstate'
            | 'Insurance'
            | 'Crypto'
            | 'Bond'
            | 'ForeignCurrency'
            | 'WeddingGold'
            | 'EmergencyFund'
            | 'B2BLending'
            | 'Business';
          created_at?: string;
          created_by?: string | null;
          currency: string;
          current_value?: number;
          do_not_sell?: boolean;
          family_id: string;
          foreign_amount?: number | null;
          id?: string;
          liquidity: 'High' | 'Medium' | 'Low';
          name: string;
          notes?: string | null;
          owner_id?: string | null;
          principal?: number;
          revalued_at?: string | null;
          revalued_on?: string | null;
          risk_level?: 'Low' | 'Medium' | 'High' | null;
          start_date?: string | null;
          status?: 'Active' | 'Closed';
          updated_at?: string;
          updated_by?: string | null;
          value_adjustment?: never;
        };
        Update: {
          avatar_url?: string | null;
          brand?: string | null;
          category?:
            | 'Cash'
            | 'Savings'
            | 'MutualFund'
            | 'ETF'
            | 'Stock'
            | 'Gold'
            | 'RealEstate'
            | 'Insurance'
            | 'Crypto'
            | 'Bond'
            | 'ForeignCurrency'
            | 'WeddingGold'
            | 'EmergencyFund'
            | 'B2BLending'
            | 'Business';
          created_at?: string;
          created_by?: string | null;
          currency?: string;
          current_value?: number;
          do_not_sell?: boolean;
          family_id?: string;
          foreign_amount?: number | null;
          id?: string;
          liquidity?: 'High' | 'Medium' | 'Low';
          name?: string;
          notes?: string | null;
          owner_id?: string | null;
          principal?: number;
          revalued_at?: string | null;
          revalued_on?: string | null;
          risk_level?: 'Low' | 'Medium' | 'High' | null;
          start_date?: string | null;
          status?: 'Active' | 'Closed';
          updated_at?: string;
          updated_by?: string | null;
          value_adjustment?: never;
        };
        Relationships: [
          {
            foreignKeyName: 'assets_family_id_fkey';
            columns: ['family_id'];
            isOneToOne: false;
            referencedRelation: 'families';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'assets_owner_id_fkey';
            columns: ['owner_id'];
            isOneToOne: false;
            referencedRelation: 'family_members';
            referencedColumns: ['id'];
          },
        ];
      };
      cashflows: {
        Row: {
          amount: number;
          asset_id: string;
          began: string | null;
          contributor_id: string | null;
          cost_basis_delta: number | null;
          created_at: string;
          created_by: string | null;
          date: string;
          foreign_amount: number | null;
          foreign_before: number | null;
          foreign_follows: boolean;
          happened: boolean;
          id: string;
          is_opening: boolean;
          kind: 'Normal' | 'Transfer' | 'DebtPayment';
          liability_id: string | null;
          note: string | null;
          part: string | null;
          principal_before: number | null;
          put_off_at: string | null;
          raised: number;
          realized_pnl: number | null;
          taken_from: number | null;
          transfer_group_id: string | null;
          type: 'In' | 'Out';
          typed_at: string | null;
          updated_at: string;
          updated_by: string | null;
          value_before: number | null;
        };
        ComputedFields: never;
        Insert: {
          amount: number;
          asset_id: string;
          began?: string | null;
          contributor_id?: string | null;
          cost_basis_delta?: number | null;
          created_at?: string;
          created_by?: string | null;
          date: string;
          foreign_amount?: number | null;
          foreign_before?: number | null;
          foreign_follows?: boolean;
          happened?: boolean;
          id?: string;
          is_opening?: boolean;
          kind?: 'Normal' | 'Transfer' | 'DebtPayment';
          liability_id?: string | null;
          note?: string | null;
          part?: string | null;
          principal_before?: number | null;
          put_off_at?: string | null;
          raised?: number;
          realized_pnl?: number | null;
          taken_from?: number | null;
          transfer_group_id?: string | null;
          type: 'In' | 'Out';
          typed_at?: string | null;
          updated_at?: string;
          updated_by?: string | null;
          value_before?: number | null;
        };
        Update: {
          amount?: number;
          asset_id?: string;
          began?: string | null;
          contributor_id?: string | null;
          cost_basis_delta?: number | null;
          created_at?: string;
          created_by?: string | null;
          date?: string;
          foreign_amount?: number | null;
          foreign_before?: number | null;
          foreign_follows?: boolean;
          happened?: boolean;
          id?: string;
          is_opening?: boolean;
          kind?: 'Normal' | 'Transfer' | 'DebtPayment';
          liability_id?: string | null;
          note?: string | null;
          part?: string | null;
          principal_before?: number | null;
          put_off_at?: string | null;
          raised?: number;
          realized_pnl?: number | null;
          taken_from?: number | null;
          transfer_group_id?: string | null;
          type?: 'In' | 'Out';
          typed_at?: string | null;
          updated_at?: string;
          updated_by?: string | null;
          value_before?: number | null;
        };
        Relationships: [
          {
            foreignKeyName: 'cashflows_asset_id_fkey';
            columns: ['asset_id'];
            isOneToOne: false;
            referencedRelation: 'assets';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'cashflows_contributor_id_fkey';
            columns: ['contributor_id'];
            isOneToOne: false;
            referencedRelation: 'family_members';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'cashflows_liability_id_fkey';
            columns: ['liability_id'];
            isOneToOne: false;
            referencedRelation: 'liabilities';
            referencedColumns: ['id'];
          },
        ];
      };
      consents: {
        Row: {
          app_version: string | null;
          at: string;
          granted: boolean;
          id: number;
          policy_version: string;
          purpose: 'terms' | 'core_processing' | 'ai_processing';
          user_id: string;
        };
        ComputedFields: never;
        Insert: {
          app_version?: string | null;
          at?: string;
          granted: boolean;
          id?: never;
          policy_version: string;
          purpose: 'terms' | 'core_processing' | 'ai_processing';
          user_id: string;
        };
        Update: {
          app_version?: string | null;
          at?: string;
          granted?: boolean;
          id?: never;
          policy_version?: string;
          purpose?: 'terms' | 'core_processing' | 'ai_processing';
          user_id?: string;
        };
        Relationships: [];
      };
      debt_payments: {
        Row: {
          amount: number;
          asset_id: string | null;
          borrowed: boolean;
          cashflow_id: string | null;
          contributor_id: string | null;
          created_at: string;
          created_by: string | null;
          date: string;
          direction: 'Payment' | 'Charge';
          happened: boolean;
          id: string;
          interest: number;
          liability_id: string;
          note: string | null;
          owed_before: number | null;
          put_off_at: string | null;
          typed_at: string | null;
          updated_at: string;
          updated_by: string | null;
        };
        ComputedFields: never;
        Insert: {
          amount: number;
          asset_id?: string | null;
          borrowed?: boolean;
          cashflow_id?: string | null;
          contributor_id?: string | null;
          created_at?: string;
          created_by?: string | null;
          date: string;
          direction: 'Payment' | 'Charge';
          happened?: boolean;
          id?: string;
          interest?: number;
          liability_id: string;
          note?: string | null;
          owed_before?: number | null;
          put_off_at?: string | null;
          typed_at?: string | null;
          updated_at?: string;
          updated_by?: string | null;
        };
        Update: {
          amount?: number;
          asset_id?: string | null;
          borrowed?: boolean;
          cashflow_id?: string | null;
          contributor_id?: string | null;
          created_at?: string;
          created_by?: string | null;
          date?: string;
          direction?: 'Payment' | 'Charge';
          happened?: boolean;
          id?: string;
          interest?: number;
          liability_id?: string;
          note?: string | null;
          owed_before?: number | null;
          put_off_at?: string | null;
          typed_at?: string | null;
          updated_at?: string;
          updated_by?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'debt_payments_asset_id_fkey';
            columns: ['asset_id'];
            isOneToOne: false;
            referencedRelation: 'assets';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'debt_payments_cashflow_id_fkey';
            columns: ['cashflow_id'];
            isOneToOne: true;
            referencedRelation: 'cashflows';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'debt_payments_contributor_id_fkey';
            columns: ['contributor_id'];
            isOneToOne: false;
            referencedRelation: 'family_members';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'debt_payments_liability_id_fkey';
            columns: ['liability_id'];
            isOneToOne: false;
            referencedRelation: 'liabilities';
            referencedColumns: ['id'];
          },
        ];
      };
      deleted_avatars: {
        Row: {
          at: string;
          family_id: string | null;
          path: string;
          user_id: string | null;
        };
        ComputedFields: never;
        Insert: {
          at?: string;
          family_id?: string | null;
          path: string;
          user_id?: string | null;
        };
        Update: {
          at?: string;
          family_id?: string | null;
          path?: string;
          user_id?: string | null;
        };
        Relationships: [];
      };
      families: {
        Row: {
          base_currency: string;
          created_at: string;
          created_by: string | null;
          financials_updated_at: string | null;
          id: string;
          monthly_expense: number | null;
          monthly_income: number | null;
          name: string;
        };
        ComputedFields: never;
        Insert: {
          base_currency?: string;
          created_at?: string;
          created_by?: string | null;
          financials_updated_at?: string | null;
          id?: string;
          monthly_expense?: number | null;
          monthly_income?: number | null;
          name: string;
        };
        Update: {
          base_currency?: string;
          created_at?: string;
          created_by?: string | null;
          financials_updated_at?: string | null;
          id?: string;
          monthly_expense?: number | null;
          monthly_income?: number | null;
          name?: string;
        };
        Relationships: [];
      };
      family_invites: {
        Row: {
          accepted_at: string | null;
          accepted_by: string | null;
          created_at: string;
          created_by: string;
          email: string;
          expires_at: string;
          family_id: string;
          family_role: 'full' | 'basic' | 'viewer';
          id: string;
          last_mail_at: string | null;
          mail_count: number;
          member_id: string | null;
          revoked_at: string | null;
          token_hash: string;
        };
        ComputedFields: never;
        Insert: {
          accepted_at?: string | null;
          accepted_by?: string | null;
          created_at?: string;
          created_by: string;
          email: string;
          expires_at?: string;
          family_id: string;
          family_role: 'full' | 'basic' | 'viewer';
          id?: string;
          last_mail_at?: string | null;
          mail_count?: number;
          member_id?: string | null;
          revoked_at?: string | null;
          token_hash: string;
        };
        Update: {
          accepted_at?: string | null;
          accepted_by?: string | null;
          created_at?: string;
          created_by?: string;
          email?: string;
          expires_at?: string;
          family_id?: string;
          family_role?: 'full' | 'basic' | 'viewer';
          id?: string;
          last_mail_at?: string | null;
          mail_count?: number;
          member_id?: string | null;
          revoked_at?: string | null;
          token_hash?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'family_invites_family_id_fkey';
            columns: ['family_id'];
            isOneToOne: false;
            referencedRelation: 'families';
            referencedColumns: ['id'];
          },
        ];
      };
      family_members: {
        Row: {
          account_linked_at: string | null;
          avatar_url: string | null;
          created_at: string;
          family_id: string;
          family_role: 'owner' | 'full' | 'basic' | 'viewer' | null;
          id: string;
          name: string;
          relationship: string | null;
          type: 'Adult' | 'Child';
          user_id: string | null;
        };
        ComputedFields: never;
        Insert: {
          account_linked_at?: string | null;
          avatar_url?: string | null;
          created_at?: string;
          family_id: string;
          family_role?: 'owner' | 'full' | 'basic' | 'viewer' | null;
          id?: string;
          name: string;
          relationship?: string | null;
          type?: 'Adult' | 'Child';
          user_id?: string | null;
        };
        Update: {
          account_linked_at?: string | null;
          avatar_url?: string | null;
          created_at?: string;
          family_id?: string;
          family_role?: 'owner' | 'full' | 'basic' | 'viewer' | null;
          id?: string;
          name?: string;
          relationship?: string | null;
          type?: 'Adult' | 'Child';
          user_id?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'family_members_family_id_fkey';
            columns: ['family_id'];
            isOneToOne: false;
            referencedRelation: 'families';
            referencedColumns: ['id'];
          },
        ];
      };
      goal_allocations: {
        Row: {
          asset_id: string;
          created_at: string;
          goal_id: string;
          percentage: number;
        };
        ComputedFields: never;
        Insert: {
          asset_id: string;
          created_at?: string;
          goal_id: string;
          percentage: number;
        };
        Update: {
          asset_id?: string;
          created_at?: string;
          goal_id?: string;
          percentage?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'goal_allocations_asset_id_fkey';
            columns: ['asset_id'];
            isOneToOne: false;
            referencedRelation: 'assets';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'goal_allocations_goal_id_fkey';
            columns: ['goal_id'];
            isOneToOne: false;
            referencedRelation: 'goals';
            referencedColumns: ['id'];
          },
        ];
      };
      goals: {
        Row: {
          archived_at: string | null;
          created_at: string;
          created_by: string | null;
          ef_monthly_expense: number | null;
          ef_target_months: number | null;
          expected_return: number;
          family_id: string;
          id: string;
          illustration_id: string | null;
          inflation: number | null;
          monthly_contribution: number;
          name: string;
          note: string | null;
          owner_id: string | null;
          start_date: string | null;
          target_amount: number;
          target_date: string;
          target_in_today_money: boolean;
          template: string | null;
          type: 'EmergencyFund' | 'SaveUp' | 'Retirement';
          updated_at: string;
          updated_by: string | null;
        };
        ComputedFields: never;
        Insert: {
          archived_at?: string | null;
          created_at?: string;
          created_by?: string | null;
          ef_monthly_expense?: number | null;
          ef_target_months?: number | null;
          expected_return?: number;
          family_id: string;
          id?: string;
          illustration_id?: string | null;
          inflation?: number | null;
          monthly_contribution?: number;
          name: string;
          note?: string | null;
          owner_id?: string | null;
          start_date?: string | null;
          target_amount?: number;
          target_date: string;
          target_in_today_money?: boolean;
          template?: string | null;
          type: 'EmergencyFund' | 'SaveUp' | 'Retirement';
          updated_at?: string;
          updated_by?: string | null;
        };
        Update: {
          archived_at?: string | null;
          created_at?: string;
          created_by?: string | null;
          ef_monthly_expense?: number | null;
          ef_target_months?: number | null;
          expected_return?: number;
          family_id?: string;
          id?: string;
          illustration_id?: string | null;
          inflation?: number | null;
          monthly_contribution?: number;
          name?: string;
          note?: string | null;
          owner_id?: string | null;
          start_date?: string | null;
          target_amount?: number;
          target_date?: string;
          target_in_today_money?: boolean;
          template?: string | null;
          type?: 'EmergencyFund' | 'SaveUp' | 'Retirement';
          updated_at?: string;
          updated_by?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'goals_family_id_fkey';
            columns: ['family_id'];
            isOneToOne: false;
            referencedRelation: 'families';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'goals_owner_id_fkey';
            columns: ['owner_id'];
            isOneToOne: false;
            referencedRelation: 'family_members';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_budget_categories: {
        Row: {
          budget_id: string;
          category_id: string;
        };
        ComputedFields: never;
        Insert: {
          budget_id: string;
          category_id: string;
        };
        Update: {
          budget_id?: string;
          category_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_budget_categories_budget_id_fkey';
            columns: ['budget_id'];
            isOneToOne: false;
            referencedRelation: 'hf_budgets';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'hf_budget_categories_category_id_fkey';
            columns: ['category_id'];
            isOneToOne: false;
            referencedRelation: 'hf_categories';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_budgets: {
        Row: {
          amount: number;
          category_id: string | null;
          color: string | null;
          created_at: string;
          icon: string | null;
          id: string;
          is_total: boolean;
          name: string | null;
          note: string | null;
          owner_id: string;
          wallet_id: string | null;
        };
        ComputedFields: never;
        Insert: {
          amount: number;
          category_id?: string | null;
          color?: string | null;
          created_at?: string;
          icon?: string | null;
          id?: string;
          is_total: boolean;
          name?: string | null;
          note?: string | null;
          owner_id: string;
          wallet_id?: string | null;
        };
        Update: {
          amount?: number;
          category_id?: string | null;
          color?: string | null;
          created_at?: string;
          icon?: string | null;
          id?: string;
          is_total?: boolean;
          name?: string | null;
          note?: string | null;
          owner_id?: string;
          wallet_id?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_budgets_category_id_fkey';
            columns: ['category_id'];
            isOneToOne: false;
            referencedRelation: 'hf_categories';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_categories: {
        Row: {
          color: string | null;
          default_key: string | null;
          hidden: boolean;
          icon: string | null;
          id: string;
          kind: 'expense' | 'income';
          name: string | null;
          owner_id: string | null;
          parent_id: string | null;
          sort: number;
          system_key: string | null;
        };
        ComputedFields: never;
        Insert: {
          color?: string | null;
          default_key?: string | null;
          hidden?: boolean;
          icon?: string | null;
          id?: string;
          kind: 'expense' | 'income';
          name?: string | null;
          owner_id?: string | null;
          parent_id?: string | null;
          sort?: number;
          system_key?: string | null;
        };
        Update: {
          color?: string | null;
          default_key?: string | null;
          hidden?: boolean;
          icon?: string | null;
          id?: string;
          kind?: 'expense' | 'income';
          name?: string | null;
          owner_id?: string | null;
          parent_id?: string | null;
          sort?: number;
          system_key?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_categories_parent_id_fkey';
            columns: ['parent_id'];
            isOneToOne: false;
            referencedRelation: 'hf_categories';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_category_wallets: {
        Row: {
          category_id: string;
          wallet_id: string;
        };
        ComputedFields: never;
        Insert: {
          category_id: string;
          wallet_id: string;
        };
        Update: {
          category_id?: string;
          wallet_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_category_wallets_category_id_fkey';
            columns: ['category_id'];
            isOneToOne: false;
            referencedRelation: 'hf_categories';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'hf_category_wallets_wallet_id_fkey';
            columns: ['wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallet_balances';
            referencedColumns: ['wallet_id'];
          },
          {
            foreignKeyName: 'hf_category_wallets_wallet_id_fkey';
            columns: ['wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallets';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_funds: {
        Row: {
          color: string | null;
          created_at: string;
          due_on: string | null;
          icon: string | null;
          id: string;
          name: string;
          owner_id: string;
          target_amount: number;
          wallet_id: string;
        };
        ComputedFields: never;
        Insert: {
          color?: string | null;
          created_at?: string;
          due_on?: string | null;
          icon?: string | null;
          id?: string;
          name: string;
          owner_id: string;
          target_amount: number;
          wallet_id: string;
        };
        Update: {
          color?: string | null;
          created_at?: string;
          due_on?: string | null;
          icon?: string | null;
          id?: string;
          name?: string;
          owner_id?: string;
          target_amount?: number;
          wallet_id?: string;
        };
        Relationships: [];
      };
      hf_subscription_prices: {
        Row: {
          amount: number;
          effective_from: string;
          id: string;
          subscription_id: string;
        };
        ComputedFields: never;
        Insert: {
          amount: number;
          effective_from: string;
          id?: string;
          subscription_id: string;
        };
        Update: {
          amount?: number;
          effective_from?: string;
          id?: string;
          subscription_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_subscription_prices_subscription_id_fkey';
            columns: ['subscription_id'];
            isOneToOne: false;
            referencedRelation: 'hf_subscriptions';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_subscriptions: {
        Row: {
          amount: number;
          cancelled_on: string | null;
          category_id: string | null;
          color: string | null;
          created_at: string;
          cycle: 'monthly' | 'yearly' | 'quarterly' | 'weekly';
          earlier: NonNullable<Json>;
          icon: string | null;
          id: string;
          name: string;
          next_due: string;
          note: string | null;
          owner_id: string;
          pauses: NonNullable<Json>;
          share_kind: 'personal' | 'family' | 'shared';
          shared_with: string | null;
          wallet_id: string | null;
        };
        ComputedFields: never;
        Insert: {
          amount: number;
          cancelled_on?: string | null;
          category_id?: string | null;
          color?: string | null;
          created_at?: string;
          cycle: 'monthly' | 'yearly' | 'quarterly' | 'weekly';
          earlier?: NonNullable<Json>;
          icon?: string | null;
          id?: string;
          name: string;
          next_due: string;
          note?: string | null;
          owner_id: string;
          pauses?: NonNullable<Json>;
          share_kind?: 'personal' | 'family' | 'shared';
          shared_with?: string | null;
          wallet_id?: string | null;
        };
        Update: {
          amount?: number;
          cancelled_on?: string | null;
          category_id?: string | null;
          color?: string | null;
          created_at?: string;
          cycle?: 'monthly' | 'yearly' | 'quarterly' | 'weekly';
          earlier?: NonNullable<Json>;
          icon?: string | null;
          id?: string;
          name?: string;
          next_due?: string;
          note?: string | null;
          owner_id?: string;
          pauses?: NonNullable<Json>;
          share_kind?: 'personal' | 'family' | 'shared';
          shared_with?: string | null;
          wallet_id?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_subscriptions_category_id_fkey';
            columns: ['category_id'];
            isOneToOne: false;
            referencedRelation: 'hf_categories';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'hf_subscriptions_wallet_id_fkey';
            columns: ['wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallet_balances';
            referencedColumns: ['wallet_id'];
          },
          {
            foreignKeyName: 'hf_subscriptions_wallet_id_fkey';
            columns: ['wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallets';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_tags: {
        Row: {
          color: string;
          id: string;
          name: string;
          owner_id: string;
        };
        ComputedFields: never;
        Insert: {
          color: string;
          id?: string;
          name: string;
          owner_id: string;
        };
        Update: {
          color?: string;
          id?: string;
          name?: string;
          owner_id?: string;
        };
        Relationships: [];
      };
      hf_transactions: {
        Row: {
          amount: number;
          asset_cashflow_id: string | null;
          category_id: string | null;
          created_at: string;
          debt_interest: number;
          debt_payment_id: string | null;
          from_wealth: boolean;
          goal_id: string | null;
          happened: boolean;
          id: string;
          imported_as: string | null;
          in_wealth: boolean;
          inherited: boolean;
          kind: 'expense' | 'income' | 'transfer';
          location: string | null;
          note: string | null;
          occurred_on: string;
          owner_id: string;
          parted: boolean;
          pays: string | null;
          put_off_at: string | null;
          tags: string[];
          to_wallet_id: string | null;
          typed_at: string | null;
          typed_on: string | null;
          wallet_id: string;
        };
        ComputedFields: never;
        Insert: {
          amount: number;
          asset_cashflow_id?: string | null;
          category_id?: string | null;
          created_at?: string;
          debt_interest?: number;
          debt_payment_id?: string | null;
          from_wealth?: boolean;
          goal_id?: string | null;
          happened?: boolean;
          id?: string;
          imported_as?: string | null;
          in_wealth?: boolean;
          inherited?: boolean;
          kind: 'expense' | 'income' | 'transfer';
          location?: string | null;
          note?: string | null;
          occurred_on: string;
          owner_id: string;
          parted?: boolean;
          pays?: string | null;
          put_off_at?: string | null;
          tags?: string[];
          to_wallet_id?: string | null;
          typed_at?: string | null;
          typed_on?: string | null;
          wallet_id: string;
        };
        Update: {
          amount?: number;
          asset_cashflow_id?: string | null;
          category_id?: string | null;
          created_at?: string;
          debt_interest?: number;
          debt_payment_id?: string | null;
          from_wealth?: boolean;
          goal_id?: string | null;
          happened?: boolean;
          id?: string;
          imported_as?: string | null;
          in_wealth?: boolean;
          inherited?: boolean;
          kind?: 'expense' | 'income' | 'transfer';
          location?: string | null;
          note?: string | null;
          occurred_on?: string;
          owner_id?: string;
          parted?: boolean;
          pays?: string | null;
          put_off_at?: string | null;
          tags?: string[];
          to_wallet_id?: string | null;
          typed_at?: string | null;
          typed_on?: string | null;
          wallet_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_transactions_asset_cashflow_id_fkey';
            columns: ['asset_cashflow_id'];
            isOneToOne: false;
            referencedRelation: 'cashflows';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'hf_transactions_category_id_fkey';
            columns: ['category_id'];
            isOneToOne: false;
            referencedRelation: 'hf_categories';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'hf_transactions_debt_payment_id_fkey';
            columns: ['debt_payment_id'];
            isOneToOne: false;
            referencedRelation: 'debt_payments';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'hf_transactions_goal_id_fkey';
            columns: ['goal_id'];
            isOneToOne: false;
            referencedRelation: 'goals';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'hf_transactions_to_wallet_id_fkey';
            columns: ['to_wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallet_balances';
            referencedColumns: ['wallet_id'];
          },
          {
            foreignKeyName: 'hf_transactions_to_wallet_id_fkey';
            columns: ['to_wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallets';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'hf_transactions_wallet_id_fkey';
            columns: ['wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallet_balances';
            referencedColumns: ['wallet_id'];
          },
          {
            foreignKeyName: 'hf_transactions_wallet_id_fkey';
            columns: ['wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallets';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_user_settings: {
        Row: {
          data_currency: string | null;
          import_categories: NonNullable<Json>;
          import_names: NonNullable<Json>;
          include_in_wealth: boolean;
          payday: number;
          seeded_at: string | null;
          user_id: string;
        };
        ComputedFields: never;
        Insert: {
          data_currency?: string | null;
          import_categories?: NonNullable<Json>;
          import_names?: NonNullable<Json>;
          include_in_wealth?: boolean;
          payday?: number;
          seeded_at?: string | null;
          user_id: string;
        };
        Update: {
          data_currency?: string | null;
          import_categories?: NonNullable<Json>;
          import_names?: NonNullable<Json>;
          include_in_wealth?: boolean;
          payday?: number;
          seeded_at?: string | null;
          user_id?: string;
        };
        Relationships: [];
      };
      hf_wallet_members: {
        Row: {
          role: 'view' | 'add' | 'full';
          user_id: string;
          wallet_id: string;
        };
        ComputedFields: never;
        Insert: {
          role: 'view' | 'add' | 'full';
          user_id: string;
          wallet_id: string;
        };
        Update: {
          role?: 'view' | 'add' | 'full';
          user_id?: string;
          wallet_id?: string;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_wallet_members_wallet_id_fkey';
            columns: ['wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallet_balances';
            referencedColumns: ['wallet_id'];
          },
          {
            foreignKeyName: 'hf_wallet_members_wallet_id_fkey';
            columns: ['wallet_id'];
            isOneToOne: false;
            referencedRelation: 'hf_wallets';
            referencedColumns: ['id'];
          },
        ];
      };
      hf_wallets: {
        Row: {
          archived_at: string | null;
          avatar_url: string | null;
          color: string | null;
          created_at: string;
          exclude_from_total: boolean;
          icon: string | null;
          id: string;
          kind: 'cash' | 'bank' | 'ewallet' | 'credit_card';
          liability_id: string | null;
          linked_at: string;
          name: string;
          opening_balance: number;
          owner_id: string;
          shared: boolean;
        };
        ComputedFields: never;
        Insert: {
          archived_at?: string | null;
          avatar_url?: string | null;
          color?: string | null;
          created_at?: string;
          exclude_from_total?: boolean;
          icon?: string | null;
          id?: string;
          kind: 'cash' | 'bank' | 'ewallet' | 'credit_card';
          liability_id?: string | null;
          linked_at?: string;
          name: string;
          opening_balance?: number;
          owner_id: string;
          shared?: boolean;
        };
        Update: {
          archived_at?: string | null;
          avatar_url?: string | null;
          color?: string | null;
          created_at?: string;
          exclude_from_total?: boolean;
          icon?: string | null;
          id?: string;
          kind?: 'cash' | 'bank' | 'ewallet' | 'credit_card';
          liability_id?: string | null;
          linked_at?: string;
          name?: string;
          opening_balance?: number;
          owner_id?: string;
          shared?: boolean;
        };
        Relationships: [
          {
            foreignKeyName: 'hf_wallets_liability_id_fkey';
            columns: ['liability_id'];
            isOneToOne: true;
            referencedRelation: 'liabilities';
            referencedColumns: ['id'];
          },
        ];
      };
      invite_mails: {
        Row: {
          at: string;
          person: string;
        };
        ComputedFields: never;
        Insert: {
          at?: string;
          person: string;
        };
        Update: {
          at?: string;
          person?: string;
        };
        Relationships: [];
      };
      ledger_pulse: {
        Row: {
          at: string;
          entries: number;
          id: string;
          lists: number;
          wealth: number;
        };
        ComputedFields: never;
        Insert: {
          at?: string;
          entries?: number;
          id: string;
          lists?: number;
          wealth?: number;
        };
        Update: {
          at?: string;
          entries?: number;
          id?: string;
          lists?: number;
          wealth?: number;
        };
        Relationships: [];
      };
      liabilities: {
        Row: {
          avatar_url: string | null;
          category:
            | 'Mortgage'
            | 'CarLoan'
            | 'BusinessLoan'
            | 'PersonalLoan'
            | 'CreditCard'
            | 'Installment'
            | 'FamilyLoan'
            | 'Education'
            | 'Other';
          created_at: string;
          created_by: string | null;
          current_balance: number;
          family_id: string;
          happened: boolean;
          id: string;
          interest_rate: number | null;
          interest_type: 'Reducing' | 'Flat' | null;
          is_secured: boolean | null;
          lender: string | null;
          name: string;
          notes: string | null;
          original_amount: number | null;
          owner_id: string | null;
          reason: string | null;
          revalued_at: string | null;
          revalued_by_card: boolean;
          revalued_on: string | null;
          start_date: string | null;
          status: 'Active' | 'Closed';
          term_months: number | null;
          updated_at: string;
          updated_by: string | null;
        };
        ComputedFields: never;
        Insert: {
          avatar_url?: string | null;
          category:
            | 'Mortgage'
            | 'CarLoan'
            | 'BusinessLoan'
            | 'PersonalLoan'
            | 'CreditCard'
            | 'Installment'
            | 'FamilyLoan'
            | 'Education'
            | 'Other';
          created_at?: string;
          created_by?: string | null;
          current_balance?: number;
          family_id: string;
          happened?: boolean;
          id?: string;
          interest_rate?: number | null;
          interest_type?: 'Reducing' | 'Flat' | null;
          is_secured?: boolean | null;
          lender?: string | null;
          name: string;
          notes?: string | null;
          original_amount?: number | null;
          owner_id?: string | null;
          reason?: string | null;
          revalued_at?: string | null;
          revalued_by_card?: boolean;
          revalued_on?: string | null;
          start_date?: string | null;
          status?: 'Active' | 'Closed';
          term_months?: number | null;
          updated_at?: string;
          updated_by?: string | null;
        };
        Update: {
          avatar_url?: string | null;
          category?:
            | 'Mortgage'
            | 'CarLoan'
            | 'BusinessLoan'
            | 'PersonalLoan'
            | 'CreditCard'
            | 'Installment'
            | 'FamilyLoan'
            | 'Education'
            | 'Other';
          created_at?: string;
          created_by?: string | null;
          current_balance?: number;
          family_id?: string;
          happened?: boolean;
          id?: string;
          interest_rate?: number | null;
          interest_type?: 'Reducing' | 'Flat' | null;
          is_secured?: boolean | null;
          lender?: string | null;
          name?: string;
          notes?: string | null;
          original_amount?: number | null;
          owner_id?: string | null;
          reason?: string | null;
          revalued_at?: string | null;
          revalued_by_card?: boolean;
          revalued_on?: string | null;
          start_date?: string | null;
          status?: 'Active' | 'Closed';
          term_months?: number | null;
          updated_at?: string;
          updated_by?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'liabilities_family_id_fkey';
            columns: ['family_id'];
            isOneToOne: false;
            referencedRelation: 'families';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'liabilities_owner_id_fkey';
            columns: ['owner_id'];
            isOneToOne: false;
            referencedRelation: 'family_members';
            referencedColumns: ['id'];
          },
        ];
      };
      market_closes: {
        Row: {
          close: number;
          day: string;
          symbol: string;
        };
        ComputedFields: never;
        Insert: {
          close: number;
          day: string;
          symbol: string;
        };
        Update: {
          close?: number;
          day?: string;
          symbol?: string;
        };
        Relationships: [];
      };
      market_quotes: {
        Row: {
          fetched_at: string;
          price: number;
          symbol: string;
        };
        ComputedFields: never;
        Insert: {
          fetched_at: string;
          price: number;
          symbol: string;
        };
        Update: {
          fetched_at?: string;
          price?: number;
          symbol?: string;
        };
        Relationships: [];
      };
      reopened_values: {
        Row: {
          as_of: string;
          asset_id: string;
          known_at: string;
          principal: number;
          value: number;
        };
        ComputedFields: never;
        Insert: {
          as_of: string;
          asset_id: string;
          known_at?: string;
          principal: number;
          value: number;
        };
        Update: {
          as_of?: string;
          asset_id?: string;
          known_at?: string;
          principal?: number;
          value?: number;
        };
        Relationships: [
          {
            foreignKeyName: 'reopened_values_asset_id_fkey';
            columns: ['asset_id'];
            isOneToOne: false;
            referencedRelation: 'assets';
            referencedColumns: ['id'];
          },
        ];
      };
      retirement_plans: {
        Row: {
          created_at: string;
          current_age: number | null;
          family_id: string;
          goal_id: string;
          life_expectancy: number | null;
          monthly_spending: number;
          retire_age: number;
          retirement_return: number | null;
          updated_at: string;
          volatility: number | null;
          withdrawal_rate: number | null;
        };
        ComputedFields: never;
        Insert: {
          created_at?: string;
          current_age?: number | null;
          family_id: string;
          goal_id: string;
          life_expectancy?: number | null;
          monthly_spending: number;
          retire_age: number;
          retirement_return?: number | null;
          updated_at?: string;
          volatility?: number | null;
          withdrawal_rate?: number | null;
        };
        Update: {
          created_at?: string;
          current_age?: number | null;
          family_id?: string;
          goal_id?: string;
          life_expectancy?: number | null;
          monthly_spending?: number;
          retire_age?: number;
          retirement_return?: number | null;
          updated_at?: string;
          volatility?: number | null;
          withdrawal_rate?: number | null;
        };
        Relationships: [
          {
            foreignKeyName: 'retirement_plans_family_id_fkey';
            columns: ['family_id'];
            isOneToOne: false;
            referencedRelation: 'families';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'retirement_plans_goal_id_fkey';
            columns: ['goal_id'];
            isOneToOne: true;
            referencedRelation: 'goals';
            referencedColumns: ['id'];
          },
        ];
      };
      snapshots: {
        Row: {
          as_of: string;
          created_at: string;
          created_by: string | null;
          family_id: string;
          health_diversification: number | null;
          health_is_complete: boolean;
          health_liquidity: number | null;
          health_overall: number | null;
          health_resilience: number | null;
          health_savings: number | null;
          health_scoring_version: number | null;
          health_stability: number | null;
          id: string;
          net_worth: number;
          total_assets: number;
          total_liabilities: number;
          updated_at: string;
          updated_by: string | null;
        };
        ComputedFields: never;
        Insert: {
          as_of: string;
          created_at?: string;
          created_by?: string | null;
          family_id: string;
          health_diversification?: number | null;
          health_is_complete?: boolean;
          health_liquidity?: number | null;
          health_overall?: number | null;
          health_resilience?: number | null;
          health_savings?: number | null;
          health_scoring_version?: number | null;
          health_stability?: number | null;
          id?: string;
          net_worth: number;
          total_assets: number;
          total_liabilities: number;
          updated_at?: string;
          updated_by?: string | null;
        };
        Update: {
          as_of?: string;
          created_at?: string;
          created_by?: string | null;
          family_id?: string;
          health_diversification?: number | null;
          health_is_complete?: boolean;
          health_liquidity?: number | null;
          health_overall?: number | null;
          health_resilience?: number | null;
          health_savings?: number | null;
          health_scoring_version?: number | null;
          health_stability?: number | null;
          id?: string;
          net_worth?: number;
          total_assets?: number;
          total_liabilities?: number;
          updated_at?: string;
          updated_by?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'snapshots_family_id_fkey';
            columns: ['family_id'];
            isOneToOne: false;
            referencedRelation: 'families';
            referencedColumns: ['id'];
          },
        ];
      };
    };
    Views: {
      hf_wallet_balances: {
        Row: {
          balance: number | null;
          wallet_id: string;
        };
        ComputedFields: never;
        Insert: {
          balance?: never;
          wallet_id?: string | null;
        };
        Update: {
          balance?: never;
          wallet_id?: string | null;
        };
        Relationships: [];
      };
      my_consent_status: {
        Row: {
          granted: boolean;
          policy_version: string;
          purpose: string;
        };
        ComputedFields: never;
        Relationships: [];
      };
    };
    Functions: {
      accept_family_invite: { Args: { p_token: string }; Returns: undefined };
      ai_status: { Args: { p_policy_version: string }; Returns: Json };
      ai_ticket: { Args: { p_policy_version: string }; Returns: string };
      asset_realized_pnl: { Args: { p_asset: string }; Returns: number };
      change_base_currency: { Args: { p_rate: number; p_to: string }; Returns: undefined };
      charge_debt: {
        Args: {
          p_amount: number;
          p_asset?: string;
          p_borrowed?: boolean;
          p_contributor?: string;
          p_date: string;
          p_liability: string;
          p_note?: string;
        };
        Returns: string;
      };
      close_month: {
        Args: { p_as_of: string; p_corrected?: Json; p_family: string; p_values: Json };
        Returns: string;
      };
      create_asset: {
        Args: {
          p_avatar_url?: string;
          p_brand?: string;
          p_category: string;
          p_currency: string;
          p_do_not_sell?: boolean;
          p_family: string;
          p_foreign_amount?: number;
          p_initial_amount?: number;
          p_initial_note?: string;
          p_liquidity: string;
          p_name: string;
          p_notes?: string;
          p_owner_ids: string[];
          p_start_date: string;
        };
        Returns: string;
      };
      create_family: {
        Args: { family_name: string; my_display_name: string; p_base_currency?: string };
        Returns: string;
      };
      create_family_invite: {
        Args: { p_email: string; p_family_role: string; p_member_id: string };
        Returns: string;
      };
      create_transfer: {
        Args: {
          p_amount: number;
          p_contributor?: string;
          p_date: string;
          p_foreign_amount?: number;
          p_foreign_out?: number;
          p_from: string;
          p_note?: string;
          p_raised?: number;
          p_to: string;
          p_value_before?: number;
        };
        Returns: string;
      };
      delete_cashflow: { Args: { p_id: string }; Returns: undefined };
      delete_debt_payment: { Args: { p_id: string }; Returns: undefined };
      delete_my_account: { Args: { p_role?: string }; Returns: string[] };
      delete_snapshot: { Args: { p_id: string }; Returns: undefined };
      edit_debt_payment: {
        Args: {
          p_amount: number;
          p_contributor?: string;
          p_date: string;
          p_id: string;
          p_interest?: number;
          p_note?: string;
        };
        Returns: undefined;
      };
      get_health_score: { Args: { p_as_of: string; p_family: string }; Returns: Json };
      hf_archive_wallet: { Args: { p_archived?: boolean; p_id: string }; Returns: undefined };
      hf_asset_flow_ids: {
        Args: { p_asset: string };
        Returns: {
          cashflow_id: string;
          dir: string;
        }[];
      };
      hf_cancel_subscription: { Args: { p_cancelled: boolean; p_id: string }; Returns: undefined };
      hf_cashflow_link: { Args: { p_cashflow: string }; Returns: Json };
      hf_category_counts: {
        Args: Record<PropertyKey, never>;
        Returns: {
          category_id: string;
          n: number;
        }[];
      };
      hf_convert_my_spending: { Args: { p_rate: number }; Returns: undefined };
      hf_create_card_wallet: {
        Args: {
          p_balance?: number;
          p_color?: string;
          p_exclude?: boolean;
          p_icon?: string;
          p_lender?: string;
          p_liability?: string;
          p_limit?: number;
          p_mode: string;
          p_name: string;
          p_rate?: number;
        };
        Returns: Json;
      };
      hf_currency_status: { Args: Record<PropertyKey, never>; Returns: Json };
      hf_debt_payment_flow_ids: { Args: { p_liability: string }; Returns: string[] };
      hf_debt_payment_link: { Args: { p_dp: string }; Returns: Json };
      hf_delete_budget: { Args: { p_id: string }; Returns: undefined };
      hf_delete_category: { Args: { p_id: string }; Returns: undefined };
      hf_delete_fund: { Args: { p_id: string }; Returns: undefined };
      hf_delete_my_data: { Args: Record<PropertyKey, never>; Returns: undefined };
      hf_delete_subscription: { Args: { p_id: string }; Returns: undefined };
      hf_delete_tag: { Args: { p_id: string }; Returns: undefined };
      hf_delete_transaction: { Args: { p_device?: Json; p_id: string }; Returns: Json };
      hf_delete_wallet: { Args: { p_id: string }; Returns: Json };
      hf_ensure_default_categories: { Args: Record<PropertyKey, never>; Returns: number };
      hf_entries: { Args: { p_device: Json; p_from: string; p_to: string }; Returns: Json };
      hf_family_flow_avg: {
        Args: { p_months?: number };
        Returns: {
          avg_expense: number;
          avg_income: number;
          members: number;
          months: number;
          opted_in: number;
        }[];
      };
      hf_family_flow_sharers: { Args: Record<PropertyKey, never>; Returns: string[] };
      hf_former_imports: { Args: Record<PropertyKey, never>; Returns: Json };
      hf_import_categories: { Args: { p_categories: Json }; Returns: string[] };
      hf_import_names: { Args: { p_categories?: Json; p_names: Json }; Returns: undefined };
      hf_import_reopen: { Args: { p_id: string; p_on: string }; Returns: undefined };
      hf_import_set_opening: {
        Args: { p_balance: number; p_on: string; p_wallet: string };
        Returns: undefined;
      };
      hf_import_txns: { Args: { p_rows: Json; p_unchanged?: string[] }; Returns: number };
      hf_link_card_wallet: {
        Args: {
          p_keep: string;
          p_lender?: string;
          p_liability?: string;
          p_limit?: number;
          p_mode: string;
          p_rate?: number;
          p_wallet: string;
        };
        Returns: undefined;
      };
      hf_linked_card_liabilities: { Args: Record<PropertyKey, never>; Returns: string[] };
      hf_lists: { Args: { p_today: string }; Returns: Json };
      hf_merge_category: { Args: { p_from: string; p_into: string }; Returns: number };
      hf_merge_tags: { Args: { p_color: string; p_ids: string[]; p_name: string }; Returns: Json };
      hf_rebalance_wallet: {
        Args: {
          p_actual: number;
          p_note?: string;
          p_on: string;
          p_opening?: boolean;
          p_slip?: string;
          p_wallet: string;
        };
        Returns: Json;
      };
      hf_save_budget: {
        Args: {
          p_amount?: number;
          p_categories?: string[];
          p_category_id?: string;
          p_color?: string;
          p_icon?: string;
          p_id?: string;
          p_name?: string;
          p_note?: string;
          p_wallet_id?: string;
        };
        Returns: undefined;
      };
      hf_save_category: {
        Args: {
          p_color?: string;
          p_hidden?: boolean;
          p_icon?: string;
          p_id: string;
          p_kind: string;
          p_name: string;
          p_parent_id?: string;
          p_parent_set?: boolean;
        };
        Returns: Json;
      };
      hf_save_fund: {
        Args: {
          p_color?: string;
          p_due_on?: string;
          p_exclude_from_total?: boolean;
          p_icon?: string;
          p_id: string;
          p_name: string;
          p_target: number;
          p_wallet_id: string;
        };
        Returns: string;
      };
      hf_save_settings: { Args: { p_include_in_wealth?: boolean; p_payday?: number }; Returns: undefined };
      hf_save_subscription: {
        Args: {
          p_amount: number;
          p_category_id?: string;
          p_color?: string;
          p_cycle: string;
          p_icon?: string;
          p_id: string;
          p_name: string;
          p_next_due?: string;
          p_note?: string;
          p_price_from?: string;
          p_share_kind?: string;
          p_shared_with?: string;
          p_wallet_id?: string;
        };
        Returns: undefined;
      };
      hf_save_tag: { Args: { p_color: string; p_id: string; p_name: string }; Returns: Json };
      hf_save_transaction: {
        Args: {
          p_amount: number;
          p_asset_id?: string;
          p_category_id: string;
          p_debt_interest?: number;
          p_debt_liability?: string;
          p_debt_link?: boolean;
          p_device?: Json;
          p_foreign_amount?: number;
          p_goal_id?: string;
          p_goal_set?: boolean;
          p_id: string;
          p_in_wealth?: boolean;
          p_kind: string;
          p_link_asset?: boolean;
          p_location?: string;
          p_new_asset?: Json;
          p_note: string;
          p_occurred_on: string;
          p_pays?: string;
          p_tags: string[];
          p_to_wallet_id: string;
          p_wallet_id: string;
          p_was_owed?: boolean;
        };
        Returns: Json;
      };
      hf_save_wallet: {
        Args: {
          p_avatar_url?: string;
          p_color?: string;
          p_exclude_from_total?: boolean;
          p_icon?: string;
          p_id: string;
          p_kind: string;
          p_name: string;
          p_opening_balance: number;
          p_said?: boolean;
          p_shared?: boolean;
        };
        Returns: Json;
      };
      hf_set_category_wallets: { Args: { p_category: string; p_wallets: string[] }; Returns: undefined };
      hf_set_wallet_member_role: {
        Args: { p_role: string; p_user: string; p_wallet: string };
        Returns: undefined;
      };
      hf_tag_counts: {
        Args: Record<PropertyKey, never>;
        Returns: {
          n: number;
          name: string;
        }[];
      };
      hf_unlink_card_wallet: { Args: { p_wallet: string }; Returns: undefined };
      hf_wallet_figures: { Args: { p_today: string }; Returns: Json };
      household_lists: { Args: { p_today: string }; Returns: Json };
      invite_mail_ticket: { Args: { p_token: string }; Returns: Json };
      merge_assets: { Args: { p_sources: string[]; p_target: string }; Returns: undefined };
      pay_debt: {
        Args: {
          p_amount: number;
          p_asset?: string;
          p_contributor?: string;
          p_date: string;
          p_interest?: number;
          p_liability: string;
          p_note?: string;
          p_raised?: number;
          p_was_owed?: boolean;
        };
        Returns: string;
      };
      preview_family_invite: {
        Args: { p_token: string };
        Returns: {
          current_has_data: boolean;
          expires_at: string;
          family_currency: string;
          family_name: string;
          family_role: string;
          inviter_name: string;
          member_name: string;
          pending_currency: string;
          status: string;
        }[];
      };
      record_consent: {
        Args: { p_app_version: string; p_granted: boolean; p_policy_version: string; p_purpose: string };
        Returns: undefined;
      };
      reset_asset_cost_basis: { Args: { p_asset: string; p_principal: number }; Returns: undefined };
      revalue_asset: {
        Args: { p_asset: string; p_moved?: boolean; p_new_value: number };
        Returns: undefined;
      };
      revoke_family_invite: { Args: { p_invite_id: string }; Returns: undefined };
      save_goal: {
        Args: {
          p_ef_monthly_expense?: number;
          p_ef_target_months?: number;
          p_expected_return?: number;
          p_family_id: string;
          p_goal_id?: string;
          p_illustration_id?: string;
          p_inflation?: number;
          p_monthly_contribution?: number;
          p_name: string;
          p_note?: string;
          p_owner_id?: string;
          p_rt_current_age?: number;
          p_rt_life_expectancy?: number;
          p_rt_monthly_spending?: number;
          p_rt_retire_age?: number;
          p_rt_retirement_return?: number;
          p_rt_volatility?: number;
          p_rt_withdrawal_rate?: number;
          p_start_date?: string;
          p_target_amount: number;
          p_target_date: string;
          p_target_in_today_money?: boolean;
          p_template?: string;
          p_type: string;
        };
        Returns: Database['public']['Tables']['goals']['Row'];
        SetofOptions: {
          from: '*';
          to: 'goals';
          isOneToOne: true;
          isSetofReturn: false;
        };
      };
      set_asset_closed: { Args: { p_asset: string; p_closed: boolean }; Returns: undefined };
      set_asset_owners: { Args: { p_asset: string; p_owner_ids: string[] }; Returns: undefined };
      set_goal_allocations: {
        Args: { p_asset_ids: string[]; p_goal_id: string; p_percentages: number[] };
        Returns: undefined;
      };
      set_goal_archived: {
        Args: { p_archived: boolean; p_goal: string };
        Returns: Database['public']['Tables']['goals']['Row'];
        SetofOptions: {
          from: '*';
          to: 'goals';
          isOneToOne: true;
          isSetofReturn: false;
        };
      };
      set_liability_closed: { Args: { p_closed: boolean; p_liability: string }; Returns: undefined };
      stored_answer: { Args: { p_key: string; p_left?: boolean }; Returns: Json };
      transfer_family_ownership: { Args: { p_new_owner: string }; Returns: undefined };
      unlink_member_account: { Args: { p_member_id: string }; Returns: undefined };
      wealth_withdraw_to_wallet: {
        Args: {
          p_amount: number;
          p_asset_id: string;
          p_contributor: string;
          p_date: string;
          p_foreign_amount: number;
          p_note: string;
          p_raised?: number;
          p_value_before: number;
          p_wallet_id: string;
        };
        Returns: string;
      };
    };
    Enums: {
      [_ in never]: never;
    };
    CompositeTypes: {
      [_ in never]: never;
    };
  };
};

type DatabaseWithoutInternals = Omit<Database, '__InternalSupabase'>;

type DefaultSchema = DatabaseWithoutInternals[Extract<keyof Database, 'public'>];

export type Tables<
  DefaultSchemaTableNameOrOptions extends
    keyof (DefaultSchema['Tables'] & DefaultSchema['Views']) | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof (DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables'] &
        DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Views'])
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends { schema: keyof DatabaseWithoutInternals }
  ? (DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables'] &
      DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Views'])[TableName] extends {
      Row: infer R;
    }
    ? R
    : never
  : DefaultSchemaTableNameOrOptions extends keyof (DefaultSchema['Tables'] & DefaultSchema['Views'])
    ? (DefaultSchema['Tables'] & DefaultSchema['Views'])[DefaultSchemaTableNameOrOptions] extends {
        Row: infer R;
      }
      ? R
      : never
    : never;

export type TablesInsert<
  DefaultSchemaTableNameOrOptions extends
    keyof DefaultSchema['Tables'] | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables']
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends { schema: keyof DatabaseWithoutInternals }
  ? DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables'][TableName] extends {
      Insert: infer I;
    }
    ? I
    : never
  : DefaultSchemaTableNameOrOptions extends keyof DefaultSchema['Tables']
    ? DefaultSchema['Tables'][DefaultSchemaTableNameOrOptions] extends {
        Insert: infer I;
      }
      ? I
      : never
    : never;

export type TablesUpdate<
  DefaultSchemaTableNameOrOptions extends
    keyof DefaultSchema['Tables'] | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables']
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends { schema: keyof DatabaseWithoutInternals }
  ? DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions['schema']]['Tables'][TableName] extends {
      Update: infer U;
    }
    ? U
    : never
  : DefaultSchemaTableNameOrOptions extends keyof DefaultSchema['Tables']
    ? DefaultSchema['Tables'][DefaultSchemaTableNameOrOptions] extends {
        Update: infer U;
      }
      ? U
      : never
    : never;

export type Enums<
  DefaultSchemaEnumNameOrOptions extends
    keyof DefaultSchema['Enums'] | { schema: keyof DatabaseWithoutInternals },
  EnumName extends (DefaultSchemaEnumNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaEnumNameOrOptions['schema']]['Enums']
    : never) = never,
> = DefaultSchemaEnumNameOrOptions extends { schema: keyof DatabaseWithoutInternals }
  ? DatabaseWithoutInternals[DefaultSchemaEnumNameOrOptions['schema']]['Enums'][EnumName]
  : DefaultSchemaEnumNameOrOptions extends keyof DefaultSchema['Enums']
    ? DefaultSchema['Enums'][DefaultSchemaEnumNameOrOptions]
    : never;

export type CompositeTypes<
  PublicCompositeTypeNameOrOptions extends
    keyof DefaultSchema['CompositeTypes'] | { schema: keyof DatabaseWithoutInternals },
  CompositeTypeName extends (PublicCompositeTypeNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals;
  }
    ? keyof DatabaseWithoutInternals[PublicCompositeTypeNameOrOptions['schema']]['CompositeTypes']
    : never) = never,
> = PublicCompositeTypeNameOrOptions extends { schema: keyof DatabaseWithoutInternals }
  ? DatabaseWithoutInternals[PublicCompositeTypeNameOrOptions['schema']]['CompositeTypes'][CompositeTypeName]
  : PublicCompositeTypeNameOrOptions extends keyof DefaultSchema['CompositeTypes']
    ? DefaultSchema['CompositeTypes'][PublicCompositeTypeNameOrOptions]
    : never;

export const Constants = {
  public: {
    Enums: {},
  },
} as const;
