// Two players of the ladder dance against each other.
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "modes/ranking_match/ranking_match_result_info.h"
#include "play/net/mode_channel.h"
#include "play/row/mode_row.h"

namespace {

// Puts the reading of the match result on top of the channel it is given, so that both styles
// share one parser though their channels differ.
template <class Plain>
class MatchChannel : public Plain {
public:
    void RecvResult(Packet& packet) override {
        // One row is six numbers of 4 bytes and the Result of 1 byte, 6 * 4 + 1 = 25. A field
        // added to the row has to be counted here too.
        constexpr int ROW_BYTES = 25;
        std::vector<std::shared_ptr<RankingMatchResultInfo>> infoList;
        // The first byte says how many rows follow, but a row is read only if it is there in full:
        // a count of 2 with 30 bytes left gives one row.
        for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= ROW_BYTES; --left) {
            // Initialisers in braces are evaluated from left to right, so their order is the order
            // of the bytes in the packet.
            infoList.push_back(std::make_shared<RankingMatchResultInfo>(RankingMatchResultInfo{
                .UID = packet.ReadAsUInt32(),
                .Result = packet.ReadAsByte(),
                .LadderRank = packet.ReadAsUInt32(),
                .LadderScore = packet.ReadAsUInt32(),
                .AddLadderScore = packet.ReadAsUInt32(),
                .AddExp = packet.ReadAsUInt32(),
                .AddBeat = packet.ReadAsUInt32(),
            }));
        }
        EventHub::SetRankingMatchResult(infoList);
    }
};

// Empties the users and puts them back in two passes, the master in the first: 7 and then 9, the
// master, go back in as 9 and then 7.
Routine PutMasterFirst(std::shared_ptr<HandOver> handOver) {
    auto given = std::exchange(handOver->users, {});
    for (bool isMaster : {true, false})
        for (const auto& [uid, user] : given)
            if (user->m_isMaster == isMaster) handOver->users[uid] = user;
    co_return;
}

Routine PlayMatchIntro(Ref<InGameSceneCtrl>) {
    SoundManager::Inst()->PlayRankingIntroBGM();
    co_return;
}

// Changes a plain row into that of a duel. The callers set the scene, loop and channel of their
// style afterwards, so what they set wins over what is set here.
ModeRow AsMatch(ModeRow row, const char* title) {
    row.room = {.whyClosed = TextEnum::TheUserIsPlayingRankingMode, .title = title};
    row.launch.startsFromRoom = false;
    row.launch.records = ModeLaunch::Records::None;
    row.launch.background = BGType::RankingMatch;
    // Appended, so that the screens of the plain row stay and keep their order.
    row.buildUp.screens.insert(row.buildUp.screens.end(), {UITYPE::SOLO_RANK, UITYPE::RANKING_MATCH_RESULT});
    row.buildUp.worldScreens.push_back(UITYPE::WIN_SPOT);
    row.buildUp.hasWinEffect = true;
    row.buildUp.beforeStart = PlayMatchIntro;
    row.rules.isDuel = true;
    row.rules.ranksAtEachScore = true;
    row.rules.leaderTakesTheTop = false;
    row.dancers = ModeDancers::OfDuel();
    return row;
}

ModeRow ClassicMatch() {
    ModeRow row = AsMatch(ModeRow::PlainClassic(), "wait_week_board_mode_rank_classic");
    row.launch.scene = SCENE::INGAME_RANKINGMATCH_CLASSIC;
    row.launch.beforeObject = PutMasterFirst;
    // Here the loop and its object share one name; the Bubble match sets only the loop and keeps
    // the object of its plain row.
    row.buildUp.loop = row.buildUp.loopObject = "InGameManager_RankingMatchClassic";
    row.channel = MakeChannel<MatchChannel<FeverChannel>>;
    return row;
}

ModeRow BubbleMatch() {
    ModeRow row = AsMatch(ModeRow::PlainBubble(), "wait_week_board_mode_rank_bubble");
    row.buildUp.loop = "BubbleManager_RankingMatch";
    row.buildUp.canHideOthers = true;
    row.buildUp.lastPause = 1;  // half of it is the intro's
    row.rules.leaderLight = LeaderLight::InFront;
    row.channel = MakeChannel<MatchChannel<ModeChannel>>;
    return row;
}

// Each entry ties a game mode to the function that builds its row.
const ModeRow::Registration RANKING_MATCH_ROWS[] = {
    {{GAMEMODE::RANK_CLASSIC}, ClassicMatch},
    {{GAMEMODE::RANK_BUBBLE}, BubbleMatch},
};

}  // namespace
