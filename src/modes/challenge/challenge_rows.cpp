// The daily challenge: the player alone against a DJ's record.
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "play/net/mode_channel.h"
#include "play/row/mode_row.h"

namespace {

// Hands the one byte of the result packet to the event hub, from where it reaches the loop whose
// ceremony waits for it. As a template it leaves the rest of each style's channel as it is.
template <class Plain>
class ChallengeChannel : public Plain {
public:
    void RecvResult(Packet& packet) override { EventHub::SetChallengeResult(packet.ReadAsByte()); }
};

Routine BeOwnMaster(std::shared_ptr<HandOver> handOver) {
    handOver->isMaster = true;
    co_return;
}

// Returns without waiting, so the music doesn't hold up the start.
Routine IntroduceChallenge(Ref<InGameSceneCtrl>) {
    SoundManager::Inst()->PlayChallengeIntroBGM();
    co_return;
}

// Works on its own copy of a style's plain row and sets what both challenges share; the callers
// then add their loop and channel on top.
ModeRow AsChallenge(ModeRow row) {
    row.room.whyClosed = TextEnum::TheUserIsPlayingChallengeMode;
    row.launch.startsFromRoom = false;
    row.launch.records = ModeLaunch::Records::None;
    row.launch.background = BGType::Challenge;
    row.launch.beforeObject = BeOwnMaster;
    row.buildUp.showsRecordedOpponent = true;
    row.buildUp.worldScreens.push_back(UITYPE::WIN_SPOT);
    row.buildUp.hasWinEffect = true;
    // Appended, so that the screens of the plain row stay.
    row.buildUp.screens.insert(row.buildUp.screens.end(), {UITYPE::SOLO_RANK, UITYPE::DAILY_CHALLENGE_RESULT});
    row.buildUp.beforeStart = IntroduceChallenge;
    row.buildUp.showsExitLate = true;
    row.buildUp.exitQuestion = TextEnum::Ingame_MSG_ChallengeExit;
    row.rules.leaderTakesTheTop = false;
    row.dancers = ModeDancers::OfDuel();
    // Has to follow the line above, which replaces the dancers as a whole and would undo it.
    row.dancers.djs = ModeDancers::Djs::AsOpponent;
    return row;
}

ModeRow ClassicChallenge() {
    ModeRow row = AsChallenge(ModeRow::PlainClassic());
    // The loop is given by its class name as a string, so renaming the class means changing it
    // here as well.
    row.buildUp.loop = row.buildUp.loopObject = "InGameManager_ChallengeClassic";
    row.channel = MakeChannel<ChallengeChannel<FeverChannel>>;
    return row;
}

ModeRow BubbleChallenge() {
    ModeRow row = AsChallenge(ModeRow::PlainBubble());
    row.buildUp.loop = "BubbleManager_Challenge";
    row.rules.leaderLight = LeaderLight::InFront;
    row.buildUp.canHideOthers = true;
    row.channel = MakeChannel<ChallengeChannel<ModeChannel>>;
    return row;
}

// Holds the functions that make the rows, one for each mode.
const ModeRow::Registration CHALLENGE_ROWS[] = {
    {{GAMEMODE::CHALLENGE_CLASSIC}, ClassicChallenge},
    {{GAMEMODE::CHALLENGE_BUBBLE}, BubbleChallenge},
};

}  // namespace
