#pragma once
#include "platform/scene/component.h"
#include "play/loop/play_records.h"
#include "play/result/result_slot.h"

class GameResult;
struct UserInfo;

// A scoreboard: it gets the server's result, adds who each line belongs to, and fills the result screen with it. A
// game's scene has one.
class ResultKeeper : public Component {
    COMPONENT(ResultKeeper)
public:
    static Ref<ResultKeeper> Find();

    virtual void SetResult(const ResultRows& result) = 0;
    virtual void Fill(GameResult& screen, const PlayTally& tally) const = 0;
    bool m_isRecvResult = false;

protected:
    static void NameLine(ResultSlot& line, const UserInfo& user);
};
