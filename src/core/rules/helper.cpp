/*
 * Turns texts into numbers, prices rentals, stores the options of a game room and answers small
 * look-ups for screens. The number conversions share Parsed, which throws when the parser gives no
 * value; some filter the text first and answer 0 instead. Every price goes through PriceFor, and
 * the forms with a coupon pass its result on to Discounted. SetGameRoomOption writes both
 * CurrentGameMode and the settings, so the two agree after a call.
 */
#include "core/rules/helper.h"

#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/tables/table_manager.h"
#include "data/catalogue/item_records.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/render/window.h"
#include "platform/scene/scene.h"
#include "platform/ui/ui_input.h"
#include "play/loop/loop_rules.h"

std::vector<std::shared_ptr<LadderUserInfo>> Helper::g_LadderUserInfoList;

template <class T>
static T Parsed(std::optional<T> value, std::string_view text) {
    if (!value) throw Error(fmt::format("\"{}\" is not a value of this kind", text));
    return *value;
}

// A sign, a space or a point makes this false, so ConvertStringToInt gives 0 for "-5".
static bool HasOnlyDigits(std::string_view text) {
    return !text.empty() && text.find_first_not_of("0123456789") == text.npos;
}

int16_t Helper::ConvertStringToShort(std::string_view text) {
    int value = ConvertStringToInt(text);
    // Only the upper limit is checked, since ConvertStringToInt never gives a negative number.
    // "40000" throws here.
    return Parsed(value > std::numeric_limits<int16_t>::max() ? std::nullopt : std::optional(int16_t(value)), text);
}

int Helper::ConvertStringToInt(std::string_view text) {
    return HasOnlyDigits(text) ? Parsed(Culture::ParseInt(text), text) : 0;
}

float Helper::ConvertStringToFloat(std::string_view text) {
    std::string_view digits = text.substr(text.starts_with('-') ? 1 : 0);
    // The test for an empty text comes before text[0] is read. ".5" and a lone minus give 0, while
    // "-.5" and "1.2.3" pass and are left to the parser.
    if (digits.empty() || text[0] == '.' || digits.find_first_not_of("0123456789.") != digits.npos) return 0;
    return Parsed(Culture::ParseFloat(text), text);
}

uint32_t Helper::ConvertStringToUint(std::string_view text) {
    return text.empty() ? 0 : Parsed(Culture::ParseUInt(text), text);
}

bool Helper::ConvertStringToBool(std::string_view text) {
    return !text.empty() && Parsed(Culture::ParseBool(text), text);
}

uint64_t Helper::ConverToUlong(std::string_view text) {
    return Parsed(Culture::ParseULong(text), text);
}

int64_t Helper::ConverTolong(std::string_view text) {
    return Parsed(Culture::ParseLong(text), text);
}

std::string Helper::ConvertByteToString(std::span<const uint8_t> buffer) {
    // Without a zero the whole buffer is taken.
    return {buffer.begin(), std::ranges::find(buffer, 0)};
}

Ref<SceneObject> Helper::FindChildGameObject(Ref<SceneObject> object, std::string_view name) {
    return object ? object->FindDeep(name) : nullptr;
}

void Helper::SetLayer(SceneObject& object, int layer) {
    object.SetLayerDeep(layer);
}

// The last parameter is the price for a period that isn't one of these four; the callers choose
// different ones.
template <class Item>
static int PriceFor(const Item& info, DAY type, int otherwise) {
    switch (type) {
        case DAY::Day1:
            return info.PriceDay;
        case DAY::Day7:
            return info.PriceWeek;
        case DAY::Day30:
            return info.PriceMonth;
        case DAY::UNLIMITED:
            return info.PriceIndefinite;
        default:
            return otherwise;
    }
}

static int Discounted(int price, const CouponInfo* coupon) {
    // The product is taken in 64 bits because a price above some 21 million times 100 doesn't fit
    // an int. The division drops the fraction: 15 percent off 999 is 84915 / 100, so 849.
    return coupon ? int(int64_t(100 - coupon->Discount_Rate()) * price / 100) : price;
}

int Helper::GetRealPrice(const ItemInfo& info, DAY type) {
    return PriceFor(info, type, info.PriceFixed);
}

int Helper::GetRealPrice(const ItemInfo& info, DAY type, const CouponInfo* coupon) {
    // An unlimited item without a BuyDate costs its PriceDay, not PriceIndefinite. This form also
    // gives 0 for an unlisted period where the one without a coupon gives PriceFixed, so they can
    // differ even when the coupon is null.
    bool hasOnePrice = type == DAY::UNLIMITED && info.BuyDate == BUY_DATE::NONE;
    return Discounted(hasOnePrice ? info.PriceDay : PriceFor(info, type, 0), coupon);
}

int Helper::GetRealPrice(const FamItemInfo& info, DAY type) {
    return PriceFor(info, type, info.PriceDay);
}

int Helper::GetRealPrice(const FamItemInfo& info, DAY type, const CouponInfo* coupon) {
    return Discounted(PriceFor(info, type, 0), coupon);
}

// The longer the period, the smaller the share: a price of 1000 gives 500 for Day7, 250 for Day30
// and 100 for UNLIMITED. Other periods keep the full price.
int Helper::GetDivisionPrice(int price, DAY type) {
    switch (type) {
        case DAY::Day7:
            return price / 2;
        case DAY::Day30:
            return price / 4;
        case DAY::UNLIMITED:
            return price / 10;
        default:
            return price;
    }
}

std::string Helper::EncodingBase64(std::string_view text) {
    return Text::ToBase64(text);
}

std::string Helper::DecodingBase64(std::string_view text) {
    return Parsed(Text::FromBase64(text), text);
}

std::string Helper::GetLimitedChatMessage(std::string_view message) {
    constexpr size_t longest = 200;
    return Text::Part(message, 0, longest);
}

// Each part lists the sets that cover it, so a new set must be added to the list of every part it
// covers. NONE_FACE stands in all lists but that of the face.
bool Helper::IsContainSetParts(PARTS_TYPE part, SET_TYPE set) {
    using enum SET_TYPE;
    auto isOneOf = [set](std::initializer_list<SET_TYPE> types) {
        return std::ranges::find(types, set) != types.end();
    };
    switch (part) {
        case PARTS_TYPE::PART_FACE:
            return set == ALL;
        case PARTS_TYPE::PART_HAIR:
            return isOneOf({ALL, NONE_FACE, HAIR_TOP, HAIR_TOP_BOTTOM});
        case PARTS_TYPE::PART_TUNIC:
            return isOneOf({ALL, NONE_FACE, HAIR_TOP, HAIR_TOP_BOTTOM, TOP_BOTTOM, TOP_BOTTOM_SHOES});
        case PARTS_TYPE::PART_PANTS:
            return isOneOf({ALL, NONE_FACE, HAIR_TOP_BOTTOM, TOP_BOTTOM, TOP_BOTTOM_SHOES, BOTTOM_SHOES});
        case PARTS_TYPE::PART_SHOES:
            return isOneOf({ALL, NONE_FACE, TOP_BOTTOM_SHOES, BOTTOM_SHOES});
        default:
            return false;
    }
}

void Helper::SetGameRoomOption(GAMEMODE mode, int stage, int music) {
    CurrentGameMode = mode;
    Settings::SetInt("GameMode", int(mode));
    Settings::SetInt("StageID", stage);
    GAMEMODE_TYPE type = CustomFunction::GetModeType(mode);
    // The two types keep their music under separate keys; for any other type neither is changed.
    if (type == GAMEMODE_TYPE::BUBBLE) Settings::SetInt("MusicID_Bubble", music);
    if (type == GAMEMODE_TYPE::CLASSIC) Settings::SetInt("MusicID", music);
    // What follows is for duels only. Other modes keep the stored values of both settings.
    if (!LoopRules::Of(mode).isDuel) return;
    Settings::SetInt("ShadowPlayer", 0);
    Settings::SetInt("SingleGame", 0);
}

std::shared_ptr<ABInfo> Helper::GetRankIconString(int rank) {
    // Ranks 2 to 10 have records of their own: 7 gives 9,000,007. Every other rank, such as 0 or
    // 11, gets the record of rank 1.
    return TableManager::GetBroochABInfo(9'000'000 + (rank >= 2 && rank <= 10 ? rank : 1));
}

glm::vec3 Helper::GetCurrentTouchLocalPosition() {
    auto fingers = UiInput::Fingers();
    if (fingers.empty()) return {NO_TOUCH, NO_TOUCH, 0};
    glm::vec2 screen(ScreenSize());
    float scale = 1280 / screen.x;
    glm::vec2 place = scale * (fingers[0].position - screen / 2.f);
    // Moves the origin so that a touch at the full screen height gets y = 360 on any screen. At
    // 1600 x 1200 the scale is 0.8 and half the height 480 units, so 120 is taken off.
    return {place.x, place.y - (scale * screen.y / 2 - 360), 0};
}
