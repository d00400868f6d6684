#pragma once
#include "platform/scene/component.h"

class Sprite;
class TextureWidget;
class Tween;
enum class eSoundEffect : int;
struct ABInfo;
struct ResultSlot;

// Pops up over the result, stays a moment, and floats away. Its object has the panel that fades.
class RewardPopup : public Component {
    COMPONENT(RewardPopup)
public:
    bool m_Wait() const { return m_isRunning; }

protected:
    Routine Celebrate(eSoundEffect sound);
    void SetAlpha(float alpha);

    bool m_isRunning = false;

private:
    Ref<Tween> m_TweenRot;  // of the rays behind it
};

class GameResult_LevelUP : public RewardPopup {
    COMPONENT(GameResult_LevelUP)
public:
    void LevelUP(int level);
    void Close();

private:
    Ref<Sprite> m_Units, m_Tenth, m_Hundred;
    Routine m_animation;
};

class Result_GetItem : public RewardPopup {
    COMPONENT(Result_GetItem)
public:
    // Shows the row's prize when `before` is over. Nothing is shown of one without an icon.
    void SetInfo(const ResultSlot& row, Ref<RewardPopup> before);

private:
    Routine Present(std::shared_ptr<ABInfo> icon, Ref<RewardPopup> before);

    Ref<TextureWidget> m_ItemIcon;
    Ref<Sprite> m_ItemBG, m_Slot, m_SlotBG;
};

// Gives `ground` the look of the prize's kind, and tells where its icon is, if anywhere.
std::shared_ptr<ABInfo> DressPrize(const ResultSlot& row, Ref<Sprite> ground);
// Has the client ask for what the game has changed of the player's belongings.
void FetchWinnings(const ResultSlot& row);
