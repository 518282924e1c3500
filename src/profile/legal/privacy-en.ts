import { LEGAL_ENTITY, PROCESSORS } from '@/core/settings';

import type { LegalDoc } from './legal-doc';

const { name, address, email } = LEGAL_ENTITY;
const { hosting, mail } = PROCESSORS;

export const privacyEn: LegalDoc = {
  preamble:
    'This policy covers the Halcyra app with its two spaces, Wealth and Expense. It rests on Vietnam’s Law on Personal Data Protection No. 91/2025/QH15 and Decree No. 356/2025/ND-CP. We ask for your consent with separate boxes, and none of them is ticked in advance. This is a translation; the Vietnamese text is the binding one.',
  articles: [
    {
      heading: 'The data controller',
      clauses: [
        `The controller of the personal data is ${name}, address: ${address}.`,
        `Please send any request about personal data to ${email}.`,
      ],
    },
    {
      heading: 'What this policy covers',
      clauses: [
        'This policy covers the Halcyra app on your phone.',
        'It also covers Halcyra in a browser, where you use the same account and the same data.',
        'Websites that present Halcyra follow it too if they link to it.',
        'When you send an exported file or a picture of a report to another app, whoever receives it handles it under their own policy.',
      ],
    },
    {
      heading: 'The data we process',
      lead: 'Halcyra only processes what you and your household enter, and what the app needs to run:',
      clauses: [
        'Account: your email, the name you chose and your password. The password is stored in a form that nobody can read back.',
        'Household profile: the household’s name, and each member’s name, relationship, access level and photo, and whether they are an adult or a child.',
        'Wealth: assets, debts, cash flows, goals, the ages in a retirement plan, the household’s monthly income and spending, closed periods, and the financial health score worked out from these figures.',
        'Expense: wallets, transactions, categories, tags, budgets, funds, subscriptions with the people you share them with, and your payday. The place of a transaction is text that you type; the app does not read your device’s location.',
        'The photos you choose for members, assets, debts and wallets.',
        'Invitations and the activity log: the email of the person invited, who invited them, who deleted what from the shared ledger, and changes of the household’s owner and accounts.',
        'What you agreed to or refused, with the time, the policy version and the app version.',
        'Technical logs: the IP address, the time and the kind of device or browser when the app connects to the server, and how often you use AI each day.',
        'On your device: your sign-in, your settings, what you have not finished entering, the list of notifications, and copies of photos you have seen and files you have exported. Your phone schedules its own reminders; no server sends them.',
      ],
    },
    {
      heading: 'What we use it for',
      lead: 'We use your data for the following:',
      clauses: [
        'To create your account, sign you in and keep the account safe.',
        'To keep your books, do the sums and show them to you.',
        'To let the members of a household read and write the shared ledger together, each with their own access level.',
        'To send the emails you need: verification codes, invitations and important news about the service.',
        'To pre-fill transactions and assets with the AI assistant. This is optional and needs your separate consent.',
        'To answer when you contact us, and to find and fix faults.',
        'That is all. We do not advertise, build profiles of your behaviour, or sell or rent out your data.',
      ],
    },
    {
      heading: 'Your consent',
      clauses: [
        'We process data on the basis of your consent. Each purpose is asked about separately, and the AI assistant only when you first use it.',
        'Each choice is recorded with the policy version of that time. You can look it up in Profile › Consent & privacy.',
        'The whole app runs on the data you enter, so withdrawing consent to the processing of personal data means deleting your account. “Keeping and deleting data” says what is erased.',
        'You can withdraw your consent to AI at any time in Profile › Consent & privacy. Everything else keeps working.',
      ],
    },
    {
      heading: 'Who sees your data',
      clauses: [
        'Wealth is a shared ledger. Every member of the household who has an account sees its assets, debts, cash flows, goals, reports, member profiles and activity log. Access levels only decide what each person may record and change.',
        'Expense is yours alone. Nobody else in the household sees your wallets and transactions, not even its owner, except for what you choose to share as the next three clauses describe.',
        'A wallet you share: members with an account see its balance and all its transactions, including past ones. You can stop sharing at any time. What you record in a wallet that somebody else shares is seen in the same way.',
        'A transaction you link to an asset or debt of the household: its amount, date and note also stand in the shared ledger. Of a credit card you link, the amounts and dates do, and the notes only while you share the card’s wallet.',
        'Your totals, when you turn on Count in Wealth cash flow: the household sees who has turned it on, and the average monthly income and spending of those people added together. If you are the only one, the figures are yours.',
        'People you invite see your name and the household’s name in the invitation. Once they have joined, they see the whole shared ledger, including what was recorded before.',
        `Hosting provider: ${hosting} runs the database, the sign-in and the photo storage for us.`,
        `Mail service: ${mail} delivers verification codes and invitations, and so processes the recipient’s address and the content of the email.`,
        'AI assistant: Cloudflare receives exactly the text or receipt photo you choose to send, with the date, your language, and the names of your wallets and categories. Your email and balances are not sent along. Cloudflare does not use this content to train AI, and we do not keep it.',
        'Sources of exchange rates and market prices receive nothing about you. Our server fetches the same prices for everybody.',
        'Public authorities: we hand over data only when the law requires it, and only the part that is asked for.',
      ],
    },
    {
      heading: 'Transfer abroad',
      clauses: [
        'The providers named under “Who sees your data” may be foreign companies or have their servers abroad. Your data may therefore be stored and processed outside Vietnam.',
        'The hosting provider stores account data, your books and photos.',
        'The mail service processes the recipient’s address and the content of the email.',
        'Cloudflare has servers in many countries. Your content only goes there once you have agreed to the AI assistant and send it yourself.',
        'When data goes abroad, we follow the procedures that Vietnamese law requires and remain responsible to you.',
        'You can ask us in which country your data is stored, at the address under “Contact”.',
        'If you do not want to send anything to AI, simply do not use the assistant. The rest cannot work without the hosting provider, so that processing ends only when you delete your account.',
      ],
    },
    {
      heading: 'Keeping and deleting data',
      clauses: [
        'We keep your data for as long as you have an account. You can delete the account in Profile › Delete account.',
        'If you own the household, deleting your account also erases the shared ledger and every member’s profile and photos. The others keep their accounts and their Expense data. To leave the shared ledger to your family, transfer the ownership first.',
        'If you are a member, your sign-in, email and profile photo are erased. Your name, your relationship and what you recorded stay in the shared ledger.',
        'Your Expense data follows you. When you leave a household, you keep your wallets with all their transactions, and they are no longer shared. When you delete your account, your Expense data is erased too. Either way, what you recorded in other people’s wallets or in the shared ledger stays there.',
        'The household’s activity log only keeps the last 24 months. Invitations are kept with the shared ledger; what you agreed to or refused is erased with your account.',
        'Erased data may remain in the hosting provider’s backups until these are replaced. Files you exported and saved elsewhere stay where they are. How often you used AI is kept for up to 60 days under a code in place of your email, so that nobody gets around the daily limit.',
      ],
    },
    {
      heading: 'Security',
      clauses: [
        'Data travels between the app and the server over an encrypted connection.',
        'The database checks access at every read and write. Each household can only reach its own data.',
        'You can lock the app on your phone with your face or fingerprint. The device checks it; Halcyra never receives your face or fingerprint. In a browser, you are signed out after 60 minutes without use.',
        'The people who run our servers are technically able to open the data. They only do so when it is needed to fix a fault, when you ask them to, or when the law requires it.',
      ],
    },
    {
      heading: 'Your rights',
      lead: 'You have the right to:',
      clauses: [
        'Know which of your data is processed, what for, and who sees it.',
        'Give, refuse and withdraw consent, as described under “Your consent”.',
        'See and correct your data. Your name and photo are in Profile › Personal information. In the shared ledger you can edit what your access level allows, except in closed periods.',
        'Get a copy of your data in Profile › Export data.',
        'Delete single entries, only your Expense data, or everything in Profile › Delete account.',
        'Ask us to restrict the processing of your data, or object to it.',
        'Complain, report a violation, go to court and claim compensation as the law provides.',
        'Ask the competent authority to protect your data.',
        `Get our help with what you cannot do in the app yourself. Write to ${email}; we answer within the time the law sets.`,
      ],
    },
    {
      heading: 'Children’s data',
      clauses: [
        'Halcyra is meant for people aged 16 and over. Anyone under 18 needs the consent of a parent or guardian.',
        'A household can add a profile for a child, with a name, relationship and photo. Whoever adds it must be the child’s parent or guardian, or have their consent.',
        `If you know of somebody under 16 who has an account, please tell us at ${email} so that we can delete it.`,
      ],
    },
    {
      heading: 'Data breaches',
      clauses: [
        'If your data is leaked, lost or seen by somebody who had no right to it, we tell you by email as soon as we can. The email says what happened, which data is affected and what you should do.',
        'We put the problem right and report it to the competent authority within the time the law sets.',
      ],
    },
    {
      heading: 'Changes to this policy',
      clauses: [
        'Each new version has a new effective date, shown at the top.',
        'The app asks for your consent again before you go on using it.',
        'If you do not agree, you can still export your data, transfer the ownership of the household and delete your account.',
      ],
    },
    { heading: 'Contact', clauses: [`${name}, address: ${address}, email: ${email}.`] },
  ],
};
