#pragma once
#include "data/catalogue/item_types.h"
#include "platform/scene/entity.h"

class SceneObject;
enum class GAMEMODE : int;
enum class PARTS_TYPE : int;
enum class SET_TYPE : int;
struct ABInfo;
struct CouponInfo;
struct FamItemInfo;
struct ItemInfo;
struct LadderUserInfo;

// Conversions and look-ups that screens share.
class Helper {
public:
    // Of the current ranking match.
    static std::vector<std::shared_ptr<LadderUserInfo>> g_LadderUserInfoList;
    // The mode of the game that is about to be played, or that was played last.
    static inline GAMEMODE CurrentGameMode{};

    // What isn't written in plain digits counts as 0; a number that is too large throws.
    static int16_t ConvertStringToShort(std::string_view text);
    static int ConvertStringToInt(std::string_view text);
    static float ConvertStringToFloat(std::string_view text);  // a minus first and a point later are allowed
    // These throw for anything but a number or a truth value; an empty text is 0 or false.
    static uint32_t ConvertStringToUint(std::string_view text);
    static bool ConvertStringToBool(std::string_view text);
    static uint64_t ConverToUlong(std::string_view text);
    static int64_t ConverTolong(std::string_view text);
    static std::string ConvertByteToString(std::span<const uint8_t> buffer);  // up to the first zero

    // Below the object, depth first; null when there is none.
    static Ref<SceneObject> FindChildGameObject(Ref<SceneObject> object, std::string_view name);
    static void SetLayer(SceneObject& object, int layer);  // with everything below it

    // What a rental period costs, with the coupon's discount in the second forms.
    static int GetRealPrice(const ItemInfo& info, DAY type);
    static int GetRealPrice(const ItemInfo& info, DAY type, const CouponInfo* coupon);
    static int GetRealPrice(const FamItemInfo& info, DAY type);
    static int GetRealPrice(const FamItemInfo& info, DAY type, const CouponInfo* coupon);
    static int GetDivisionPrice(int price, DAY type);  // of a used item

    static std::string EncodingBase64(std::string_view text);
    static std::string DecodingBase64(std::string_view text);  // throws for anything else
    static std::string GetLimitedChatMessage(std::string_view message);

    static bool IsContainSetParts(PARTS_TYPE part, SET_TYPE set);  // the set covers the part
    static void SetGameRoomOption(GAMEMODE mode, int stage, int music);
    static std::shared_ptr<ABInfo> GetRankIconString(int rank);
    // The first touch, in units of a landscape screen that is 1280 wide and begins 360 above the centre.
    static glm::vec3 GetCurrentTouchLocalPosition();
    static constexpr float NO_TOUCH = 9999;  // x and y while there is none
};
