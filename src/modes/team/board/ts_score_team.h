#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

class Score_Observer;
class TS_Score_Slot;
enum class GAMEMODE : int;
struct JudgedPlayer;
struct UserInfo;

// One team's rows, the best above. It lines the team up on the stage in the same order, and ends the game when nobody
// is left.
class TS_Score_Team : public Component {
    COMPONENT(TS_Score_Team)
public:
    void OnStart() override;

    virtual void SetUserInfo(const std::vector<std::shared_ptr<UserInfo>>& info);
    virtual void RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players);
    virtual void CheckRank(bool isComplete);
    void Disconnect(int slotNum);

    std::vector<int> GetUserSlotList() const;  // as they are shown
    int GetCrazyCount() const;
    uint32_t GetTeamScore() const;                     // with those who have left
    std::shared_ptr<UserInfo> UserOf(int slot) const;  // also one who has left
    Ref<TS_Score_Slot> Row(int slot) const { return m_SlotScore.get(slot); }

protected:
    using Rows = std::vector<Ref<TS_Score_Slot>>;
    static float HeightInTeam(size_t place);  // below the team's total
    Rows SortRows();                          // the best first
    void Rank(const Rows& rows, size_t firstPlace, bool movesAvatars);

    Rows Slot;
    Ref<Score_Observer> m_ObserverSlot;
    OrderedMap<int, Ref<TS_Score_Slot>> m_SlotScore;  // in the order in which they are shown

private:
    bool m_endGame = false;
};
