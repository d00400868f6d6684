#pragma once
#include "games/board/yut/yut_channel.h"
#include "games/common/emoting_cast.h"

class YUT_MapController;
class YUT_Unit;

// A player of the yut game. Seats are the slots around the board; who plays more often than others has two places.
struct YutPlayer {
    GameCast::User userInfo;
    TEAM team{};
    int order = 0;            // within the team
    int seat = 0;             // from 0
    std::vector<int> places;  // in the order of turns, from 0
};

// The players of the yut game and their units, which are avatars of whoever they belong to.
class CharManager_Yut : public EmotingCast {
    COMPONENT(CharManager_Yut)
public:
    using Units = std::vector<Ref<YUT_Unit>>;

    void OnDestroy() override;
    void Build(const YutStart& start, Ref<YUT_MapController> map);

    const YutPlayer* GetUserData(uint32_t uid) const;  // none for one who has left
    const std::vector<YutPlayer>& Players() const { return m_players; }
    Units GetTeamUnit(TEAM team) const;
    Ref<YUT_Unit> GetYutUnit(TEAM team, int unitIndex) const;
    Ref<YUT_Unit> FirstUnitOf(uint32_t uid) const;  // whom the portrait shows
    size_t TeamsLeft() const;
    void HideOthers(TEAM than);
    void SetLayers();  // the portraits see the first unit of each player

    void RefreshCharacterData(const std::vector<YutTeam>& teams);  // everybody where the server says, at once
    Routine PlayMove(YutAnswer move);
    void SetMoving(bool isMoving);  // who leaves meanwhile stays until it is over

protected:
    void OnUserLeaves(const UserInfo& user) override;
    void Emotion(int emotionID, uint32_t playUser, uint32_t targetUser) override;

private:
    void TakeSeats(const YutStart& start);
    size_t PlayersOf(TEAM team) const;
    void AddUnit(const YutUnitPlace& place, TEAM team, Ref<YUT_MapController> map);
    Routine AwaitEverybody();
    void ShowNames();
    void RemoveLeavers();
    // ---- Discs in the colours of the teams, below whoever stands on the board
    void MakeGrounds();
    Ref<SceneObject> GroundBelow(const YUT_Unit& unit);
    void Carry(Ref<SceneObject> ground, const Units& group) const;

    Ref<YUT_Unit> Foremost(uint32_t uid, bool mustBeFree) const;

    std::vector<YutPlayer> m_players;
    Units m_units;                            // by team and index
    std::vector<Ref<SceneObject>> m_grounds;  // named after team and stone
    std::vector<uint32_t> m_leavers;
    bool m_isMoving = false;
    Ref<YUT_MapController> m_map;
};
