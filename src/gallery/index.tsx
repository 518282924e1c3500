import { Link } from 'expo-router';
import { ScrollView } from 'react-native';

const PAGES = [
  'chrome',
  'lists',
  'charts',
  'controls',
  'overlays',
  'keypad',
  'lock',
  'icons',
  'pictures',
  'brand',
  'goals',
  'spending',
  'household',
  'wealth',
  'health',
] as const;

export default function Gallery() {
  return (
    <ScrollView contentContainerStyle={{ padding: 24, gap: 16 }}>
      {PAGES.map((page) => (
        <Link
          style={{ fontFamily: 'NotoSerifDisplay_400Regular', fontSize: 22 }}
          key={page}
          href={`/${page}` as '/'}
        >
          {page}
        </Link>
      ))}
    </ScrollView>
  );
}
