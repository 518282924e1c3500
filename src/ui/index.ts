// The everyday components, for screens. The rest of the kit is imported from its own file, and so is everything that the
// first page needs (the shell, the way in): through here it would load them all.

export { AnimatedNumber } from './animated-number';
export { Avatar } from './avatar';
export { Badge, Chip } from './badge';
export { Button } from './button';
export { Calculating } from './calculating';
export { Card, KpiCard } from './card';
export { Checkbox } from './choice';
export { DateField } from './date-field';
export { Disclosure } from './disclosure';
export { Field } from './field';
export { FitText } from './fit-text';
export { BackButton, ModalHeader } from './headers';
export { MoneyInput } from './money-input';
export { Disclaimer, EmptyState, ErrorBanner } from './notices';
export { PressScale } from './press-scale';
export { useRefusal } from './refusal';
export { SelectField } from './select-field';
export { SkeletonScreen } from './skeleton';
export { TabBar, UnderlineTabs } from './tabs';
