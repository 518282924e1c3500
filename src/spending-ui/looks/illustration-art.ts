import type { ImageRequireSource } from 'react-native';

const pictures = <Key extends string>(table: Readonly<Record<Key, ImageRequireSource>>) => table;

/** In the order of the illustration grid; the keys are stored with records. */
export const HF_ICONS = pictures({
  apple: require('@/pictures/illustrations/apple.webp'),
  bed: require('@/pictures/illustrations/bed.webp'),
  bicycle: require('@/pictures/illustrations/bicycle.webp'),
  bill: require('@/pictures/illustrations/bill.webp'),
  box: require('@/pictures/illustrations/box.webp'),
  cake: require('@/pictures/illustrations/cake.webp'),
  calculator: require('@/pictures/illustrations/calculator.webp'),
  camera: require('@/pictures/illustrations/camera.webp'),
  car: require('@/pictures/illustrations/car.webp'),
  chair: require('@/pictures/illustrations/chair.webp'),
  coconut_tree: require('@/pictures/illustrations/coconut_tree.webp'),
  coffee_cup: require('@/pictures/illustrations/coffee_cup.webp'),
  discount_tag: require('@/pictures/illustrations/discount_tag.webp'),
  drumstick_chicken: require('@/pictures/illustrations/drumstick_chicken.webp'),
  earth: require('@/pictures/illustrations/earth.webp'),
  egg_fried: require('@/pictures/illustrations/egg_fried.webp'),
  excavator: require('@/pictures/illustrations/excavator.webp'),
  flashlight: require('@/pictures/illustrations/flashlight.webp'),
  gold_bar: require('@/pictures/illustrations/gold_bar.webp'),
  grape: require('@/pictures/illustrations/grape.webp'),
  hair_clipper: require('@/pictures/illustrations/hair_clipper.webp'),
  hammer: require('@/pictures/illustrations/hammer.webp'),
  helicopter: require('@/pictures/illustrations/helicopter.webp'),
  hourglass: require('@/pictures/illustrations/hourglass.webp'),
  house: require('@/pictures/illustrations/house.webp'),
  key: require('@/pictures/illustrations/key.webp'),
  leather_bag: require('@/pictures/illustrations/leather_bag.webp'),
  lock: require('@/pictures/illustrations/lock.webp'),
  market: require('@/pictures/illustrations/market.webp'),
  money: require('@/pictures/illustrations/money.webp'),
  motorbike: require('@/pictures/illustrations/motorbike.webp'),
  noodle: require('@/pictures/illustrations/noodle.webp'),
  note_book: require('@/pictures/illustrations/note_book.webp'),
  pant: require('@/pictures/illustrations/pant.webp'),
  passport: require('@/pictures/illustrations/passport.webp'),
  pencil: require('@/pictures/illustrations/pencil.webp'),
  pizza: require('@/pictures/illustrations/pizza.webp'),
  plane: require('@/pictures/illustrations/plane.webp'),
  polaroid: require('@/pictures/illustrations/polaroid.webp'),
  radio: require('@/pictures/illustrations/radio.webp'),
  rice: require('@/pictures/illustrations/rice.webp'),
  satellite: require('@/pictures/illustrations/satellite.webp'),
  school_bag: require('@/pictures/illustrations/school_bag.webp'),
  shopping_bag: require('@/pictures/illustrations/shopping_bag.webp'),
  shopping_cart: require('@/pictures/illustrations/shopping_cart.webp'),
  skull: require('@/pictures/illustrations/skull.webp'),
  sneaker: require('@/pictures/illustrations/sneaker.webp'),
  sofa: require('@/pictures/illustrations/sofa.webp'),
  suitcase: require('@/pictures/illustrations/suitcase.webp'),
  take_away: require('@/pictures/illustrations/take_away.webp'),
  takeout_bag: require('@/pictures/illustrations/takeout_bag.webp'),
  taxi: require('@/pictures/illustrations/taxi.webp'),
  telephone_booth: require('@/pictures/illustrations/telephone_booth.webp'),
  telephone_handset: require('@/pictures/illustrations/telephone_handset.webp'),
  television: require('@/pictures/illustrations/television.webp'),
  traffic_cone: require('@/pictures/illustrations/traffic_cone.webp'),
  tshirt: require('@/pictures/illustrations/tshirt.webp'),
  vault: require('@/pictures/illustrations/vault.webp'),
  vegetable_market_art: require('@/pictures/illustrations/vegetable_market_art.webp'),
  vegetables_paperbag: require('@/pictures/illustrations/vegetables_paperbag.webp'),
  wallet: require('@/pictures/illustrations/wallet.webp'),
  wardrobe: require('@/pictures/illustrations/wardrobe.webp'),
  wrench: require('@/pictures/illustrations/wrench.webp'),
});

export type IllustrationKey = keyof typeof HF_ICONS;

export const HF_ICON_KEYS = Object.keys(HF_ICONS) as readonly IllustrationKey[];

export function isHfIcon(value: unknown): value is IllustrationKey {
  return typeof value === 'string' && Object.hasOwn(HF_ICONS, value);
}
