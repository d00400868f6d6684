#pragma once
#include "platform/scene/component.h"
#include "play/result/result_slot.h"

class Label;
class Result_Player_Score;
class RewardPopup;
class Sprite;
class TextureAsset;
class Widget;
enum class DiceGoodsType : int;

// A player's bonuses. Its children are the badges.
class Result_UserBadge : public Component {
    COMPONENT(Result_UserBadge)
public:
    void SetInfo(const ResultSlot& row);
};

// In a ranking room they give way to the ladder points.
class Result_RankingMatch : public Component {
    COMPONENT(Result_RankingMatch)
public:
    void SetRankPoint(uint32_t points, uint32_t gained);

private:
    Ref<Label> RankPointLabel;
};

// One player's row of the result.
class Result_Bar : public Component {
    COMPONENT(Result_Bar)
public:
    static std::string NameOf(const ResultSlot& row);

    void OnStart() override;
    void Empty();
    // The prize slides in when `popup` is over.
    void SetInfo(const ResultSlot& row, Ref<RewardPopup> popup, DiceGoodsType goodsType);
    void SetWinner(const ResultSlot& row);
    void SetAce();

private:
    void ShowGains(const ResultSlot& row);
    void ShowGoods(DiceGoodsType goodsType);
    Routine SlidePrizeIn(Ref<RewardPopup> popup);

    Ref<Label> m_Nickname, m_EXP, m_Beat;
    Ref<Result_Player_Score> m_Score;
    Ref<Result_UserBadge> m_Badge;
    Ref<Result_RankingMatch> m_RankingMatch;
    Ref<Sprite> m_Rank, m_ItemBG, m_LevelUp, m_Magic, m_GoodsIcon, m_Ace;
    Ref<TextureAsset> m_ItemIcon;
    Ref<Widget> m_Item;
};

bool IsOnQuizServer();
