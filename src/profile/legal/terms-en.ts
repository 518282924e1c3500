/*
 * Builds the English terms of use as one LegalDoc constant that is complete as soon as the module
 * has loaded. Only the operator's details are filled in from the settings; the rest is fixed
 * prose, and the handling of personal data is left to the Privacy Policy the text refers to. The
 * articles and their clauses run parallel to those of termsVi, in the same order and number, and
 * the text itself declares the Vietnamese wording binding. A change of meaning therefore belongs
 * in both constants, or the translation will promise something the binding text doesn't.
 */
import { LEGAL_ENTITY } from '@/core/settings';

import type { LegalDoc } from './legal-doc';

/**
 * The name is used twice, in the preamble as the other party to the agreement and in the closing
 * contact article; address and email appear only in the latter. Strings that contain one of these
 * placeholders need backticks, because in single quotes the characters of the placeholder would be
 * shown to the reader as they stand. The plain clauses use single quotes, which is why their
 * apostrophes are the typographic ’: a straight one would end the string early.
 */
const { name, address, email } = LEGAL_ENTITY;

/**
 * The lead under “What is not allowed” ends in “you must not:”, so each clause there has to read
 * as the rest of that sentence, starting with a bare verb. The same heading is quoted in the
 * article on suspension and must be renamed in both places. In the article on continuity the order
 * carries meaning: the second clause announces an email, the third says it names the last day, and
 * the last two rely on “that day”. The ages 16 and 18 also appear in the privacy policy's article
 * on children, so both documents have to change together.
 */
export const termsEn: LegalDoc = {
  preamble: `These terms are an agreement between you and ${name} about using the Halcyra app with its two spaces, Wealth and Expense. You accept them by ticking the acceptance box in the app.`,
  articles: [
    {
      heading: 'The service',
      clauses: [
        'Halcyra helps a household record and follow its assets, debts, income, spending and goals, based on the figures you enter yourselves.',
        'Halcyra does not hold or move money and does not connect to bank accounts. A transfer or repayment in the app is only a record; you make the payment itself at your bank.',
        'Market prices, exchange rates and what the AI reads are for reference. They can be late, incomplete or wrong, so please check them before you save.',
      ],
    },
    {
      heading: 'No advice',
      clauses: [
        'Halcyra does not give financial, investment, legal or tax advice.',
        'The financial health score, the forecasts and the calculators rest on the figures you enter and on simple assumptions. Reality may turn out differently.',
        'Returns, inflation and withdrawal rates in the app are assumptions, not promises of a result.',
        'Decisions about your money are yours. Before a big one, ask somebody qualified.',
      ],
    },
    {
      heading: 'Accounts',
      clauses: [
        'You must be at least 16 to have an account. If you are under 18, you need the consent of a parent or guardian.',
        'Each person uses one account, with their own email. Keep your password to yourself, and tell us if you suspect that somebody else is using your account.',
        'People invited to a household see the whole shared ledger in Wealth, including what was recorded before. Each person’s Expense data stays their own, except for what they choose to share.',
        'The household’s owner invites people, sets each person’s access level and can remove accounts from the household. If the owner deletes their account, the shared ledger is erased too.',
      ],
    },
    {
      heading: 'Your data',
      clauses: [
        'The data you enter is yours. We only use it as the Privacy Policy describes.',
        'You can export your data to CSV files at any time and as often as you like.',
        'When you record information about others, such as a relative’s name or photo, you need their consent.',
        'Deleted data cannot be brought back. Export a copy before you delete anything important.',
      ],
    },
    {
      heading: 'What is not allowed',
      lead: 'When you use Halcyra, you must not:',
      clauses: [
        'Use somebody else’s account, or try to see data that is not shared with you.',
        'Damage or overload the service, or try to get around its protection.',
        'Send invitations to strangers to bother them.',
        'Use the app for anything illegal, or upload content that violates other people’s rights.',
      ],
    },
    {
      heading: 'Intellectual property and right of use',
      clauses: [
        'The app, the name Halcyra and the pictures in the app belong to us or to those who allow us to use them.',
        'You may use Halcyra for yourself and your household. You may not resell the app or publish it under another name.',
      ],
    },
    {
      heading: 'Fees',
      clauses: [
        'Halcyra is free at present. No feature costs money.',
        'If there are paid features one day, you will see the price first and only pay if you choose to buy.',
        'Your network operator may charge you for the Internet connection.',
      ],
    },
    {
      heading: 'Limits of liability',
      clauses: [
        'We do our best to keep Halcyra correct and available, but we cannot promise that there will never be a fault or an interruption.',
        'As far as the law allows, we are not liable for damage caused by wrong figures that were entered, by your financial decisions, or by your password or device falling into other hands.',
        'The members of a household answer to each other for what they record, change or delete in the shared ledger.',
        'These terms take away none of the rights the law gives you. We remain liable for damage we cause on purpose or through gross negligence.',
      ],
    },
    {
      heading: 'Suspension and termination',
      clauses: [
        'You can end this agreement at any time by deleting your account in Profile › Delete account.',
        'If you do something listed under “What is not allowed”, we may suspend or close your account. We tell you the reason by email and let you take your data with you, unless the law forbids it.',
      ],
    },
    {
      heading: 'Changes to these terms',
      clauses: [
        'Each new version has a new effective date, shown at the top. The app asks whether you accept it before you go on using it.',
        'If you do not accept, you can still export your data, transfer the ownership of the household and delete your account.',
      ],
    },
    {
      heading: 'Governing law and disputes',
      clauses: [
        'These terms follow the law of Vietnam. The Vietnamese text is the legally binding one.',
        'In a dispute, both sides talk to each other first. If that does not settle it, the competent court in Vietnam decides.',
      ],
    },
    {
      heading: 'Continuity of service',
      clauses: [
        'Now and then we have to pause Halcyra for maintenance or repairs.',
        'If we plan to end the service, we tell you beforehand at your account’s email, early enough for you to export your data.',
        'That email names the last day of the service and explains how to export.',
        'Until the end of that day, you can still see and export your data.',
        'After that day, we erase the data from our servers, except for what the law requires us to keep.',
      ],
    },
    { heading: 'Contact', clauses: [`${name}, address: ${address}, email: ${email}.`] },
  ],
};
