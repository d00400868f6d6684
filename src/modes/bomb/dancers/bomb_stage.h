#pragma once
#include "data/tables/ordered_map.h"
#include "modes/team/dancers/team_stands.h"

class CharCtrl_Bomb;
class CharManager_Ingame;
struct BombTeamInfo;
struct JudgedPlayer;

// Two teams and one bomb: whoever has it stands in front of the own team. The managers of both styles have one.
class BombStage : public Component {
    COMPONENT(BombStage)
public:
    enum class Moves { Glide, AtOnce };  // between the missions

    void OnCreate() override;

    void Build(CharManager_Ingame& dancers, Moves moves);
    const TeamStands& Line() const { return m_line; }

    void Open();  // two fams meet, before a wall of their own
    void BeginPlay();
    void BeginMission();  // the camera turns to the team that has the bomb
    void BeginShow();     // the leading team has the light. It ends with that
    bool IsShowOn() const { return m_isShow; }
    void Close(TEAM winner);

private:
    using Dancer = Ref<CharCtrl_Bomb>;
    struct Place {
        glm::vec3 position;
        glm::quat rotation;
    };
    struct Move {
        Ref<SceneObject> avatar;
        glm::vec3 to;
        Routine glide;
    };

    void RecvInit(TEAM bombTeam, const std::vector<BombTeamInfo>& teams);
    void ShowGrades(const std::vector<JudgedPlayer>& players);
    void Judge(uint8_t result, uint32_t nowUser, TEAM nowTeam, uint8_t nowLevel, uint32_t nextUser, TEAM nextTeam,
               uint8_t nextLevel, uint32_t redLife, uint32_t blueLife);
    void EndShow();

    void LineUp(const TeamStands& stands, Moves moves);  // the holder in front
    void HandBomb();                                     // to the holder, who has the only one
    void ToFront(TEAM team, uint32_t uid, Moves moves);
    void MoveTo(Ref<SceneObject> avatar, Place place, float side, Moves moves);
    void FinishMoves();
    void TurnCamera() const;

    std::vector<Dancer> Dancers() const;
    Dancer DancerOf(uint32_t uid) const;

    Ref<CharManager_Ingame> m_dancers;
    Moves m_moves = Moves::Glide;
    TeamStands m_line, m_wedges;
    const TeamStands* m_stands = &m_line;  // where all stand now
    WinnersStands m_winnersStands;
    Ref<SceneObject> m_wall;
    std::map<TEAM, uint32_t> m_fronts;
    std::vector<Move> m_running;

    uint32_t m_holder = 0;
    TEAM m_team{};
    uint8_t m_level = 1;
    bool m_isFirstMission = true;
    bool m_isShow = false;
    bool m_isClosing = false;
    std::map<TEAM, uint32_t> m_nextFronts;    // after the show
    OrderedMap<int, Place> m_placesOffStage;  // before it
};
