/*
 * Ties one game's requests together, from the ping and the shared seeds through the scores to the
 * end. Ping measures the delay, and its report may be held back while others load. The start time
 * and the end notice come in through callbacks and are kept for callers to poll. Messages of the
 * song go through the mode's channel, which m_Score owns. Reset clears what would otherwise leak
 * into the next game on the same object.
 */
#include "play/net/net_scenario_ingame.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/time/time_manager.h"
#include "events/event_hub.h"
#include "net/session/net_component_ping.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "play/loop/loop_rules.h"
#include "play/net/mode_channel.h"
#include "play/net/net_component_ingame_end.h"
#include "play/net/net_component_ingame_score.h"
#include "play/net/net_component_req_dance_seed.h"

// CallLater finds this method by its name as a string, so a new name has to change in both places.
REFLECT(NetScenario_Ingame, Component, METHODS(Latendcy_Send))

namespace {
constexpr float LOADING_GRACE = 10;  // seconds from the room's start notice
constexpr int SEED_COUNT = 50000;
constexpr uint8_t MODE_INITIALIZE = 1, READY_TO_PLAY = 2, CRAZY_REPORT = 3;

bool EnteredAsPlayer() {
    return PlayerInfo::Inst()->m_EnterType == ENTER_TYPE::PLAYER;
}
}  // namespace

void NetScenario_Ingame::OnCreate() {
    m_Ping = MakeRequest<NetComponent_Ping>();
    m_Latency = MakeRequest<NetComponent_Latency>();
    m_DanceSeed = MakeRequest<NetComponent_ReqDanceSeed>();
    // Its constructor reads the current mode and row, so both must be set before this component is
    // created.
    m_Score = MakeRequest<NetComponent_IngameScore>();
    m_End = MakeRequest<NetComponent_IngameEnd>();
    m_SingleMode = Settings::GetInt("ShadowPlayer") == 1;
    m_End->NextCallback.Add(this, &NetScenario_Ingame::NoteQuit);
    EventHub::OnNotifyLatency.Add(this, &NetScenario_Ingame::NoteStartTime);
}

void NetScenario_Ingame::OnDestroy() {
    m_Ping.reset();
    m_Latency.reset();
    m_DanceSeed.reset();
    m_Score.reset();
    m_End.reset();
}

// ---- The start

void NetScenario_Ingame::Ping(bool Immediately, bool alsoSpectators) {
    if (alsoSpectators || !PlayerInfo::Inst()->IsObserver()) CheckPing(Immediately);
}

float NetScenario_Ingame::SecondsOfGraceLeft() {
    if (Settings::GetInt("SingleGame") == 1 || !PlayerPrefsManager::HasStartTime()) return 0;
    float passed = TimeManager::CorrectPlayTime(PlayerPrefsManager::GetStartTime(), 0);
    // With 4 seconds passed, 6 are left. A negative time, or one of 10 seconds or more, gives no
    // wait at all.
    return passed >= 0 && passed < LOADING_GRACE ? LOADING_GRACE - passed : 0;
}

// It may wait for good: whoever waits for the start time has the limit.
Routine NetScenario_Ingame::CheckPing(bool Immediately) {
    m_Ping->PingCheck();
    // Waits at least one frame. A flag left over from the last game would end the loop with the
    // old ping, which is why Reset lowers it.
    do co_await EndOfFrame();
    while (!m_Ping->m_CheckComplete);

    float grace = Immediately ? 0 : SecondsOfGraceLeft();
    if (grace > 0)
        CallLater("Latendcy_Send", grace);
    else
        Latendcy_Send();
}

void NetScenario_Ingame::Latendcy_Send() {
    m_Latency->Latency(m_Ping->ping);
}

void NetScenario_Ingame::Reset() {
    // The master's role and the seed flag stay as they are; AwaitSeed lowers the latter.
    m_Ping->m_CheckComplete = false;
    m_startTime.clear();
    m_hasQuit = false;
}

void NetScenario_Ingame::SendSeed() {
    if (m_isMaster) ShareSeed();
}

void NetScenario_Ingame::ShareSeed() {
    m_DanceSeed->SendSeed(Chance::Int(0, SEED_COUNT));
}

void NetScenario_Ingame::AwaitSeed() {
    // Call it before the next seed can arrive, or that arrival is forgotten too.
    m_DanceSeed->m_isSeed = false;
}

void NetScenario_Ingame::TakeSeeds(Callback<void(int)> take) {
    m_DanceSeed->Take(std::move(take));
}

bool NetScenario_Ingame::RecvSeed() const {
    return m_DanceSeed->m_isSeed;
}

// ---- The song

ModeChannel& NetScenario_Ingame::AnyChannel() const {
    return m_Score->Channel();
}

void NetScenario_Ingame::SendScore(uint32_t mission, uint32_t score, MISSION_JUDGE judge, int feverCount,
                                   uint32_t combo) {
    // The values go in by position, so their order must match MissionReport.
    m_Score->SendScore({mission, score, judge, feverCount, combo});
    if (m_SingleMode) EventHub::ReqShadowPlayerScore(mission, score);
}

void NetScenario_Ingame::SendReadyToPlay() {
    if (LoopRules::Of(AnyChannel().Mode()).isDuel) AnyChannel().Send(READY_TO_PLAY);
}

void NetScenario_Ingame::SendCrazy() {
    // The mode's channel chooses the sub-type, 3 unless it overrides CrazyReport.
    if (EnteredAsPlayer()) AnyChannel().Send(AnyChannel().CrazyReport());
}

void NetScenario_Ingame::SendCrazy(uint8_t type) {
    // Here the type is itself the sub-type, and nothing follows it.
    AnyChannel().Send(type);
}

void NetScenario_Ingame::SendCrazy(uint32_t value, uint8_t type) {
    // The sub-type is fixed, and four bytes of value and one of type follow. Other argument types
    // would change the layout of the message.
    if (EnteredAsPlayer()) AnyChannel().Send(CRAZY_REPORT, value, type);
}

void NetScenario_Ingame::ReqModeInitialize() {
    AnyChannel().Send(MODE_INITIALIZE);
}

void NetScenario_Ingame::IngameStop() {
    m_End->Stop();
}
