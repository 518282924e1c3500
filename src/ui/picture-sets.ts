import type { ImageRequireSource } from 'react-native';

import type { TextKey } from '@/i18n/text';

// The pictures that a person may choose for a record. The ids are stored with the record and never change.

type Pictures = Readonly<Record<string, ImageRequireSource>>;

export type ImageSet = {
  key: string;
  labelKey: TextKey;
  items: readonly { id: string; source: ImageRequireSource }[];
};

const types: Pictures = {
  'type:saving': require('@/pictures/asset_type/saving.webp'),
  'type:cash': require('@/pictures/asset_type/cash.webp'),
  'type:gold': require('@/pictures/asset_type/gold.webp'),
  'type:wedding_gold': require('@/pictures/asset_type/wedding_gold.webp'),
  'type:real_estate': require('@/pictures/asset_type/real_estate.webp'),
  'type:stock': require('@/pictures/asset_type/stock.webp'),
  'type:cp': require('@/pictures/asset_type/cp.webp'),
  'type:credit_card': require('@/pictures/asset_type/credit_card.webp'),
  'type:matual_funds': require('@/pictures/asset_type/matual_funds.webp'),
  'type:bitcoin': require('@/pictures/asset_type/bitcoin.webp'),
  'type:business': require('@/pictures/asset_type/business.webp'),
  'type:b2b': require('@/pictures/asset_type/b2b.webp'),
  'type:insurance': require('@/pictures/asset_type/insurance.webp'),
  'type:emergency': require('@/pictures/asset_type/emergency.webp'),
  'type:oversea_money': require('@/pictures/asset_type/oversea_money.webp'),
  'type:money_bag': require('@/pictures/asset_type/money_bag.webp'),
  'type:retire': require('@/pictures/asset_type/retire.webp'),
};

const goals: Pictures = {
  'goal:01': require('@/pictures/funny_goal/01.webp'),
  'goal:02': require('@/pictures/funny_goal/02.webp'),
  'goal:03': require('@/pictures/funny_goal/03.webp'),
  'goal:04': require('@/pictures/funny_goal/04.webp'),
  'goal:05': require('@/pictures/funny_goal/05.webp'),
  'goal:06': require('@/pictures/funny_goal/06.webp'),
  'goal:07': require('@/pictures/funny_goal/07.webp'),
  'goal:08': require('@/pictures/funny_goal/08.webp'),
  'goal:09': require('@/pictures/funny_goal/09.webp'),
  'goal:10': require('@/pictures/funny_goal/10.webp'),
  'goal:11': require('@/pictures/funny_goal/11.webp'),
  'goal:12': require('@/pictures/funny_goal/12.webp'),
  'goal:13': require('@/pictures/funny_goal/13.webp'),
  'goal:14': require('@/pictures/funny_goal/14.webp'),
  'goal:15': require('@/pictures/funny_goal/15.webp'),
  'goal:16': require('@/pictures/funny_goal/16.webp'),
  'goal:17': require('@/pictures/funny_goal/17.webp'),
  'goal:18': require('@/pictures/funny_goal/18.webp'),
  'goal:19': require('@/pictures/funny_goal/19.webp'),
  'goal:20': require('@/pictures/funny_goal/20.webp'),
  'goal:21': require('@/pictures/funny_goal/21.webp'),
  'goal:22': require('@/pictures/funny_goal/22.webp'),
  'goal:23': require('@/pictures/funny_goal/23.webp'),
  'goal:24': require('@/pictures/funny_goal/24.webp'),
  'goal:25': require('@/pictures/funny_goal/25.webp'),
  'goal:26': require('@/pictures/funny_goal/26.webp'),
  'goal:27': require('@/pictures/funny_goal/27.webp'),
  'goal:28': require('@/pictures/funny_goal/28.webp'),
  'goal:29': require('@/pictures/funny_goal/29.webp'),
  'goal:30': require('@/pictures/funny_goal/30.webp'),
  'goal:target': require('@/pictures/funny_goal/target.webp'),
  'goal:investment': require('@/pictures/funny_goal/investment.webp'),
  'goal:retirement': require('@/pictures/funny_goal/retirement.webp'),
  'goal:emergency': require('@/pictures/asset_type/emergency.webp'),
  'goal:emergency_fund': require('@/pictures/funny_goal/emergency_fund.webp'),
};

const things: Pictures = {
  'personal:bike': require('@/pictures/personal_items/bike.webp'),
  'personal:boost': require('@/pictures/personal_items/boost.webp'),
  'personal:car': require('@/pictures/personal_items/car.webp'),
  'personal:compass': require('@/pictures/personal_items/compass.webp'),
  'personal:diving_glass': require('@/pictures/personal_items/diving_glass.webp'),
  'personal:drone': require('@/pictures/personal_items/drone.webp'),
  'personal:laptop': require('@/pictures/personal_items/laptop.webp'),
  'personal:map': require('@/pictures/personal_items/map.webp'),
  'personal:mini_van': require('@/pictures/personal_items/mini_van.webp'),
  'personal:new_laptop_phone': require('@/pictures/personal_items/new_laptop_phone.webp'),
  'personal:paddleboarding': require('@/pictures/personal_items/paddleboarding.webp'),
  'personal:passport': require('@/pictures/personal_items/passport.webp'),
  'personal:phone': require('@/pictures/personal_items/phone.webp'),
  'personal:plane': require('@/pictures/personal_items/plane.webp'),
  'personal:polaroid': require('@/pictures/personal_items/polaroid.webp'),
  'personal:ship': require('@/pictures/personal_items/ship.webp'),
  'personal:sneaker': require('@/pictures/personal_items/sneaker.webp'),
  'personal:suitcase': require('@/pictures/personal_items/suitcase.webp'),
  'personal:super_car': require('@/pictures/personal_items/super_car.webp'),
  'personal:train': require('@/pictures/personal_items/train.webp'),
  'personal:vespa': require('@/pictures/personal_items/vespa.webp'),
  'personal:watch': require('@/pictures/personal_items/watch.webp'),
};

const everyday: Pictures = {
  'utility:baby': require('@/pictures/utility/baby.webp'),
  'utility:baby_trolley': require('@/pictures/utility/baby_trolley.webp'),
  'utility:bill': require('@/pictures/utility/bill.webp'),
  'utility:hangout_01': require('@/pictures/utility/hangout_01.webp'),
  'utility:hangout_02': require('@/pictures/utility/hangout_02.webp'),
  'utility:shopping_cart': require('@/pictures/utility/shopping_cart.webp'),
  'utility:sport_01': require('@/pictures/utility/sport_01.webp'),
  'utility:sport_02': require('@/pictures/utility/sport_02.webp'),
  'utility:sport_03': require('@/pictures/utility/sport_03.webp'),
};

const flags: Pictures = {
  'flag:australia': require('@/pictures/country_flag/australia.webp'),
  'flag:brazil': require('@/pictures/country_flag/brazil.webp'),
  'flag:canada': require('@/pictures/country_flag/canada.webp'),
  'flag:denmark': require('@/pictures/country_flag/denmark.webp'),
  'flag:estonia': require('@/pictures/country_flag/estonia.webp'),
  'flag:finland': require('@/pictures/country_flag/finland.webp'),
  'flag:germany': require('@/pictures/country_flag/germany.webp'),
  'flag:hongkong': require('@/pictures/country_flag/hongkong.webp'),
  'flag:iceland': require('@/pictures/country_flag/iceland.webp'),
  'flag:indonesia': require('@/pictures/country_flag/indonesia.webp'),
  'flag:ireland': require('@/pictures/country_flag/ireland.webp'),
  'flag:japan': require('@/pictures/country_flag/japan.webp'),
  'flag:korea': require('@/pictures/country_flag/korea.webp'),
  'flag:latvia': require('@/pictures/country_flag/latvia.webp'),
  'flag:lithuania': require('@/pictures/country_flag/lithuania.webp'),
  'flag:mexico': require('@/pictures/country_flag/mexico.webp'),
  'flag:norway': require('@/pictures/country_flag/norway.webp'),
  'flag:peru': require('@/pictures/country_flag/peru.webp'),
  'flag:singapore': require('@/pictures/country_flag/singapore.webp'),
  'flag:sweden': require('@/pictures/country_flag/sweden.webp'),
  'flag:switzerland': require('@/pictures/country_flag/switzerland.webp'),
  'flag:taiwan': require('@/pictures/country_flag/taiwan.webp'),
  'flag:thailand': require('@/pictures/country_flag/thailand.webp'),
  'flag:united_kingdom': require('@/pictures/country_flag/united_kingdom.webp'),
  'flag:united_state': require('@/pictures/country_flag/united_state.webp'),
};

const portraits: Pictures = {
  'member:01': require('@/pictures/avatar_humans/01.webp'),
  'member:02': require('@/pictures/avatar_humans/02.webp'),
  'member:03': require('@/pictures/avatar_humans/03.webp'),
  'member:04': require('@/pictures/avatar_humans/04.webp'),
  'member:05': require('@/pictures/avatar_humans/05.webp'),
  'member:06': require('@/pictures/avatar_humans/06.webp'),
  'member:07': require('@/pictures/avatar_humans/07.webp'),
  'member:08': require('@/pictures/avatar_humans/08.webp'),
  'member:09': require('@/pictures/avatar_humans/09.webp'),
  'member:10': require('@/pictures/avatar_humans/10.webp'),
  'member:11': require('@/pictures/avatar_humans/11.webp'),
};

const animals: Pictures = {
  'animal:asia_dragon': require('@/pictures/avatar_animals/asia_dragon.webp'),
  'animal:buffalo': require('@/pictures/avatar_animals/buffalo.webp'),
  'animal:camel': require('@/pictures/avatar_animals/camel.webp'),
  'animal:cat': require('@/pictures/avatar_animals/cat.webp'),
  'animal:cat_dog': require('@/pictures/avatar_animals/cat_dog.webp'),
  'animal:cow': require('@/pictures/avatar_animals/cow.webp'),
  'animal:dog': require('@/pictures/avatar_animals/dog.webp'),
  'animal:west_dragon': require('@/pictures/avatar_animals/west_dragon.webp'),
  'animal:lion': require('@/pictures/avatar_animals/lion.webp'),
  'animal:mouse': require('@/pictures/avatar_animals/mouse.webp'),
  'animal:deer': require('@/pictures/avatar_animals/deer.webp'),
  'animal:snake': require('@/pictures/avatar_animals/snake.webp'),
  'animal:tiger': require('@/pictures/avatar_animals/tiger.webp'),
};

const itemsOf = (pictures: Pictures) => Object.entries(pictures).map(([id, source]) => ({ id, source }));

const goalSet: ImageSet = { key: 'goal', labelKey: 'illusSets.goal', items: itemsOf(goals) };
const thingSet: ImageSet = { key: 'personal', labelKey: 'illusSets.personal', items: itemsOf(things) };

export const ASSET_SETS: readonly ImageSet[] = [
  { key: 'type', labelKey: 'illusSets.assetType', items: itemsOf(types) },
  goalSet,
  thingSet,
  { key: 'utility', labelKey: 'illusSets.utility', items: itemsOf(everyday) },
  { key: 'flag', labelKey: 'illusSets.flag', items: itemsOf(flags) },
];

export const GOAL_SETS: readonly ImageSet[] = [goalSet, { ...thingSet, labelKey: 'illusSets.personalTrip' }];

const MEMBER_PORTRAITS = itemsOf(portraits);
const ANIMAL_AVATARS = itemsOf(animals);

export const MEMBER_AVATAR_SETS: readonly ImageSet[] = [
  { key: 'member', labelKey: 'members.setMember', items: MEMBER_PORTRAITS },
  { key: 'animal', labelKey: 'members.setAnimal', items: ANIMAL_AVATARS },
];

export const GOAL_IMAGES: Pictures = { ...goals, ...things };

const byId = new Map(
  [types, goals, things, everyday, flags, portraits, animals].flatMap((pictures) => Object.entries(pictures)),
);

export function presetImageSource(id: string | null | undefined): ImageRequireSource | null {
  return (id && byId.get(id)) || null;
}
