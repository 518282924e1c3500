// What the sentence parser listens for. Words are heard as they stand here or without any accent: "nhận" is money
// received, "nhẫn" a ring that was bought.

/** Income even where the savings are a wallet themselves. */
export const QUICK_INTEREST_WORDS = [
  'lãi tiết kiệm',
  'lãi sổ',
  'lãi gửi tiết kiệm',
  'lãi tiền gửi',
  'savings interest',
  'interest from savings',
  'interest on savings',
] as const;

/** The words that stand for a category, by its default or system key. */
export const QUICK_KEYWORDS: Readonly<Record<string, readonly string[]>> = {
  coffee: [
    'cà phê',
    'cf',
    'cafe',
    'café',
    'coffee',
    'trà sữa',
    'trà đá',
    'highland',
    'highlands',
    'starbucks',
    'phúc long',
  ],
  restaurant: ['nhà hàng', 'restaurant', 'buffet', 'lẩu', 'nướng'],
  groceries: ['đi chợ', 'siêu thị', 'bách hóa', 'grocery', 'groceries', 'winmart', 'coopmart'],
  food: [
    'ăn sáng',
    'ăn trưa',
    'ăn tối',
    'ăn vặt',
    'cơm',
    'phở',
    'bún',
    'bánh mì',
    'xôi',
    'cháo',
    'ăn uống',
    'food',
    'lunch',
    'dinner',
    'breakfast',
  ],
  fuel: ['xăng', 'đổ xăng', 'fuel', 'gas'],
  parking: ['gửi xe', 'parking', 'đậu xe'],
  ride_hailing: ['grab', 'xanh sm', 'taxi', 'uber', 'gojek'],
  transport: ['xe buýt', 'vé xe', 'bus', 'metro', 'tàu'],
  phone_bill: ['điện thoại', 'nạp thẻ', 'cước điện thoại', 'phone bill'],
  electricity: ['tiền điện', 'electricity'],
  water: ['tiền nước', 'water bill'],
  internet: ['internet', 'wifi'],
  rent: ['tiền nhà', 'thuê nhà', 'rent'],
  repairs: ['sửa xe', 'sửa nhà', 'sửa máy', 'repair'],
  clothes: ['quần áo', 'áo', 'giày', 'clothes', 'shoes'],
  household: ['đồ gia dụng', 'household'],
  shopping: ['mua sắm', 'shopee', 'lazada', 'tiki', 'shopping'],
  medicine: ['thuốc', 'medicine', 'pharmacy'],
  health: ['khám', 'bệnh viện', 'bác sĩ', 'doctor', 'hospital', 'gym'],
  education: ['học phí', 'mua sách', 'khóa học', 'tuition', 'course'],
  entertainment: ['xem phim', 'phim', 'cinema', 'netflix', 'game', 'karaoke'],
  travel: ['du lịch', 'khách sạn', 'vé máy bay', 'travel', 'hotel', 'flight'],
  pets: ['chó mèo', 'thú cưng', 'pet'],
  friends: ['tiệc', 'đám cưới', 'sinh nhật', 'party', 'wedding'],
  salary: ['lương', 'salary', 'payroll'],
  interest: ['tiền lãi', 'lãi ngân hàng', 'interest', ...QUICK_INTEREST_WORDS],
  invest: ['đầu tư', 'gửi tiết kiệm', 'tiết kiệm', 'invest', 'savings'],
  refund: ['hoàn tiền', 'refund', 'cashback'],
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

export const QUICK_TRANSFER_WORDS = [
  'chuyển',
  'transfer',
  'nạp vào',
  'rút',
  'withdraw',
  'move',
  'moved',
] as const;

export const QUICK_INCOME_WORDS = [
  'lương',
  'nhận',
  'thu nhập',
  'được trả',
  'thưởng',
  'hoàn tiền',
  'bán được',
  'thu nợ',
  'đi vay',
  'mẹ cho',
  'bố cho',
  'rút tiết kiệm',
  'rút sổ',
  'tất toán tiết kiệm',
  'tất toán sổ',
  'tiết kiệm đáo hạn',
  'savings matured',
  'salary',
  'received',
  'income',
  'got paid',
  'refund',
  'bonus',
  'cashback',
  'paycheck',
  'sold',
  'gave me',
  'paid me',
] as const;

/** After one of these the words of income tell what was paid for: a helper's wage, the income tax. */
export const QUICK_PAYING_WORDS = [
  'trả',
  'chi',
  'đóng',
  'nộp',
  'phát',
  'mua',
  'pay',
  'paid',
  'bought',
] as const;

/** Money that comes back is income whatever was paid before. */
export const QUICK_RETURN_WORDS = [
  'được trả',
  'khách trả',
  'khách chuyển',
  'hoàn tiền',
  'bán được',
  'got paid',
  'client paid',
  'paid me',
  'refund',
  'cashback',
] as const;

/** Words that lead to the wallet that pays. */
export const QUICK_SOURCE_WORDS = ['bằng', 'qua', 'từ', 'from', 'via', 'with', 'by'] as const;

/** Words that only lead to a wallet or a date, and go with it. */
export const QUICK_CONNECTORS = [...QUICK_SOURCE_WORDS, 'ví', 'sang', 'vào', 'hôm', 'to', 'on'] as const;

/** What amounts and dates are made of, beside words without accents. */
export const QUICK_NUMBER_WORDS = [
  'tỷ tỉ triệu củ nghìn ngàn trăm chục rưỡi đồng yên tệ bảng',
  'một hai ba bốn tư năm sáu bảy bẩy tám chín mười mươi',
  'người cái lần phần suất vé ly chai hộp lít',
  'quận phòng lớp kỳ số',
  'tháng ngày tuần đêm giờ quý trước này',
  'hôm nay kia qua ăn cơm bữa trà sáng trưa chiều tối chủ nhật thứ',
] as const;

export const QUICK_MONTHS = [
  'january',
  'february',
  'march',
  'april',
  'may',
  'june',
  'july',
  'august',
  'september',
  'october',
  'november',
  'december',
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
