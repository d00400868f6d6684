#pragma once
#include "platform/scene/scene_object.h"

class AvatarPortrait;
class Label;
class Sprite;
class UICountDown;
enum class FIGURE : int;
struct RPSPlayer;

// A player beside the board: portrait, order, IQ and money. A touch opens the emotes for them.
class RPS_ChracterViewSlot : public Component {
    COMPONENT(RPS_ChracterViewSlot)
public:
    void OnCreate() override { Hide(); }
    void SetData(const RPSPlayer& player, int number);
    void Hide();
    uint32_t UID() const { return m_uid; }
    void TurnShow(bool isOn);
    void Result(int money, int change);
    void SetMoney(int money);  // without a show, also of an earlier change
    void Bankrupt();
    void OnClickSlot();

private:
    Routine ShowMoney(int money, int change);

    Ref<SceneObject> m_content;
    Ref<AvatarPortrait> m_portrait;
    Ref<Label> m_lbIQ, m_lbNicname, m_lbGold;
    Ref<Sprite> m_spTurn, m_spMyLine, m_spGoodsIcon, m_spOrder, m_spBankrupt;
    uint32_t m_uid = 0;
    FIGURE m_figure{};
    Routine m_ieResult;
};

// The slots in the order of turns, and the clock beside the one whose turn it is.
class RPS_ChracterView : public Component {
    COMPONENT(RPS_ChracterView)
public:
    void SetPlayer(const RPSPlayer& player);
    void ReturnLayer(const RPSPlayer& player) const;  // of the avatar: the one that its portrait sees
    void HideSlot(int order);
    void ChangeTurn(int order);
    void Result(const RPSPlayer& player);
    void SetMoney(const RPSPlayer& player);
    void Bankrupt(const RPSPlayer& player);
    void StartCount(int order, float seconds);
    void StopCount();

private:
    Ref<RPS_ChracterViewSlot> GetSlot(int order) const;

    std::vector<Ref<RPS_ChracterViewSlot>> m_viewSlots;
    Ref<UICountDown> m_playerCount;
    float m_countLangth = 130;  // from a slot to its clock
};

// What has just happened, over a head or a tile.
class RPS_IconPanel : public Component {
    COMPONENT(RPS_IconPanel)
public:
    enum class Event { Ladder = 1, Snake, Swap };

    void OnCreate() override { Hide(); }
    void OnLateFrame() override;
    void ShowEvent(SceneObject& target, FIGURE figure, Event event);
    void ShowTex(SceneObject& target, FIGURE figure, int amount);
    void Hide();

private:
    void Begin(SceneObject& target, FIGURE figure, SceneObject& icon);

    Ref<SceneObject> m_event, m_tex;
    Ref<Sprite> m_spEventIcon, m_spTexIcon;
    Ref<Label> m_lbTexValue;
    float m_iconHeightOffset = 0.5f;
    Ref<SceneObject> m_target;
    float m_figureHeight = 0;
};

// "All tiles x2".
class RPS_TexUpPanel : public Component {
    COMPONENT(RPS_TexUpPanel)
public:
    void OnCreate() override { Hide(); }
    void Show(int level);
    void Hide();

private:
    Ref<Sprite> m_texScale;
};
