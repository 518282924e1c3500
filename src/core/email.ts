/** The address in what was typed: Asian keyboards write letters, "@" and "." at full width, too. */
export function addressIn(typed: string): string {
  return typed.normalize('NFKC').trim();
}

/** An address that only its owner recognises: "so•••••••@example.com". */
export function maskEmail(address: string | null | undefined): string {
  if (!address) return '—';
  const [local = '', ...rest] = address.split('@');
  const domain = rest.join('@');
  if (!domain) return address;
  return `${local.slice(0, 2)}${'•'.repeat(Math.max(3, local.length - 2))}@${domain}`;
}
