#pragma once
#include "data/tables/ordered_map.h"
#include "modes/dj_types.h"
#include "platform/scene/component.h"

class CharCtrl_TS;
class MoveGround;
struct JudgedPlayer;

// What the DJs do of themselves while a show's song runs: after each judgement they have something to say in the chat,
// and who is in focus burns until the next.
class DjCast : public Component {
    COMPONENT(DjCast)
public:
    void OnCreate() override;

    void Opening();                                   // they introduce themselves
    void Ment(MentType type, int djID, float delay);  // a line, in so many seconds
    void CancelMent();
    void PutOutFires();

private:
    struct MentData {
        MentType type;
        float delay;
        std::string name;
        int npcID;
    };

    static std::vector<Ref<CharCtrl_TS>> Djs();
    void RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players);
    void StageMent();
    void OnForcus(int djID);
    Routine SayLines();
    static void Say(const MentData& line);

    std::vector<MentData> m_listMent;  // the oldest first
    Routine m_coMentUpdate;
    OrderedMap<int, Ref<MoveGround>> m_fires;  // by DJ
};
