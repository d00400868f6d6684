/*
 * Translates the words and numbers found in sheet cells into the enums, flags and lists that the
 * records hold. Most converters are a lookup through FromWord, with a table written out here, or
 * through EnumFromName, which goes by the names of the enum's own members. They differ in two ways
 * that matter when a sheet is edited: some raise the text to upper case first while others compare
 * it exactly, and a word that isn't known may give a neutral value, a chosen fallback or a line in
 * the log. The readers of the sheets pass many of them to a row as converters, so they take just
 * the cell's text.
 */
#include "avatar/animation/animation_types.h"
#include "avatar/model/look_types.h"
#include "avatar/model/player_info.h"
#include "data/catalogue/item_types.h"
#include "data/xml/sheet.h"
#include "data/xml/xml_io.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "play/chart_records.h"
#include "play/stage_records.h"

// What the words of the sheets stand for.

FIGURE XmlIO::StringToFigure(std::string_view text) {
    // A figure may be given by its short code, its number or its long form, in any case: "f1", "2"
    // and "form_00_female" are the same. Odd numbers are male and even ones female. The figures
    // ending in T have no number.
    return FromWord<FIGURE>(Culture::ToUpper(text), {{"M1", FIGURE::M1},
                                                     {"1", FIGURE::M1},
                                                     {"FORM_00_MALE", FIGURE::M1},
                                                     {"F1", FIGURE::F1},
                                                     {"2", FIGURE::F1},
                                                     {"FORM_00_FEMALE", FIGURE::F1},
                                                     {"M2", FIGURE::M2},
                                                     {"3", FIGURE::M2},
                                                     {"FORM_01_MALE", FIGURE::M2},
                                                     {"F2", FIGURE::F2},
                                                     {"4", FIGURE::F2},
                                                     {"FORM_01_FEMALE", FIGURE::F2},
                                                     {"M3", FIGURE::M3},
                                                     {"5", FIGURE::M3},
                                                     {"FORM_02_MALE", FIGURE::M3},
                                                     {"F3", FIGURE::F3},
                                                     {"6", FIGURE::F3},
                                                     {"FORM_02_FEMALE", FIGURE::F3},
                                                     {"M4", FIGURE::M4},
                                                     {"7", FIGURE::M4},
                                                     {"FORM_03_MALE", FIGURE::M4},
                                                     {"F4", FIGURE::F4},
                                                     {"8", FIGURE::F4},
                                                     {"FORM_03_FEMALE", FIGURE::F4},
                                                     {"M1T", FIGURE::M1T},
                                                     {"FORM_00_MALE_T", FIGURE::M1T},
                                                     {"F2T", FIGURE::F2T},
                                                     {"FORM_01_FEMALE_T", FIGURE::F2T},
                                                     {"M3T", FIGURE::M3T},
                                                     {"FORM_02_MALE_T", FIGURE::M3T},
                                                     {"F3T", FIGURE::F3T},
                                                     {"FORM_02_FEMALE_T", FIGURE::F3T},
                                                     {"M4T", FIGURE::M4T},
                                                     {"FORM_03_MALE_T", FIGURE::M4T},
                                                     {"F4T", FIGURE::F4T},
                                                     {"FORM_03_FEMALE_T", FIGURE::F4T},
                                                     {"COMMON", FIGURE::COMMON}});
}

// Whatever isn't listed counts as false, including an empty cell and a misspelt word, and nothing
// is logged.
bool XmlIO::StringToBoolean(std::string_view text) {
    return FromWord<bool>(Culture::ToUpper(text), {{"YES", true}, {"TRUE", true}, {"1", true}});
}

TABLE_TYPE XmlIO::StringToTableType(std::string_view text) {
    std::string word = Culture::ToUpper(text);
    // These three may be written as words or as numbers; the loop below also finds their numbers.
    if (word == "PARTS") return TABLE_TYPE::PARTS;
    if (word == "ACCESSORY") return TABLE_TYPE::ACCESSORY;
    if (word == "SET") return TABLE_TYPE::SET;
    // The other kinds go by their numbers, and some have none in the sheets.
    for (TABLE_TYPE type :
         {TABLE_TYPE::PARTS, TABLE_TYPE::ACCESSORY, TABLE_TYPE::GENERAL, TABLE_TYPE::SET, TABLE_TYPE::MATERIAL,
          TABLE_TYPE::BLUEPRINT, TABLE_TYPE::QUEST_BOOK, TABLE_TYPE::EXP, TABLE_TYPE::COUPLE_POINT,
          TABLE_TYPE::BONUS_CASH, TABLE_TYPE::CASH, TABLE_TYPE::FAM_BEAT, TABLE_TYPE::FAM_CASH, TABLE_TYPE::LUCKY_COIN,
          TABLE_TYPE::GOLD, TABLE_TYPE::DISCOUNT_COUPON, TABLE_TYPE::DISCOUNT_COUPON_ALL})
        if (word == std::to_string(int(type))) return type;
    // Reached by unknown words and also by types that the loop doesn't list, so a new type has to
    // be added there before a sheet can name it. Numbers are compared as text, so one with a
    // leading zero ends here too.
    return TABLE_TYPE::NONE;
}

// "2" means no and "1" means yes, whatever the player has chosen. With anything else, such as an
// empty cell, it depends on whether the player downloads all resources.
bool XmlIO::IsPreload(std::string_view text) {
    if (text == "2") return false;
    // There may be no player yet, hence the test before the flag is read; the answer is then no.
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    return text == "1" || (player && player->ResourcesFullDownload);
}

// The words are compared in exactly this case, so "male" isn't recognised. The numbers start at 2.
GENDER XmlIO::StringToGender(std::string_view text) {
    return FromWord<GENDER>(
        text, {{"Male", GENDER::MALE}, {"2", GENDER::MALE}, {"Female", GENDER::FEMALE}, {"3", GENDER::FEMALE}});
}

// Whatever isn't the number of MALE counts as FEMALE, 0 and negative numbers included.
GENDER XmlIO::IntToGender(int number) {
    return number == int(GENDER::MALE) ? GENDER::MALE : GENDER::FEMALE;
}

ITEM_CONDITION XmlIO::StringToCondition(std::string_view text) {
    using enum ITEM_CONDITION;
    // Takes the number or the word, the latter in any case, so "hot" and "2" are the same.
    ITEM_CONDITION condition = FromWord<ITEM_CONDITION>(Culture::ToUpper(text), {{"0", BASIC},
                                                                                 {"BASIC", BASIC},
                                                                                 {"1", DEFAULT},
                                                                                 {"DEFAULT", DEFAULT},
                                                                                 {"2", HOT},
                                                                                 {"HOT", HOT},
                                                                                 {"3", NEW},
                                                                                 {"NEW", NEW},
                                                                                 {"4", SOLDOUT},
                                                                                 {"SOLDOUT", SOLDOUT}});
    // NONE isn't in the table above, so here it means that the word wasn't found.
    if (condition != NONE) return condition;
    Log::Error("아이템테이블 Condition값 오류!!   ->   {}로 잘못입력!   ->   강제로 SoldOut처리 됩니다.", text);
    // An unreadable condition leaves the item sold out rather than without a condition; the log
    // tells which text caused it.
    return SOLDOUT;
}

// "A|B|C" is matched as one word and not split, so another combination such as "A|B" isn't
// recognised. Letters and numbers are interchangeable: "A" is "1" and "D" is "4".
BUY_DATE XmlIO::StringToBuyDate(std::string_view text) {
    using enum BUY_DATE;
    return FromWord<BUY_DATE>(
        text,
        {{"ALL", All}, {"A|B|C", ABC}, {"A", A}, {"1", A}, {"B", B}, {"2", B}, {"C", C}, {"3", C}, {"D", D}, {"4", D}});
}

// CASH is the fallback, so an empty cell or a misspelt word also ends up as CASH, without a line
// in the log. Case matters: "gold" is not "Gold".
PRICE_TYPE XmlIO::StringToPriceType(std::string_view text) {
    using enum PRICE_TYPE;
    return FromWord<PRICE_TYPE>(text,
                                {{"2", GAMEMONEY},
                                 {"GMoney", GAMEMONEY},
                                 {"4", GOLD},
                                 {"Gold", GOLD},
                                 {"5", FAMBEAT},
                                 {"FamBeat", FAMBEAT},
                                 {"6", FAMCASH},
                                 {"FamCash", FAMCASH},
                                 {"11", NPC},
                                 {"NPC", NPC},
                                 {"12", ThankCoin},
                                 {"Thankyou", ThankCoin}},
                                CASH);
}

// Takes numbers only; the names of the ratings aren't accepted.
RATING_TYPE XmlIO::StringToRatingType(std::string_view text) {
    using enum RATING_TYPE;
    return FromWord<RATING_TYPE>(text, {{"1", NORMAL}, {"2", MAGIC}, {"3", SECRET}, {"4", EVENT}, {"5", JEWEL}});
}

// The cell holds a code and not a count of days: "2" stands for seven days and "3" for thirty.
DAY XmlIO::StringToDay(std::string_view text) {
    using enum DAY;
    return FromWord<DAY>(text, {{"1", Day1}, {"2", Day7}, {"3", Day30}, {"4", UNLIMITED}});
}

// Has the same codes as StringToDay, but whatever isn't "1", "2" or "3" is UNLIMITED here, an
// empty cell included.
DAY XmlIO::StringToPeriod(std::string_view text) {
    using enum DAY;
    return FromWord<DAY>(text, {{"1", Day1}, {"2", Day7}, {"3", Day30}}, UNLIMITED);
}

// The sheet's word and the enum's name differ for "Item", which is Flower.
COUPLE_TYPE XmlIO::GetCoupleType(std::string_view text) {
    using enum COUPLE_TYPE;
    return FromWord<COUPLE_TYPE>(text, {{"Item", Flower}, {"Pose", Pose}, {"Skin", Skin}, {"Background", Background}});
}

// One state can be named in a sheet so far; other texts, empty ones too, give NONE.
eEvent_State XmlIO::StringToEventState(std::string_view text) {
    return text == "RoomPunching" ? eEvent_State::ROOM_PUNCHING : eEvent_State::NONE;
}

// Tells whether the text was there to be replaced. The result is written to out in either case, so
// without a match it becomes a copy of in.
bool XmlIO::ReplaceString(std::string& out, std::string_view in, std::string_view from, std::string_view to) {
    if (from.empty()) throw std::invalid_argument("ReplaceString: nothing to replace");
    bool isThere = in.find(from) != std::string_view::npos;  // asked first: both may be the same text
    out = Text::Replace(in, from, to);
    return isThere;
}

// ---- What is worn

PARTS_TYPE XmlIO::StringToPartsType(std::string_view text) {
    using enum PARTS_TYPE;
    // Mind that "HEAD" is the hair and not the face. Case doesn't matter, and NONE is given
    // explicitly as the value for unknown words.
    return FromWord<PARTS_TYPE>(
        Culture::ToUpper(text),
        {{"FACE", PART_FACE}, {"HEAD", PART_HAIR}, {"TUNIC", PART_TUNIC}, {"PANTS", PART_PANTS}, {"SHOES", PART_SHOES}},
        NONE);
}

PARTS_CATEGORY XmlIO::StringToCategory_Parts(std::string_view text) {
    // Goes by the enum's member names, so renaming a member changes which words the sheets may
    // use.
    PARTS_CATEGORY category = EnumFromName<PARTS_CATEGORY>(Culture::ToUpper(text)).value_or(PARTS_CATEGORY::NONE);
    // ALL is a member of the enum too, but an item can't be put into it from a sheet.
    return category == PARTS_CATEGORY::ALL ? PARTS_CATEGORY::NONE : category;
}

ACCESSORY_TYPE XmlIO::StringToAccType(std::string_view text) {
    using enum ACCESSORY_TYPE;
    // Compared in exactly this case. "DualRiding" and "MultiRiding" both lead to DUALRIDING, so
    // the type doesn't tell afterwards which word the sheet had.
    return FromWord<ACCESSORY_TYPE>(text, {{"Arm_Arm", ARM_ARM},
                                           {"Arm_Elbow", ARM_ELBOW},
                                           {"Arm_Hand", ARM_HAND},
                                           {"Arm_Left", ARM_LEFT},
                                           {"Arm_Left_Finger", ARM_LEFT_FINGER},
                                           {"Arm_Right", ARM_RIGHT},
                                           {"Arm_Wrist_Left", ARM_WRIST_LEFT},
                                           {"Back_Back", BACK_BACK},
                                           {"Back_Wing", BACK_WING},
                                           {"Chest_Chest", CHEST_CHEST},
                                           {"Chest_Belly", CHEST_BELLY},
                                           {"Chest_Neck", CHEST_NECK},
                                           {"Balloon", BALLOON},
                                           {"Couple_Nickname", COUPLE_NICKNAME},
                                           {"Destiny", DESTINY},
                                           {"FootHold", FOOTHOLD},
                                           {"Face_Ear", FACE_EAR},
                                           {"Face_Eye", FACE_EYE},
                                           {"Face_Mouth", FACE_MOUTH},
                                           {"Face_Nose", FACE_NOSE},
                                           {"Face_Air", FACE_AIR},
                                           {"Head_Head", HEAD_HEAD},
                                           {"Head_Fall", HEAD_FALL},
                                           {"Head_Top", HEAD_TOP},
                                           {"Leg_Ankle_Right", LEG_ANKLE_RIGHT},
                                           {"Leg_Ankle_Left", LEG_ANKLE_LEFT},
                                           {"Leg_Knee", LEG_KNEE},
                                           {"Leg_Leg", LEG_LEG},
                                           {"Leg_Thigh_Left", LEG_THIGH_LEFT},
                                           {"Pet", PET},
                                           {"Rare_1", RARE_1},
                                           {"Rare_2", RARE_2},
                                           {"Riding", RIDING},
                                           {"DualRiding", DUALRIDING},
                                           {"MultiRiding", DUALRIDING},
                                           {"Skin", SKIN},
                                           {"Waist_Waist", WAIST_WAIST},
                                           {"Effect", EFFECT},
                                           {"Follow_Top", FOLLOW_TOP},
                                           {"Follow_Right", FOLLOW_RIGHT},
                                           {"Follow_Left", FOLLOW_LEFT},
                                           {"Brooch", BROOCH},
                                           {"Event", EVENT},
                                           {"Table", Table},
                                           {"TeamTable", TeamTable},
                                           {"Special", SPECIAL}});
}

ACCESSORY_CATEGORY XmlIO::StringToCategory_Acc(std::string_view text) {
    using enum ACCESSORY_CATEGORY;
    // An unknown word gives NONE straight away. The members ruled out below exist in the enum, so
    // they would be found here by name.
    ACCESSORY_CATEGORY category = EnumFromName<ACCESSORY_CATEGORY>(Culture::ToUpper(text)).value_or(NONE);
    // Tables are shown elsewhere than in the lists of a category.
    for (ACCESSORY_CATEGORY unnamed : {ALL, F_ACC_TABLE, F_ACC_TEAMTABLE, M_ACC_TABLE, M_ACC_TEAMTABLE})
        if (category == unnamed) return NONE;
    return category;
}

// Names the combination of parts that a set covers, from five separate flags. The order of the
// arguments is the order of the digits in the table below.
SET_TYPE XmlIO::StringToSetType(std::string_view head, std::string_view face, std::string_view tunic,
                                std::string_view pants, std::string_view shoes) {
    using enum SET_TYPE;
    // One character for each flag: head yes, face no and the other three yes gives "10111", which
    // is NONE_FACE.
    std::string covered;
    // A flag that is neither true nor false becomes "?", which no entry contains, so one bad flag
    // makes the whole set unrecognised rather than passing for a no.
    for (std::string_view flag : {head, face, tunic, pants, shoes})
        covered += IsTrue(flag) ? '1' : IsFalse(flag) ? '0' : '?';
    // Combinations that aren't listed, such as "11000", are treated like an unknown word.
    return FromWord<SET_TYPE>(covered, {{"11111", ALL},
                                        {"10111", NONE_FACE},
                                        {"10100", HAIR_TOP},
                                        {"10110", HAIR_TOP_BOTTOM},
                                        {"00110", TOP_BOTTOM},
                                        {"00111", TOP_BOTTOM_SHOES},
                                        {"00011", BOTTOM_SHOES}});
}

SET_CATEGORY XmlIO::StringToCategory_Set(std::string_view text) {
    // Unlike the categories of parts and accessories, no member of the enum is turned into NONE
    // here.
    return EnumFromName<SET_CATEGORY>(Culture::ToUpper(text)).value_or(SET_CATEGORY::NONE);
}

// A style reads "F_SHOES_HEEL": for whom, for which part, which one.
bool XmlIO::StringToStyleGender(std::string_view text) {
    // An item without a style is normal and gets no warning; it counts as not male.
    if (text.empty()) return false;
    // "F_SHOES_HEEL" gives "f". Without an underscore, find returns npos and substr takes the
    // whole text.
    std::string gender = Culture::ToLower(text.substr(0, text.find('_')));
    // Only a warning: the item is kept, and the return below makes it not male.
    if (gender != "m" && gender != "f") Log::Warning("Style Error");
    return gender == "m";
}

// Boots, pets and rare things have a list of their own in the shop, and no style in its filter.
static bool IsSubCategory(std::string_view text) {
    // The enums are searched by exact name, hence the upper case. One match in any of the three is
    // enough.
    std::string name = Culture::ToUpper(text);
    return EnumFromName<PARTS_CATEGORY>(name) || EnumFromName<ACCESSORY_CATEGORY>(name) ||
           EnumFromName<SET_CATEGORY>(name);
}

ItemFillterType XmlIO::StringToStyle(std::string_view text) {
    // A style has exactly two underscores. Texts with fewer or more are taken for something else
    // and give NONE without a warning.
    if (std::ranges::count(text, '_') != 2) return ItemFillterType::NONE;
    // Drops the part that says for whom: "F_SHOES_HEEL" is looked up as "SHOES_HEEL", so one
    // filter entry serves both genders.
    std::string_view style = text.substr(text.find('_') + 1);
    for (const EnumEntry& entry : EnumInfoOf(ItemFillterType{}).entries)
        if (Culture::EqualsIgnoreCase(style, entry.name)) return ItemFillterType(entry.value);
    // The same cell may hold a category instead of a style. That is expected, so the log is kept
    // for texts that are neither.
    if (!IsSubCategory(text)) Log::Warning("The shop's filter has no style {}", style);
    return ItemFillterType::NONE;
}

// Several colours are parted by commas: "Red,Blue" gives both, in that order. The names are those
// of the enum's members, in any case.
std::vector<ColorFillter> XmlIO::StringToColorFillter(std::string_view text) {
    std::vector<ColorFillter> colors;
    for (const std::string& word : Text::Split(text, ',')) {
        auto entries = EnumInfoOf(ColorFillter{}).entries;
        auto found = std::ranges::find_if(
            entries, [&](const EnumEntry& entry) { return Culture::EqualsIgnoreCase(word, entry.name); });
        if (found == entries.end()) {
            // An empty cell also ends up here, as a single empty word; it means no colour and
            // isn't worth a warning.
            if (!text.empty()) Log::Warning("{}", word);
            // One unknown word discards the colours found before it, so the result is either
            // complete or just NONE. CompareItemNameToColorFillter then accepts any name for that
            // item.
            return {ColorFillter::NONE};
        }
        colors.push_back(ColorFillter(found->value));
    }
    return colors;
}

bool XmlIO::CompareItemNameToColorFillter(std::string_view name, const std::vector<ColorFillter>& filter) {
    using enum ColorFillter;
    // The colour words as they appear in item names, which are Korean, while the filter's cell
    // uses the enum's names.
    ColorFillter color = FromWord<ColorFillter>(name, {{"레드", Red},
                                                       {"오렌지", Orange},
                                                       {"옐로우", Yellow},
                                                       {"블루", Blue},
                                                       {"그린", Green},
                                                       {"핑크", Pink},
                                                       {"퍼플", Purple},
                                                       {"베이지", Beige},
                                                       {"브라운", Brown},
                                                       {"네이비", Navy},
                                                       {"블랙", Black},
                                                       {"그레이", Gray},
                                                       {"화이트", White},
                                                       {"민트", Mint},
                                                       {"아이보리", Ivory},
                                                       {"레어", Rare}});
    // NONE or ALL anywhere in the filter accepts every name. Etc on its own never matches, so an
    // item filed under Etc alone is reported. Otherwise one matching colour is enough: a name in
    // Red passes a filter of Blue and Red. An empty filter accepts nothing.
    return std::ranges::any_of(
        filter, [&](ColorFillter entry) { return entry == NONE || entry == ALL || (entry != Etc && entry == color); });
}

// An empty cell gives an empty list rather than a list with one empty name; "a|b" gives two names.
std::vector<std::string> XmlIO::StringToShaderdTextureNames(std::string_view text) {
    return text.empty() ? std::vector<std::string>() : Text::Split(text, '|');
}

float XmlIO::GetDefaultNametagHeight(FIGURE figure) {
    // Indexed by the number of the FIGURE, so the order of that enum and this array have to change
    // together. A 0 stands where a figure has no height of its own.
    static constexpr std::array<float, 9> heights{0, 0.514f, 0, 0, 0.496f, 0.464f, 0.464f, 0.447f, 0.52f};
    // The cast turns a negative number into a huge one, so this one comparison guards both ends;
    // outside the array the height is 0.
    return size_t(figure) < heights.size() ? heights[size_t(figure)] : 0;
}

float XmlIO::GetDefaultNametagHeight(FIGURE figure, ACCESSORY_TYPE type) {
    // Above what is worn on the head.
    static constexpr std::array<float, 9> heights{0, 0.63f, 0, 0, 0.596f, 0.629f, 0.629f, 0.606f, 0.66f};
    // Other accessories don't raise the nametag and get the height of the bare figure. For the
    // figure numbered 1 that is 0.514, against 0.63 with something on the head.
    if (type != ACCESSORY_TYPE::HEAD_HEAD && type != ACCESSORY_TYPE::HEAD_TOP) return GetDefaultNametagHeight(figure);
    // Needs the same guard as the overload above, since this array is indexed in the same way.
    return size_t(figure) < heights.size() ? heights[size_t(figure)] : 0;
}

// ---- Motions, charts and places

DualRideAniType XmlIO::StringToDualRideAniType(std::string_view text) {
    using enum DualRideAniType;
    // Compared in exactly this case, with "kid" in small letters: "Master_Kid" wouldn't be found.
    return FromWord<DualRideAniType>(text, {{"Solo", SOLO},
                                            {"Master", MASTER},
                                            {"Slave", SLAVE},
                                            {"Master_kid", MASTER_KID},
                                            {"Slave_kid", SLAVE_KID},
                                            {"SpecialEmotion", SPECIALEMOTION},
                                            {"Slot1", SLOT1},
                                            {"Slot2", SLOT2},
                                            {"Slot3", SLOT3},
                                            {"Slot4", SLOT4},
                                            {"Slot5", SLOT5},
                                            {"Slot6", SLOT6}});
}

ANITYPE XmlIO::StringToAniType(std::string_view text) {
    using enum ANITYPE;
    // Covers the motions that a sheet names directly. "Emotion" isn't among them;
    // StringToEmotionType adds it.
    return FromWord<ANITYPE>(
        text,
        {{"Idle", IDLE}, {"Walk", WALK}, {"Shop_Idle", SHOP_IDLE}, {"Shop_Buy", SHOP_BUY}, {"Ride_Idle", RIDE_IDLE}});
}

// Takes the words of StringToAniType with two changes: "Emotion" is added, and "Ride_Idle" is
// refused with NONE. A motion added to that function is therefore accepted here too, unless it is
// ruled out in the same way.
ANITYPE XmlIO::StringToEmotionType(std::string_view text) {
    if (text == "Emotion") return ANITYPE::EMOTION;
    return text == "Ride_Idle" ? ANITYPE::NONE : StringToAniType(text);
}

KEYNOTETYPE_CLASSIC XmlIO::StringToKeynoteType(std::string_view text) {
    using enum KEYNOTETYPE_CLASSIC;
    // The numbers run up, down, left, right, and not clockwise.
    return FromWord<KEYNOTETYPE_CLASSIC>(text, {{"1", UP}, {"2", DOWN}, {"3", LEFT}, {"4", RIGHT}});
}

StageType XmlIO::GetStageType(std::string_view text) {
    using enum StageType;
    // Compared in exactly this case. The words have no underscore where the enum does:
    // "WinterSurvival" is WINTER_SURVIVAL.
    return FromWord<StageType>(text, {{"Zombie", ZOMBIE},
                                      {"Monster", MONSTER},
                                      {"Explorer", EXPLORER},
                                      {"Ruzizoz", RUZIZOZ},
                                      {"Prison", PRISON},
                                      {"Frozen", FROZEN},
                                      {"Figure", FIGURE},
                                      {"Pool", POOL},
                                      {"Liar", LIAR},
                                      {"WinterSurvival", WINTER_SURVIVAL}});
}

RotationGameMode XmlIO::GetRotationMode(std::string_view text) {
    using enum RotationGameMode;
    // Looks the word up among the enum's names in any case, so a new mode can be used in a sheet
    // without a change here.
    RotationGameMode mode = EnumFromName<RotationGameMode>(Culture::ToUpper(text)).value_or(NONE);
    // ZUZULAND is a member of the enum and would be found by name, but a sheet that asks for it
    // gets NONE, as with an unknown word.
    return mode == ZUZULAND ? NONE : mode;
}
