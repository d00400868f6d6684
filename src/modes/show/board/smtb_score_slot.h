#pragma once
#include "platform/scene/component.h"
#include "room/room_types.h"

class CrazyCount;
class Label;
class SMTB_Score_Beat;
class Sprite;
class Tween;
struct JudgedPlayer;
struct UserInfo;

// One team's row on the board of a show: its two players, its score and its beats, which count up or down.
class SMTB_ScoreSlot : public Component {
    COMPONENT(SMTB_ScoreSlot)
public:
    void OnCreate() override;

    void SetInfo(TEAM team, const std::vector<std::shared_ptr<UserInfo>>& members);  // the first two of them
    void SetScore(int score, int beat);
    void SetRank(int rank);
    void SetEmpty();  // it leaves the board

    TEAM Team() const { return m_Team; }
    int Rank() const { return m_rank; }
    int Beat() const { return m_NowBeat; }
    int64_t OrderValue() const { return m_orderValue; }
    std::vector<int> Slots() const;                    // of those who are still there
    std::shared_ptr<UserInfo> UserIn(int slot) const;  // none for others, and for who has left

private:
    static constexpr int OFF_THE_BOARD = 99;

    void DisconnectUser(int slotNum);
    void RecvPersonalScore_SMTB(const std::vector<JudgedPlayer>& players);
    Routine CountTo(int from, int to);

    Ref<Sprite> m_Rank;
    Ref<Label> m_Score;
    Ref<SMTB_Score_Beat> m_BeatScore;
    Ref<Tween> m_blinkTween;
    // Of the first and the second player.
    std::vector<Ref<Label>> m_User;
    std::vector<Ref<Sprite>> m_UserWifi;
    std::vector<Ref<CrazyCount>> m_UserCrazySlot;

    std::array<std::shared_ptr<UserInfo>, 2> m_members;  // none for who has left
    TEAM m_Team = TEAM::NONE;
    int m_rank = OFF_THE_BOARD;
    int m_NowBeat = 0;
    int64_t m_orderValue = 0;
    Routine m_counting;
};
