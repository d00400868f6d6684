#pragma once
#include "platform/scene/scene_object.h"

class CoupleWindowUI;
class Label;
class Sprite;
class TextureAsset;
struct CoupleData;

// The couple that is looked at: both in their pose before their own background, and who does more for the other.
class RankingCouple : public Component {
    COMPONENT(RankingCouple)
public:
    void Show(const CoupleData& data);
    void Close();
    bool ShowsOthers() const { return Object().IsSelfActive() && !m_isOwn; }  // than the player's own couple

private:
    Ref<CoupleWindowUI> CoupleWin;
    Ref<TextureAsset> CoupleBgTexture;
    Ref<Sprite> User1Gage, User2Gage;
    Ref<Label> User1Name, User2Name, CoupleTitle;
    bool m_isOwn = false;
};
