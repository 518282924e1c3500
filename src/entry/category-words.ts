import type { LiabilityCategory } from '@/core/records';

import {
  benefits,
  extraIncome,
  gifts,
  givenBack,
  POT_WORDS,
  profits,
  QUICK_INTEREST_WORDS,
  refunds,
  wages,
} from './income-words';
import { phrases } from './sentence-hearing';

// What people pay and get money for, by category: a line holds what belongs together.

type Words = {
  /** Stand for the category wherever they are said. */
  keywords?: readonly string[];
  /**
   * Heard only where nothing else tells a category, and where they are what the note is about: a "watch strap" is no
   * watch.
   */
  things?: readonly string[];
};

/**
 * By default or system key. Some words only keep others from being heard: without accents "khăn giấy" ends in shoes
 * ("giày").
 */
const words: Readonly<Record<string, Words>> = {
  coffee: {
    keywords: phrases(`
      cà phê, cà fê, caphe, cf, cafe, café, cà phê sữa, cafe sữa, bạc xỉu
      trà sữa, trà đá, trà chanh, trà đào, trà tắc, trà trái cây, matcha
      coffee, coffees, latte, cappuccino, flat white, bubble tea, milk tea
      highland, highlands, starbucks, phúc long
    `),
    things: phrases(`
      đen đá, nâu đá, trà, ts, rau má, nước rau má
      espresso, americano, mocha, frappuccino, cold brew, hot chocolate, boba, boba tea, kopi, teh tarik
      trung nguyên, katinat, gong cha, gongcha, mixue, toco toco, tocotoco, phê la
      dunkin, dunkin donuts, costa, tim hortons, caffe nero
    `),
  },
  restaurant: {
    keywords: phrases(`
      nhà hàng, lẩu, nướng, nhậu
      restaurant, buffet, hotpot, pub, bar tab
    `),
    things: phrases(`
      đồ nhật, đồ hàn, haidilao, gogi, kichi kichi, manwah, king bbq, dookki, beefsteak
      eating out, dining out, eat out, meal out, date night, sunday roast, diner, hot pot, steakhouse, korean bbq
      olive garden, texas roadhouse
    `),
  },
  groceries: {
    keywords: phrases(`
      đi chợ, siêu thị, bách hóa, mua rau, mua thịt, mua cá, mua sữa, mua trứng
      trái cây, hoa quả, dưa hấu, rau củ, gạo, thùng mì, vỉ trứng, phô mai
      thịt bò, thịt heo, thịt lợn, thịt gà, nước mắm, nước tương, dầu ăn, gia vị
      grocery, groceries, food shop, weekly shop, big shop, supermarket, milk, bread
      bhx, winmart, coopmart, co-op, coop, lotte mart
      tesco, aldi, lidl, asda, sainsburys, sainsbury, morrisons
      walmart, costco, trader joes, trader joe's, whole foods, kroger
    `),
    things: phrases(`
      thực phẩm, đồ khô, đồ nấu ăn, tạp hóa
      tôm, mực, trứng, hột gà, hột vịt, con gà, gà ta, con vịt
      giò chả, giò lụa, chả lụa, mổ lợn, mổ heo, đụng lợn
      sữa, sữa bột, sữa đặc, bơ, đường, muối, mắm, bột ngọt, bột canh, hạt nêm, mì chính, bột mì, mật ong
      lạc, đậu xanh, nấm, ớt, gừng, bắp cải
      táo, ổi, mít, nhãn, sầu riêng, mãng cầu, chôm chôm, măng cụt, vải thiều, thanh long, trái thơm
      gà cúng, ngũ quả, mâm ngũ quả
      beef, pork, bacon, turkey, shrimp, prawns, salmon, butter, yogurt, yoghurt
      veggies, potatoes, onions, tomatoes, fruits, apples, bananas, oranges, strawberries, avocados
      cereal, flour, spices, dal, baby formula
      butcher, greengrocer, farmers market, wet market, convenience store, corner shop, corner store, kirana
      big c, gs25, circle k, ministop, family mart, vinmart, mega market, emart
      waitrose, ocado, publix, safeway, wegmans, heb, sams club, instacart, food lion, stop and shop
      albertsons, meijer, sprouts, hello fresh, hellofresh, coles, woolworths, woolies, iga
      ntuc, fairprice, sheng siong, bigbasket, blinkit, zepto, dmart, big bazaar, jiomart, instamart
    `),
  },
  food: {
    keywords: phrases(`
      ăn sáng, ăn trưa, ăn tối, ăn vặt, ăn đêm, ăn khuya, ăn uống, ăn cuối tuần, ăn kem, ăn hải sản, đi ăn
      tiền ăn, mua đồ ăn, đồ uống, đồ nhậu, bữa sáng, bữa trưa, bữa tối
      cơm, phở, bún, cháo, xôi, hủ tiếu, hủ tíu, mì tôm, mì gói, mì cay, mì xào, gỏi cuốn, chả giò, nem rán
      gà rán, gà quay, vịt quay, trứng vịt lộn, tàu hũ, cây kem
      bánh mì, bánh mỳ, bánh bao, bánh chưng, bánh tráng, bánh kẹo, bánh cuốn, bánh xèo, bánh canh, bánh ướt
      bánh ngọt, bánh kem, bánh trung thu, bánh sinh nhật
      bia, sinh tố, uống nước, nước uống, nước đá, nước mía, nước ngọt, nước suối, nước trái cây
      food, breakfast, brunch, lunch, dinner, takeaway, meal deal, snacks
      sandwich, burger, hot dog, hot dogs, pizza, pizzas, chips, chippy, kebab, steak, burrito, tacos, bagel
      sushi, ramen, noodles, cake, ice cream
      drinks, beer, beers, wine, pint, cup of tea
      bottled water, bottle of water, bottles of water, sparkling water, pack water, pack of water, case of water
      grab food, grabfood, shopee food, shopeefood, uber eats, deliveroo, doordash, mcdonalds, mcdonald's
    `),
    things: phrases(`
      đồ ăn, đặt đồ ăn, gọi đồ ăn, ship đồ ăn, đồ chay, quà sáng, quà vặt, quà bánh
      miến, miến gà, miến lươn, mì quảng, mì ý, súp, súp cua, cà ri, bò kho, bò né, bít tết, bò bía
      ốc, gỏi, chả cá, cá viên, nem chua, xúc xích, xiên que, xiên bẩn, hột vịt lộn, khô gà, khô bò
      heo quay, lòng lợn, phá lấu, bắp xào, khoai lang nướng
      bánh, bánh giò, bánh rán, bánh flan, bánh su kem, bánh bông lan, bánh bèo, bánh quy
      chè, kẹo, mứt, kem que, bim bim, hạt điều, hạt dưa
      rượu, bò húc, coca, pepsi, nước cam, nước dừa, nước ép, nước lọc, nước giải khát
      meal, supper, snack, takeout, take away, canteen, cafeteria, food court, hawker centre, hawker center
      kopitiam, tiffin, vending machine
      chicken rice, fried rice, nasi lemak, laksa, dim sum, dumplings, pho
      curry, biryani, dosa, samosa, shawarma
      hamburger, burgers, sandwiches, fried chicken, wings, fries, salad, soup
      bakery, pancakes, waffles, donuts, doughnuts, croissant, muffin, pastries, pretzel
      cookies, chocolate, candy, sweets, dessert, crisps, popcorn
      soda, coke, juice, smoothie, tea, chai
      cocktails, whiskey, vodka, alcohol, pints, liquor store, bottle shop, off licence
      kfc, lotteria, jollibee, texas chicken, burger king, pizza hut, baemin
      chipotle, wendys, wendy's, taco bell, chick fil a, chick-fil-a, dominos, domino's, panera, popeyes
      panda express, in n out, arbys, five guys, greggs, nandos, nando's, pret
      just eat, ubereats, grubhub, foodpanda, swiggy, zomato
    `),
  },
  bills: {
    keywords: phrases(`
      điện nước, điện + nước, điện và nước, tiền gas, bình gas, đổi gas, tiền rác, phí quản lý
      utilities, gas bill, gas and electric, energy bill, power bill, british gas, gas cylinder
      council tax, tv licence
    `),
    things: phrases(`
      bình ga, đổi ga, truyền hình cáp, phí chung cư, phí dịch vụ chung cư, phí vận hành
      phí ngân hàng, phí thường niên, bank fee, bank fees
      utility bill, heating, lpg, lpg cylinder, trash, trash pickup, garbage, sewer
      cable bill, cable tv, dth recharge, icloud, google one, google storage
      hoa fee, hoa fees, hoa dues, strata, strata fees, service charge
    `),
  },
  fuel: {
    keywords: phrases(`
      xăng, đổ xăng, đổ dầu, đổ dầu xe, đầy bình
      fuel, gas, petrol, diesel, filled up
    `),
    things: phrases(`
      sạc xe, trạm sạc, ev charging, car charging, supercharger
      gasoline, gas station, fill up, full tank, tank of gas, filled the tank, filled the car
      petrolimex, shell, exxon, chevron, texaco, esso, caltex, petronas, bp
    `),
  },
  parking: {
    keywords: ['gửi xe', 'giữ xe', 'đậu xe', 'trông xe', 'gửi ô tô', 'parking'],
    things: ['đỗ xe', 'bãi xe', 'gửi oto', 'vé gửi xe', 'car park', 'carpark', 'valet'],
  },
  ride_hailing: {
    keywords: phrases(`
      xe ôm, taxi, cab, grab, xanh sm, uber, lyft, gojek, đi be, be bike
    `),
    things: phrases(`
      mai linh, vinasun, grabbike, grabcar, be car, becar, bebike
      minicab, ola, rapido, auto, tuk tuk, bolt, didi
    `),
  },
  transport: {
    keywords: phrases(`
      xe buýt, xe khách, vé xe, tàu, metro, rửa xe, phim cách nhiệt
      cầu đường, phí đường bộ, epass, vetc, đăng kiểm, bảo hiểm xe, phạt nguội, phạt giao thông
      bus, train, tram, toll, tolls, car wash
    `),
    things: phrases(`
      xe đò, phương trang, xe limousine, xe đưa rước, thuê xe máy, phà, vé phà
      rửa ô tô, rửa oto, mũ bảo hiểm, nón bảo hiểm, bằng lái
      trạm thu phí, phí bot, nạp etc, nộp phạt, phạt đèn đỏ, phạt tốc độ, công an phạt
      ferry, ferry tickets, train fare, subway fare, commuter pass, commute, tube, mrt, amtrak
      rickshaw, jeepney, citi bike, lime bike
      railcard, oyster card, oyster top up, metrocard, metro recharge, opal top up, myki top up
      ez link, ezlink top up, ez-link top up
      car insurance, auto insurance, road tax, car tax, car registration, rego, speeding ticket, speeding fine
      fastag, fastag recharge, ezpass, ez pass, e-zpass, congestion charge
    `),
  },
  phone_bill: {
    keywords: phrases(`
      điện thoại, cước điện thoại, cước di động, nạp thẻ, thẻ cào, nạp đt, nạp 4g, gói 4g, đăng ký 4g
      phone bill, phone top up, phone plan
    `),
    things: phrases(`
      gói cước, gói data, gói 3g, gói 5g, gia hạn 4g, data 4g, nạp 5g, nạp data, nạp card, nạp sim
      nạp viettel, nạp mobi, nạp vina, thẻ viettel, mobifone, mobi, vinaphone
      sim, sim 4g, sim card, esim, sim only, sim top up, sim card top up
      mobile bill, mobile plan, mobile data, mobile recharge, phone recharge, phone contract, phone credit
      data plan, recharge, prepaid
      verizon, t-mobile, at&t, mint mobile, cricket wireless, vodafone, giffgaff, telstra, optus
      singtel, starhub, airtel, jio recharge
    `),
  },
  electricity: {
    keywords: ['tiền điện', 'electricity', 'electric bill'],
    things: phrases(`
      evn, điện lực, electric, light bill, current bill, power company, octopus energy, duke energy
    `),
  },
  water: {
    keywords: ['tiền nước', 'water bill'],
    things: ['nước máy', 'nước sinh hoạt', 'water rates'],
  },
  internet: {
    keywords: ['internet', 'wifi', 'tiền mạng', 'tiền net', 'cước mạng', 'broadband'],
    things: phrases(`
      cáp quang, mạng fpt, mạng viettel, mạng vnpt, fpt, vnpt
      fibre, fiber, vpn, comcast, xfinity, spectrum, virgin media, nbn
    `),
  },
  rent: {
    keywords: ['tiền nhà', 'thuê nhà', 'tiền trọ', 'thuê trọ', 'tiền phòng', 'ktx', 'rent'],
    things: phrases(`
      nhà trọ, phòng trọ, thuê phòng, cọc nhà, cọc phòng, ký túc xá, mặt bằng, thuê mặt bằng
      mướn nhà, mướn phòng, mướn trọ, mướn mặt bằng
      landlord, security deposit
    `),
  },
  housing: {
    keywords: ['trả góp nhà', 'mortgage', 'home loan payment', 'home loan repayment'],
    things: phrases(`
      xây nhà, xi măng, vật liệu xây dựng, dọn nhà, chuyển nhà, cây cảnh
      renovation, landscaping, lawn care, lawn mowing, pest control, movers, moving truck, moving van, storage unit
      property tax, property taxes
      home insurance, house insurance, homeowners insurance, renters insurance, contents insurance
      lowes, lowe's, bunnings
    `),
  },
  repairs: {
    keywords: phrases(`
      sửa xe, vá xe, thay dầu, thay dầu xe, thay nhớt, thay lốp
      sửa nhà, sửa điện nước, sửa ống nước, sửa khóa, thông cống, thợ điện, thợ điện nước
      sửa máy, sửa tủ lạnh, sửa quạt, vệ sinh máy lạnh, gas máy lạnh, gas điều hòa
      sửa điện thoại, thay pin, thay màn hình, thay kính điện thoại, ép kính, dán màn hình
      repair, plumber, oil change, tire, tires, tyre, tyres, fixed the, fixed my, fix the, fix my
    `),
    things: phrases(`
      sửa, thợ sửa, bảo dưỡng, bánh xe, lốp, vỏ xe, vá săm, vá lốp, vá vỏ, bơm vá, bơm xe, nhớt
      thay vỏ, thay ắc quy, thay bình ắc quy, thay má phanh, thay sên, thay bugi, đèn xe, gương xe
      sửa điện, sửa nước, thợ nước, đường ống, sơn nhà, thợ sơn, chống thấm, vệ sinh điều hòa
      mechanic, car maintenance, car battery, brakes, brake pads, tune up, mot, puncture, bike service
      electrician, handyman, painter, locksmith, roof repair, boiler service
      ac service, aircon service, aircon servicing
    `),
  },
  clothes: {
    keywords: phrases(`
      quần áo, áo, quần jean, quần short, giày, đôi dép, mua dép, mua váy, may áo, may quần, đồ lót, đầm bầu
      cà vạt
      clothes, shirt, shirts, hoodie, jeans, pants, dress, coat, jacket, socks, shoes, trainers, sneakers
    `),
    things: phrases(`
      váy, chân váy, đầm, quần, quần tây, quần đùi, quần lót, đồ bộ, đồ ngủ, đồ bơi
      dép, đôi tất, vớ, mũ, nón, thắt lưng, găng tay, khăn quàng
      clothing, uniform, tshirt, tshirts, blouse, sweater, jumper, cardigan, raincoat, suit, saree, kurta
      trousers, shorts, skirt, tights, leggings, underwear, bra, pyjamas, pajamas, swimsuit, bikini
      hat, gloves, scarf, sandals, slippers, heels, flip flops, winter boots, work boots, football boots
      canifa, coolmate, uniqlo, zara, h&m, primark, asos, tk maxx, marshalls, old navy
      adidas, nike, lululemon, decathlon
    `),
  },
  household: {
    keywords: phrases(`
      đồ gia dụng, bàn ghế, rèm cửa, mua nệm, chăn ga, khăn tắm, mắc áo, bóng đèn
      bột giặt, nước giặt, giặt ủi, giặt là, lau sàn, lau nhà, lau kính, nước lau, khăn lau, túi rác
      dầu gội, sữa tắm, sữa rửa mặt, sữa dưỡng, kem đánh răng
      giấy vệ sinh, khăn giấy, giấy ăn, giấy a4
      bếp gas, nồi cơm, nồi chiên, nồi lẩu, lò nướng, máy lọc nước, chén đĩa, ly chén
      nước rửa chén, nước rửa bát, thuốc diệt, thuốc trừ sâu, bình xịt muỗi
      household, washing powder, laundry, toilet roll, toilet paper, towels, hangers, lightbulbs, batteries
      furniture, cabinet, chair, chairs, shelf, shelves, lamp, rug, pillow, pillows, coffee table, dinner table
      wine rack, coat rack
      fridge, cooker, stove, dryer, heater, vacuum, kettle, toaster, blender, frother, food processor, maker
      coffee machine, bread machine, coffee grinder, coffee filters, water filter, gas grill, pizza oven
      mug, mugs, wine glasses, dinner plates, cake pan, knife, knives, cutter
      lunch box, lunch bag, water bottle, water bottles, adapter
    `),
    things: phrases(`
      đồ dùng, bàn học, bàn ăn, bàn làm việc, ghế, kệ, tủ quần áo, gương, rèm, thảm, đèn, ổ cắm, ốc vít
      chăn, mền, gối, nệm, đệm, ga giường
      nồi, chảo, chén, chén bát, thớt, bếp từ, ấm siêu tốc, lò vi sóng, máy rửa chén, máy rửa bát
      tủ lạnh, máy giặt, máy lạnh, điều hòa, quạt, quạt điện, máy nước nóng, máy sấy tóc, bàn ủi, bàn là
      tivi, ti vi, máy hút bụi, hút bụi, chổi, thùng rác, túi nilon, nước xả, nước tẩy
      giặt đồ, giặt sấy, tiệm giặt
      bỉm, tã, băng vệ sinh, xà bông, xà phòng, bàn chải, dao cạo, khăn mặt, khăn ướt
      diapers, nappies, wipes, tissues, napkins, tampons, soap, shampoo, conditioner, shower gel, body wash
      toothpaste, toothbrush, deodorant, razors
      detergent, washing up liquid, bleach, cleaning supplies, cleaning stuff, cleaning products
      bin bags, trash bags, mop, broom, hoover, ironing board
      dry cleaning, laundromat, launderette, laundrette
      bed, bedding, duvet, mattress, sheets, crib, sofa, couch, desk, dining table, wardrobe, bookshelf
      curtains, shower curtain, bath mat, light bulb, light bulbs, candles, fan
      frying pan, pots and pans, cutlery, grill, microwave, air fryer, washing machine, washer, dishwasher
      tv, television, plants, garden stuff, christmas tree, christmas lights, decorations
      điện máy xanh, ikea, b&q, mr diy, daiso, miniso
    `),
  },
  shopping: {
    keywords: phrases(`
      mua sắm, mua điện thoại, đổi điện thoại, trả góp điện thoại, điện thoại mới, điện thoại cũ
      ốp điện thoại, sạc điện thoại, giá đỡ, tai nghe, mua laptop
      mỹ phẩm, nước hoa, thuốc nhuộm, túi xách, phí ship
      shopping, makeup, new phone, phone case
      shopee, lazada, tiki, tiktok shop, amazon
    `),
    things: phrases(`
      sữa chống nắng, kem chống nắng, kem dưỡng, nước tẩy trang, mặt nạ, serum, son môi, thỏi son, trang điểm
      ví da, ba lô, balo, vali, đồng hồ, kính mát, kính râm, trang sức, bông tai, dây chuyền, đồ chơi
      iphone, ipad, laptop, máy tính, bàn phím, máy ảnh, máy in, mực in, thẻ nhớ, loa
      cáp sạc, dây sạc, sạc dự phòng, ốp lưng, cường lực
      ship, đồ online, hàng online
      sắm tết, đồ tết, hoa tết, cây đào, cành đào, hoa đào, cây quất, cây mai, chậu mai, cành mai, hoa mai
      cosmetics, skincare, moisturizer, sunscreen, lipstick, mascara, nail polish, perfume
      handbag, purse, backpack, suitcase, luggage, umbrella, sunglasses
      jewelry, jewellery, earrings, necklace, watch, toy, toys, lego
      computer, macbook, tablet, monitor, keyboard, printer, printer ink, camera, drone, console
      headphones, earphones, earbuds, airpods, speaker, speakers
      charger, power bank, usb cable, screen protector
      shipping, postage, stamps
      hasaki, watsons, guardian, fpt shop, cellphones, thế giới di động, tiktok
      sephora, ulta, best buy, apple store, argos, target, dollar tree, dollar general
      temu, shein, ebay, etsy, aliexpress, flipkart, myntra, meesho, ajio, nykaa
    `),
  },
  medicine: {
    keywords: phrases(`
      thuốc, nhà thuốc, khẩu trang, panadol
      medicine, meds, prescription, pharmacy, vitamin, vitamins, cough syrup, ibuprofen, cvs
    `),
    things: phrases(`
      hạ sốt, miếng dán hạ sốt, nhiệt kế, siro ho, nhỏ mắt, nước muối sinh lý, dầu gió, dầu cá, cồn
      bông băng, băng cá nhân, men tiêu hóa, men vi sinh, canxi, thực phẩm chức năng
      que test, que thử thai, bao cao su
      medicines, medication, prescriptions, pills, painkillers, pain killers, antibiotics, paracetamol, aspirin
      antihistamines, allergy meds, inhaler, insulin, eye drops, cough drops, supplements
      first aid kit, plasters, bandages, bandaids, band aids, contraceptives, birth control, condoms
      chemist, drugstore
      long châu, fpt long châu, pharmacity, an khang, walgreens, tylenol, advil, nurofen, calpol
    `),
  },
  health: {
    keywords: phrases(`
      khám, phòng khám, bác sĩ, bệnh viện, viện phí, tiền viện, nằm viện, bảo hiểm y tế, bhyt
      siêu âm, chụp phim, xét nghiệm, thử máu, tiêm phòng, chích ngừa, vắc xin, vacxin, châm cứu
      nha khoa, nhổ răng, niềng răng, trám răng
      doctor, dentist, hospital, clinic, er visit, copay, pediatrician, physio, therapist, eye test, new glasses
      gym, yoga, pilates
    `),
    things: phrases(`
      cấp cứu, phẫu thuật, mổ, đi đẻ, nội soi, chụp x quang, tiêm, tiêm ngừa, vật lý trị liệu, giác hơi
      răng, nha sĩ, làm răng, lấy cao răng, cạo vôi răng, tẩy trắng răng, bọc răng
      đo mắt, cắt kính, kính cận, mắt kiếng, kiếng cận
      thể thao, thẻ tập, bơi, đi bơi, vé bơi, zumba, spa, massage
      medical, doctors, gp, polyclinic, urgent care, ambulance, surgery, copays, checkup, check up
      blood test, lab test, x-ray, mri, ultrasound, mammogram, flu shot, vaccine
      dental, dental cleaning, root canal, braces, orthodontist
      optician, eye exam, contact lenses, hearing aid, hearing aids
      dermatologist, podiatrist, chiropractor, osteopath, acupuncture
      therapy, therapy session, counselling, psychologist, psychiatrist
      personal trainer, crossfit, swimming
    `),
  },
  education: {
    keywords: phrases(`
      học phí, tiền học, tiền trường, đóng học, học thêm, học tiếng, khóa học, gia sư, lệ phí thi, quỹ lớp, nhà trẻ
      mua sách, mua vở, giáo trình, thước kẻ, đồng phục
      school, tuition, course, lessons, textbook, textbooks, summer camp
    `),
    things: phrases(`
      học, lớp học, tiếng anh, học bơi, học vẽ, học đàn, học võ, học hè, học lái xe, học bằng lái, thi bằng lái
      ielts, toeic, thi ielts, thi toeic
      mẫu giáo, mầm non, trường mầm non, bán trú, quỹ phụ huynh
      sách, sách vở, sách giáo khoa, vở, tập vở, bút, bút chì, hộp bút, cặp sách, văn phòng phẩm
      in bài, in tài liệu, photo tài liệu
      lesson, tutor, english class, language class, online class, workshop, driving test
      college, university, college fees, university fees, uni fees, exam fee, exam fees, coaching fees
      daycare, day care, childcare, preschool, kindergarten, nursery fees, after school club, field trip, pta
      book, books, kindle book, notebook, notebooks, pens, pencils, stationery
      kumon, udemy, coursera, duolingo
    `),
  },
  entertainment: {
    keywords: phrases(`
      phim, truyện tranh, karaoke, phòng karaoke, sở thú, đá bóng, sân bóng, cá độ, cá cược, thẻ game
      cinema, movie, movies, concert, museum, zoo, water park, bowling, golf, golf course, game
      netflix, spotify, youtube, disney plus
    `),
    things: phrases(`
      đi chơi, xem phim, đi xem phim, xem kịch, xem xiếc, xem ca nhạc, vé xem, vé ca nhạc, liveshow
      công viên, khu vui chơi, nhà bóng, thủy cung, quán net, câu cá
      đá banh, quần vợt, cầu lông, sân cầu lông, pickleball, sân pickleball, bida, bi da
      vé số, lô đề, đánh bài
      theatre, theater, comedy show, musical, opera, ballet, puppet show, festival, nightclub
      theme park, amusement park, aquarium, arcade, escape room, soft play, trampoline park
      mini golf, laser tag, paintball, ski pass
      tickets, football tickets, badminton, badminton court, tennis, tennis court
      games, board game, puzzle, magazine, magazines, comics
      casino, lottery, lotto, lottery ticket, lottery tickets, scratch cards, toto
      cgv, vieon, fpt play, tiniworld, vinwonders, playstation, xbox, nintendo, steam, roblox, robux
      hulu, hbo, hbo max, disney+, apple tv, apple music, prime video, audible, paramount, peacock, hotstar
      twitch, patreon, crunchyroll
    `),
  },
  travel: {
    keywords: phrases(`
      du lịch, vé máy bay, khách sạn, phòng khách sạn, phòng ks, nhà nghỉ, vũng tàu
      travel, flight, flights, hotel, airbnb, homestay, resort, cruise, rent a car, car rent, rental car
    `),
    things: phrases(`
      đi biển, đi đà lạt, đi phú quốc, đi nha trang, đi sapa, tham quan, vé tham quan, vé cáp treo
      vé bay, hành lý, vietjet, vietnam airlines, bamboo airways, traveloka
      holiday, vacation, tour, road trip, day trip, weekend trip, beach trip, holiday deposit, travel insurance
      hostel, motel, guesthouse, campsite, camping
      airfare, air ticket, air tickets, airline tickets, plane ticket, plane tickets
      luggage fee, baggage fee, checked bag, passport, passport renewal
      ryanair, easyjet, jetblue, booking, booking.com, agoda, expedia, hostelworld, makemytrip, irctc
    `),
  },
  pets: {
    keywords: phrases(`
      chó mèo, thú cưng, thú y, khám thú y, cát mèo, cá cảnh
      đồ ăn cho chó, đồ ăn cho mèo, đồ ăn cho cún
      pet, pet food, dog food, cat food, fish food, cat litter, vet, dog groomer
    `),
    things: phrases(`
      mua chó, cún, thức ăn chó, thức ăn mèo, thức ăn cá, thức ăn cho chó, hạt chó, hạt mèo, hạt cho chó
      pate mèo, cám chim, tắm chó, tỉa lông chó, spa chó, spa cho chó, spa cho mèo, triệt sản
      dog, puppy, kitten, hamster, fish tank, dog treats, cat treats, flea treatment, royal canin
      dog toy, dog toys, cat toys, dog bed, dog shampoo
      dog walker, dog sitter, dog grooming, dog boarding, puppy training, kennel, kennels, cattery
      petsmart, petco, chewy, pets at home
    `),
  },
  friends: {
    keywords: phrases(`
      tiệc, ăn tiệc, liên hoan, tất niên, họp lớp, sinh nhật, tân gia
      đám cưới, mừng cưới, ăn cưới, đám hỏi, ăn hỏi, ăn đám
      party, wedding
    `),
    things: phrases(`
      mời bạn, đãi bạn, đi đám, đi cưới, phong bì cưới
      night out, housewarming, baby shower, hen do, stag do, bachelorette
    `),
  },
  gifts_family: {
    keywords: phrases(`
      lì xì, mừng tuổi, mừng thọ, biếu, mua quà, quà tặng, quà sinh nhật, quà giáng sinh, quà noel, quà tết, quà cưới
      tiền phong bì
      tặng quà, tặng vợ, tặng chồng, tặng mẹ, tặng bạn, tặng người yêu
      đám giỗ, ăn giỗ, giỗ ông, giỗ bà, đám ma, đám tang, phúng điếu, đầy tháng, thôi nôi
      cúng chùa, cúng rằm, cúng dường, công đức, vàng mã, từ thiện, ủng hộ
      gift, gifts, present, presents, birthday card, charity, donation, donated
      pocket money, money home, sent home, wired home
    `),
    things: phrases(`
      quà, quà quê, bó hoa, hoa 8/3, hoa 20/10, tiêu vặt, con cưng
      gửi về quê, gửi về nhà, gửi tiền về quê, gửi tiền về nhà
      viếng, phúng viếng, thăm ốm, thăm bệnh, thăm người ốm
      cúng, đồ cúng, mâm cúng, nhang, thắp hương, đi chùa, công quả, quyên góp
      allowance, kids allowance, parents allowance, child support, babysitter, babysitting
      flowers, bouquet, funeral, valentines, valentines gift, wrapping paper, christmas cards
      secret santa, stocking fillers, stocking stuffers
      red packet, red packets, red envelope, red envelopes, hongbao
      ang pao, ang bao, ang pow, angpao, angbao
      church, offering, tithe, tithes, temple, mosque, zakat, pooja, pooja items, puja, donations, gofundme
    `),
  },
  debt_repay: {
    keywords: phrases(`
      trả góp, trả nợ, trả bớt nợ
      paid debt, debt payment, loan payment, loan repayment
      car loan, car payment, truck payment, student loan
    `),
    things: ['emi'],
  },
  other_expense: {
    keywords: ['thuốc lá', 'giấy tờ', 'cigarettes'],
    things: phrases(`
      khác, linh tinh, other, misc, miscellaneous, tobacco, vape, vapes
    `),
  },
  lend: { keywords: ['cho mượn', 'cho bạn mượn', 'cho bạn vay', 'lent'] },
  salary: { keywords: [...wages, 'payroll', 'got paid'] },
  interest: {
    keywords: [
      ...phrases('tiền lãi, tiền lời, lãi ngân hàng, lãi cho vay, interest'),
      ...profits,
      ...QUICK_INTEREST_WORDS,
    ],
  },
  refund: {
    keywords: [
      ...refunds,
      ...givenBack,
      ...phrases(`
        nhận lại tiền, nhận lại cọc, trả lại hàng, trả lại đồ, trả lại áo, trả lại quần, trả lại giày
      `),
    ],
  },
  other_income: {
    keywords: [...gifts, ...extraIncome, ...benefits, 'trúng thưởng', 'bán được', 'cũ bán'],
    things: phrases(`
      cho thuê, trợ cấp, thất nghiệp, thai sản, chế độ thai sản, kiều hối
      rental income, child benefit, universal credit, unemployment, lottery win, won lottery, won the lottery
    `),
  },
  invest: {
    keywords: phrases(`
      đầu tư, tiết kiệm, cổ phiếu, chứng khoán, chứng chỉ quỹ, mua vàng, chỉ vàng, cây vàng, đóng hụi
      invest, invested, savings, stocks, bought gold, bitcoin
    `),
    things: phrases(`
      chỉ nhẫn, nhẫn trơn, phân vàng, lượng vàng, sjc
      hụi, góp hụi, nộp hụi, chơi hụi, giao hụi, chồng hụi
      crypto, usdt, btc, coin, etf, etfs, index fund, mutual fund, isa, roth ira
    `),
  },
  withdraw: { keywords: [...POT_WORDS, 'tiền hụi'] },
  borrow: { keywords: ['vay', 'mượn', 'cho vay', 'cho mượn', 'borrowed', 'lent me', 'loan'] },
  collect_debt: {
    keywords: phrases(`
      tiền cho mượn, tiền cho vay, trả tiền mượn, trả tiền vay, lại tiền mượn, lại tiền vay
      paid me back, got paid back, friend paid back
    `),
  },
};

const tableOf = (which: keyof Words): Readonly<Record<string, readonly string[]>> =>
  Object.fromEntries(
    Object.entries(words).flatMap(([key, { [which]: list }]) => (list ? [[key, list]] : [])),
  );

export const QUICK_KEYWORDS = tableOf('keywords');
export const QUICK_THINGS = tableOf('things');

/** What is bought at a market, heard only where nothing else tells the category: "cơm cá" is a meal. */
export const QUICK_FOODSTUFF_WORDS = phrases(`
  rau, thịt, sườn, cá, hải sản, đậu hũ, đậu phụ, trứng gà, trứng vịt, sữa tươi, sữa cho, sữa chua
  xoài, bưởi, chuối, khoai, hành, cà chua
  eggs, vegetables, veg, fruit, meat, cheese
`);

/** What belongs into categories that many people make themselves: after the names that they give them. */
export const QUICK_OWN_WORDS: readonly (readonly [names: readonly string[], words: readonly string[]])[] = [
  [
    phrases('con cái, các con, con, em bé, trẻ em, bỉm sữa, mẹ và bé'),
    phrases('cho con, cho bé, bỉm, tã, sữa bột, con trai, con gái'),
  ],
  [
    phrases('kids, children, child, baby, family and kids'),
    phrases('kids, baby, diapers, nappies, baby formula, toys, babysitter, nanny, daycare, childcare'),
  ],
  [
    phrases('làm đẹp, chăm sóc cá nhân, tóc, cắt tóc'),
    phrases('cắt tóc, hớt tóc, làm tóc, uốn tóc, nhuộm tóc, gội đầu, làm nail, làm móng, nối mi'),
  ],
  [
    phrases('beauty, personal care, grooming, hair, haircut'),
    phrases('haircut, haircuts, barber, hairdresser, salon, nails, manicure, waxing'),
  ],
  [
    phrases('hiếu hỉ, hiếu hỷ, đám tiệc, cưới hỏi, ma chay cưới hỏi, đám xá'),
    phrases(`
      đám cưới, mừng cưới, ăn cưới, đám hỏi, tân gia, đầy tháng, thôi nôi
      đám ma, đám tang, phúng điếu, đám giỗ
    `),
  ],
  [
    phrases('nhập hàng, tiền hàng, hàng hoá, mua hàng, lấy hàng'),
    phrases(`
      nhập hàng, lấy hàng, tiền hàng, nhập bia, nhập rượu, nhập nước, nhập mì, nhập sữa, nhập bánh, nhập kẹo, nhập gạo
      nhập trứng, nhập rau, nhập trái cây, nhập thịt, nhập cá, nhập thuốc lá, nhập quần áo, nhập đồ
    `),
  ],
  [phrases('thể thao'), phrases('cầu lông, sân cầu lông, đá bóng, sân bóng, pickleball, gym, bơi, yoga')],
  [phrases('sport, fitness'), phrases('gym, swimming, football, golf, tennis, badminton, yoga, pilates')],
  [
    phrases('subscription'),
    phrases('netflix, spotify, disney plus, youtube premium, icloud, apple music, hulu'),
  ],
];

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

/** They pay off the loan of that kind which a household keeps; where it keeps none they are an expense like any other. */
export const QUICK_LOAN_WORDS: Readonly<Partial<Record<LiabilityCategory, readonly string[]>>> = {
  Mortgage: phrases(`
    vay nhà, vay mua nhà, nợ mua nhà, trả nợ nhà, trả góp nhà, tiền góp nhà, trả lãi nhà
    vay căn hộ, vay mua căn hộ, nợ căn hộ, góp căn hộ
    vay chung cư, vay mua chung cư, nợ chung cư, góp chung cư
    mortgage, home loan, house loan, house payment
    房贷, 房貸, 按揭, 供楼, 供樓, 住宅ローン, 주택담보대출, 주담대
  `),
  CarLoan: phrases(`
    vay xe, vay mua xe, nợ mua xe, trả nợ xe, trả góp xe, tiền góp xe, trả lãi xe
    vay ô tô, vay mua ô tô, trả nợ ô tô, trả góp ô tô, trả góp oto, tiền góp ô tô
    car loan, auto loan, car finance, car payment, truck payment
    车贷, 車貸, 供车, 供車, 自動車ローン, カーローン, 자동차 할부, 자동차 대출
  `),
  Education: ['student loan', 'student loans'],
  PersonalLoan: ['vay cá nhân', 'vay tiêu dùng', 'personal loan'],
  BusinessLoan: ['vay kinh doanh', 'business loan'],
  Installment: ['trả góp điện thoại', 'trả góp iphone', 'phone installment', 'phone instalment'],
};

/** Any of these loans; the South says "lời" for "lãi". */
export const QUICK_BANK_LOAN_WORDS = phrases(`
  vay ngân hàng, nợ ngân hàng, nợ bank, góp ngân hàng
  lãi vay, lời vay, trả gốc lãi, trả gốc và lãi, đóng gốc lãi
`);
