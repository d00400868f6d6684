#pragma once
#include "avatar/tags/over_head.h"

class CharNameTag;
class Sprite;
class TweenPosition;
enum class MISSION_JUDGE : int;

// The marks that rise over a dancer's head: a mission's grade, and above it what some modes make of it.
class HeadJudge : public Component {
    COMPONENT(HeadJudge)
public:
    void OnCreate() override;
    void OnLateFrame() override;

    void Judge(MISSION_JUDGE judge);
    void Judge(bool isSuccess);
    void JudgeOutrage(bool isBlocked, bool isOutrage);
    void JudgeExplorer(bool isDealer, bool isSuccess, bool isHitTime);
    void JudgeExplorerRuzizoz(bool isDealer, bool isSuccess, bool isHitTime);
    void SetSpriteSizeRate(int rate) { m_SpriteRate = rate; }

private:
    void ShowGrade(const std::string& sprite);
    void ShowSpecial(const std::string& sprite);
    void HideGrade();
    void HideSpecial();
    void ChangeCamera(SceneObject* camera) { m_camera = camera; }

    Ref<TweenPosition> m_Tween, m_Tween2;
    Ref<Sprite> m_Sprite, m_Sprite2;
    int m_SpriteRate = 1;
    Ref<SceneObject> m_head, m_camera;
    Ref<CharNameTag> m_name;  // which it stays above
    SignOverHead m_place;
};
