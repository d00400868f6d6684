#include "server/link/server_loop.h"
#include "server/play/channel_game.h"
#include "server/ruradivove/runner_records.h"

namespace Local {

static const ModeRules ALONE_AT_THE_ARCADE{
    .mostPlayers = 1, .visitors = Visitors::Never, .coin = ARCADE_COIN, .isUnseen = true};

// The story: one player runs a song, and reports it at the end.
class StoryRun : public ChannelGame {
public:
    using ChannelGame::ChannelGame;

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override {
        constexpr uint8_t SCORE = 1, CLEARED = 1;
        if (subType != SCORE) return;
        m_isCleared = body.U8() == CLEARED;
        m_score = body.U32();
        if (!m_isCleared) return;
        SongRunners& runners = Runners();
        if (runners.firstUid == 0) runners.firstUid = member.Uid();
        if (runners.bestUid != 0 && m_score <= runners.bestScore) return;
        runners.bestUid = member.Uid();
        runners.bestScore = m_score;
    }

protected:
    void TellResult() override {
        const SongRunners& runners = Runners();
        BodyWriter result = BodyWriter().U16(Mode()).U8(m_isCleared ? DONE : REFUSED).U32(m_score);
        for (uint32_t uid : {runners.firstUid, runners.bestUid}) {
            const GameAccount* runner = room.world.FindByUid(uid);
            result.U32(uid).Text(runner ? runner->name : "", 60);
        }
        room.TellAll(347, result);
    }

private:
    SongRunners& Runners() const { return room.world.Shared<RunnerRecords>().songs[room.options.song]; }

    bool m_isCleared = false;
    uint32_t m_score = 0;
};
static const GameOf<StoryRun> s_stories({74}, ALONE_AT_THE_ARCADE);

// Of a raid and of a duel with the computer nothing is ever reported. So the room is free for the next one at once.
class UnreportedRun : public RoomGame {
public:
    static constexpr uint32_t LUCKY_COINS = 0;

    explicit UnreportedRun(Room& room) {
        ServerLoop::After(0, m_life, [&room] { room.EndGame(); });
    }

private:
    std::shared_ptr<void> m_life = std::make_shared<bool>();
};
static const GameOf<UnreportedRun> s_unreportedRuns({75, 76}, ALONE_AT_THE_ARCADE);

}  // namespace Local
