#pragma once
#include "core/widgets/news_banner.h"

class Label;
class TextureAsset;
enum class BoastPopup_Type : int;

// What other players show off: a new brooch or a dyed item.
class BoastPopup : public NewsBanner {
    COMPONENT(BoastPopup)
public:
    void OnCreate() override;

    // For a dyed item `exp` is its TABLE_TYPE.
    void AddBoastInfo(BoastPopup_Type type, const std::string& name, uint32_t accID, uint32_t exp, uint32_t beat,
                      uint32_t couple, uint32_t fam, uint32_t coin);

private:
    struct BoastInfo {
        bool isDyeing;
        std::string name;
        uint32_t accID, exp, beat, couple, fam, coin;
    };

    TweenPosition& SetBoast(const BoastInfo& boast);
    void PutAway() override;

    Ref<TweenPosition> TweenPos, TweenPos2;  // the brooch's panel, and the dyed item's
    Ref<Label> UserName, UserName2, Text, Text2;
    Ref<TextureAsset> ItemIcon, ItemIcon2;
};
