#pragma once
#include "platform/scene/component.h"

class Label;
class TextureAsset;
class TweenPosition;
enum class BoastPopup_Type : int;

// Slides in what other players show off, a new brooch or a dyed item, one after another. Games and the shop hide it.
class BoastPopup : public Component {
    COMPONENT(BoastPopup)
public:
    static constexpr float WAIT_TIME = 7, MOVE_SPEED = 0.5f;

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    // For a dyed item `exp` is its TABLE_TYPE.
    void AddBoastInfo(BoastPopup_Type type, const std::string& name, uint32_t accID, uint32_t exp, uint32_t beat,
                      uint32_t couple, uint32_t fam, uint32_t coin);
    void ShowPopup() { m_isHide = false; }
    void HidePopup();

private:
    struct BoastInfo {
        bool isDyeing;
        std::string name;
        uint32_t accID, exp, beat, couple, fam, coin;
    };

    Routine ShowAll();
    TweenPosition& SetBoast(const BoastInfo& boast);
    void PutAway();

    Ref<TweenPosition> TweenPos, TweenPos2;  // the brooch's panel, and the dyed item's
    Ref<Label> UserName, UserName2, Text, Text2;
    Ref<TextureAsset> ItemIcon, ItemIcon2;
    std::deque<BoastInfo> m_infoList;
    Routine m_coroutine;
    bool m_isHide = false;
};
