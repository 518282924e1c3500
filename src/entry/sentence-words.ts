// What the sentence parser listens for. Lists without accents are compared with the folded sentence.

/** The words that stand for a category, by its default or system key. */
export const QUICK_KEYWORDS: Readonly<Record<string, readonly string[]>> = {
  coffee: ['ca phe', 'cafe', 'coffee', 'tra sua', 'highland', 'highlands', 'starbucks', 'phuc long'],
  restaurant: ['nha hang', 'restaurant', 'buffet', 'lau', 'nuong'],
  groceries: ['di cho', 'sieu thi', 'bach hoa', 'grocery', 'groceries', 'winmart', 'coopmart'],
  food: [
    'an sang',
    'an trua',
    'an toi',
    'com',
    'pho',
    'bun',
    'banh mi',
    'an uong',
    'food',
    'lunch',
    'dinner',
    'breakfast',
  ],
  fuel: ['xang', 'do xang', 'fuel', 'gas'],
  parking: ['gui xe', 'parking', 'dau xe'],
  ride_hailing: ['grab', 'xanh sm', 'taxi', 'uber', 'gojek'],
  transport: ['xe buyt', 've xe', 'bus', 'metro', 'tau'],
  phone_bill: ['dien thoai', 'nap the', 'cuoc dien thoai', 'phone bill'],
  electricity: ['tien dien', 'electricity'],
  water: ['tien nuoc', 'water bill'],
  internet: ['internet', 'wifi'],
  rent: ['tien nha', 'thue nha', 'rent'],
  repairs: ['sua xe', 'sua nha', 'sua may', 'repair'],
  clothes: ['quan ao', 'ao', 'giay', 'clothes', 'shoes'],
  household: ['do gia dung', 'household'],
  shopping: ['mua sam', 'shopee', 'lazada', 'tiki', 'shopping'],
  medicine: ['thuoc', 'medicine', 'pharmacy'],
  health: ['kham', 'benh vien', 'bac si', 'doctor', 'hospital', 'gym'],
  education: ['hoc phi', 'mua sach', 'khoa hoc', 'tuition', 'course'],
  entertainment: ['xem phim', 'phim', 'cinema', 'netflix', 'game', 'karaoke'],
  travel: ['du lich', 'khach san', 've may bay', 'travel', 'hotel', 'flight'],
  pets: ['cho meo', 'thu cung', 'pet'],
  friends: ['tiec', 'dam cuoi', 'sinh nhat', 'party', 'wedding'],
  salary: ['luong', 'salary', 'payroll'],
  interest: ['tien lai', 'lai tiet kiem', 'interest'],
  invest: ['dau tu', 'gui tiet kiem', 'tiet kiem', 'invest', 'savings'],
  refund: ['hoan tien', 'refund', 'cashback'],
};

/** A parent takes the words of a child that the person does not have. */
export const QUICK_KEY_PARENT: Readonly<Record<string, string>> = {
  coffee: 'food',
  restaurant: 'food',
  groceries: 'food',
  fuel: 'transport',
  parking: 'transport',
  ride_hailing: 'transport',
  phone_bill: 'bills',
  electricity: 'bills',
  water: 'bills',
  internet: 'bills',
  rent: 'housing',
  repairs: 'housing',
  clothes: 'shopping',
  household: 'shopping',
  medicine: 'health',
};

// These are heard as they stand here or without any accent: "nhận" is money received, "nhẫn" a ring that was bought.

export const QUICK_TRANSFER_WORDS = ['chuyển', 'transfer', 'nạp vào', 'rút tiền'] as const;

export const QUICK_INCOME_WORDS = [
  'lương',
  'nhận',
  'thu nhập',
  'được trả',
  'thưởng',
  'hoàn tiền',
  'bán được',
  'salary',
  'received',
  'income',
  'got paid',
  'refund',
  'bonus',
  'cashback',
] as const;

/** Words that only lead to a wallet or a date, and go with it. */
export const QUICK_CONNECTORS = [
  'bằng',
  'qua',
  'từ',
  'ví',
  'sang',
  'vào',
  'from',
  'to',
  'via',
  'with',
] as const;

/** By weekday, 0 is Sunday. */
export const QUICK_WEEKDAYS = [
  ['chu nhat', 'cn', 'sunday'],
  ['thu 2', 'thu hai', 't2', 'monday'],
  ['thu 3', 'thu ba', 't3', 'tuesday'],
  ['thu 4', 'thu tu', 't4', 'wednesday'],
  ['thu 5', 'thu nam', 't5', 'thursday'],
  ['thu 6', 'thu sau', 't6', 'friday'],
  ['thu 7', 'thu bay', 't7', 'saturday'],
] as const;
