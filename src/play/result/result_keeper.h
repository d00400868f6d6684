#pragma once
#include "platform/scene/component.h"
#include "play/loop/play_records.h"
#include "play/result/result_slot.h"

class GameResult;
struct UserInfo;

// Gets the server's result, adds who each line belongs to, and fills the result screen with it. A game's scene has one:
// its scoreboard, or, where there is none, this class itself.
class ResultKeeper : public Component {
    COMPONENT(ResultKeeper)
public:
    static Ref<ResultKeeper> Find();

    virtual void SetResult(const ResultRows& result);
    virtual void Fill(GameResult& screen, const PlayTally& tally) const;
    bool m_isRecvResult = false;
    ResultRows m_Result;  // with names and levels, by rank

protected:
    static void NameLine(ResultSlot& line, const UserInfo& user);
    virtual std::shared_ptr<UserInfo> UserOf(int slot) const;  // also one who has left; none for an unknown slot
};
