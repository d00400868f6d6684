/*
 * Runs the prison break on stage, driven by the game loop, by server events that come through
 * EventHub, and by the screen. OnCreate collects the stage, and OnInitialize brings the locks and
 * the bomb's time that later server events are compared with. GameProcess waits its way through
 * the intro, the own cell and the square, on flags that StartMission, EndLastBeat and the
 * UiManager hold. prisonBreak lets each uid break out once. m_outcomeAt is set by whichever comes
 * first, LoseToBomb or EndMusic, and from then on judgements and hit times are ignored.
 */
#include "modes/explorer/prison/match/explorer_zodarazo_main_manager.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/widgets/marking_targets.h"
#include "events/event_hub.h"
#include "modes/bomb/dancers/bomb_effect.h"
#include "modes/explorer/prison/hud/explorer_zodarazo_ui_manager.h"
#include "modes/explorer/prison/match/explorer_zodarazo_cam_manager.h"
#include "modes/explorer/prison/stage/ingame_boss_object.h"
#include "modes/explorer/prison/stage/ingame_prison_object.h"
#include "modes/explorer/prison/stage/ingame_user_object.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"

REFLECT(ExplorerZodaRazo_MainManager, Component)

namespace {

// The two views show them alike; what is only in the one has a layer of its own.
constexpr int FREE = 0, LOCKED_IN = 2;
constexpr int DANCES = 1, RUNS = 2, MISSION_BEGINS = 3;
constexpr float CELL_OPENS_BY = -110;
constexpr double SECONDS_OF_OUTCOME = 4;
constexpr glm::vec3 OVER_THE_HEAD{0, 1, 0};

bool IsWatching() {
    return PlayerInfo::Inst()->IsObserver();
}

}  // namespace

// ---- The stage

void ExplorerZodaRazo_MainManager::OnCreate() {
    EventHub::OnInitializeExplorerZodaRazo.Add(this, &ExplorerZodaRazo_MainManager::OnInitialize);
    EventHub::OnJudgeExplorerZodaRazo.Add(this, &ExplorerZodaRazo_MainManager::OnJudge);
    EventHub::OnReceiveHitTimeExplorerZodaRazo.Add(this, &ExplorerZodaRazo_MainManager::OnReceiveHitTime);
    EventHub::OnGameOverExplorerZodaRazo.Add(this, &ExplorerZodaRazo_MainManager::OnGameOver);

    CamManager = Templates::Create("Camera/M_S_Camera_Prison")->Get<ExplorerZodaRazo_CamManager>();
    DummyManager = Templates::Create("Dummy/M_S_Dummy_Zodarazo");
    UiManager = Scene::FindFirst<ExplorerZodaRazo_UIManager>(true);
    Prison = Scene::FindFirst<Ingame_PrisonObject>(true);
    Boss = Scene::FindFirst<Ingame_BossObject>(true);
    Bomb = Scene::FindFirst<BombEffect>(true);
    Bomb->Object().SetLocalEuler({-90, 180, 0});
    Bomb->Object().SetLocalPosition({0, 0, -1.7f});
    FindPlaces();
    SeatUsers();
    UiManager->Initialize(this, Bomb);
    CamManager->SetCamera(ExplorerZodaRazo_CamManager::OVERVIEW);
    Prison->SetTorchParticle(0);
}

void ExplorerZodaRazo_MainManager::OnDestroy() {
    if (Ref<SoundManager> sound = SoundManager::Inst()) sound->StopSE(false, false);
    if (CamManager) Scene::Destroy(&CamManager->Object());
    Scene::Destroy(DummyManager);
}

void ExplorerZodaRazo_MainManager::FindPlaces() {
    auto all = [this](const char* name) {
        std::vector<Ref<SceneObject>> places;
        // The objects are numbered from 1 but the list from 0, so SlotNumber 0 finds the place
        // whose name ends in 1.
        for (int slot = 1; slot <= Ingame_PrisonObject::CELLS; ++slot)
            places.push_back(DummyManager->FindChild(fmt::format("{}{}", name, slot)));
        return places;
    };
    m_places = {.cells = all("M_S_Dummy_Prison/M_S_Dummy_Prison2_"),
                .square = all("M_S_Dummy_Prison/M_S_Dummy_Prison3_"),
                .escape = all("M_S_Dummy_Prison/M_S_Dummy_Prison4_"),
                .names = all("M_S_Dummy_Prison_name/name"),
                .ownCell = DummyManager->FindChild("M_S_Dummy_Prison/M_S_Dummy_Prison1")};
}

Ref<SceneObject> ExplorerZodaRazo_MainManager::PlaceOf(const std::vector<Ref<SceneObject>>& places,
                                                       const Ingame_UserObject& user) const {
    // A slot beyond the list falls back to the own cell. A negative one does too, since the cast
    // makes it a huge number.
    return size_t(user.SlotNumber) < places.size() ? places[size_t(user.SlotNumber)] : m_places.ownCell;
}

void ExplorerZodaRazo_MainManager::SeatUsers() {
    using enum ExplorerZodaRazo_CamManager::View;
    Ref<SceneObject> marks = UIManager::Inst()->UIObj(UITYPE::EXPLORER_ZODARAZO_UI_3D);
    auto names = marks->GetAllInChildren<UILabelMarkingTarget>();
    auto grades = marks->GetAllInChildren<UISpriteMarkingTarget>();
    size_t next = 0;
    for (Ref<Ingame_UserObject> user : Scene::FindAll<Ingame_UserObject>()) {
        // Has to come before Own() is asked below, which looks the user up in this map.
        userObject[user->UID] = user;
        user->Object().SetLayerDeep(LOCKED_IN);
        user->StandIn(*PlaceOf(m_places.cells, *user));
        user->ShowNameTag(false);
        // Names and grades are handed out in pairs, so the shorter list sets the limit: with 6
        // names and 4 grades, the fifth user gets neither. That is why PrisonBreak checks CellName
        // and Marking before it uses them.
        if (next >= std::min(names.size(), grades.size())) continue;
        Ref<SceneObject> post = PlaceOf(m_places.names, *user);
        user->CellName = names[next];
        user->CellName->OnInitialize(user->NickName, post, true, false, nullptr);
        user->Marking = grades[next++];
        // The own grade hangs over the head in the camera of the own cell, the others' at their
        // name posts in the overview. A watcher has no Own(), so everybody is treated as another
        // there.
        if (user == Own())
            user->Marking->OnInitialize(user->UID, user->HeadForm(), false, OVER_THE_HEAD, true,
                                        CamManager->Get(OWN_CELL));
        else
            user->Marking->OnInitialize(user->UID, post, false, {0, 0.5f, -0.5f}, true, CamManager->Get(OVERVIEW));
    }
}

Ref<Ingame_UserObject> ExplorerZodaRazo_MainManager::Own() const {
    auto own = userObject.find(PlayerInfo::Inst()->m_UID);
    return own == userObject.end() || IsWatching() ? nullptr : own->second;
}

void ExplorerZodaRazo_MainManager::Shake() {
    CamManager->Shake();
}

// ---- The way out

void ExplorerZodaRazo_MainManager::StartGame() {
    m_process = GameProcess();
}

Routine ExplorerZodaRazo_MainManager::GameProcess() {
    constexpr double SECONDS_OF_INTRO = 5;
    Bomb->SetTexture(0);
    UiManager->OnIntro();
    m_breathing = BreathingBomb();
    double introEnd = Time::RealSinceStart() + SECONDS_OF_INTRO;
    // The first mission cuts the intro short. If it is late, the intro ends after 5 seconds, and
    // the wait after it holds the bomb's timer back until the mission begins.
    co_await Until([this, introEnd] { return m_hasKeynote || Time::RealSinceStart() >= introEnd; });
    UiManager->OffIntro();
    if (Own()) EnterOwnCell();
    co_await Until([this] { return m_hasKeynote; });
    m_breathing.Stop();
    UiManager->StartTimer();
    co_await Until([this] { return UiManager->IsSquare; });
    // OnReceiveHitTime may have let the player out already. The insert then fails, and the run
    // isn't started twice.
    if (prisonBreak.insert(PlayerInfo::Inst()->m_UID).second) PrisonBreak(PlayerInfo::Inst()->m_UID);
    co_await RealSeconds(1);
    CamManager->SetCamera(ExplorerZodaRazo_CamManager::OVERVIEW);
    Boss->Object().SetLayerDeep(FREE);
    Bomb->SetLayer(FREE);
    EventHub::BombParticlePosition({0, 0, 0});
}

Routine ExplorerZodaRazo_MainManager::BreathingBomb() {
    constexpr float CYCLE = 0.25f, GROWTH = 0.1f;
    for (float time = 0;; time += Time::Delta()) {
        // Rises and falls in a triangle over half a second: the scale is 1.05 after 0.125 s, 1.1
        // after 0.25 s and 1.05 again after 0.375 s. The loop has no end of its own, so
        // m_breathing must be stopped.
        float inCycle = std::fmod(time, 2 * CYCLE);
        Bomb->SetScale(1 + GROWTH * std::min(inCycle, 2 * CYCLE - inCycle) / CYCLE);
        co_await NextFrame();
    }
}

void ExplorerZodaRazo_MainManager::EnterOwnCell() {
    constexpr glm::vec3 TO_THE_BLAST{0, 0, 1.7f};
    CamManager->SetCamera(ExplorerZodaRazo_CamManager::OWN_CELL);
    Boss->Object().SetLayerDeep(LOCKED_IN);
    Bomb->SetLayer(LOCKED_IN);
    Ref<Ingame_UserObject> own = Own();
    own->Object().SetLayerDeep(FREE);
    own->GotoTargetArea(m_places.ownCell->Position(), m_places.ownCell->Euler(), 0);
    EventHub::BombParticlePosition(m_places.ownCell->Position() + TO_THE_BLAST);
}

void ExplorerZodaRazo_MainManager::BreakOutOnce(uint32_t uid, uint8_t mostSeconds) {
    if (!prisonBreak.insert(uid).second) return;
    UiManager->SetMaxHP(mostSeconds);
    PrisonBreak(uid);
}

Routine ExplorerZodaRazo_MainManager::PrisonBreak(uint32_t uid) {
    if (IsWatching()) UiManager->HideLocks();
    auto found = userObject.find(uid);
    Ref<Ingame_UserObject> user = found == userObject.end() ? nullptr : found->second;
    if (!user) co_return;
    Prison->OpenDoor(Ingame_PrisonObject::DoorOf(user->SlotNumber), CELL_OPENS_BY);
    co_await RealSeconds(1);
    // LoseToBomb stops GameProcess but has no hold on this routine, so the flag ends it here. The
    // user is checked again because the stage can change during the wait.
    if (!user || m_isBlownUp) co_return;
    bool comesTooLate = m_outcomeAt.has_value();  // and doesn't run on with the others
    if (user->Marking)
        user->Marking->ChangeTarget(user->HeadForm(), OVER_THE_HEAD,
                                    CamManager->Get(ExplorerZodaRazo_CamManager::OVERVIEW));
    user->Object().SetLayerDeep(FREE);
    if (user->CellName) user->CellName->Object().SetActive(false);  // the name goes along
    user->ShowNameTag(true);
    // EnterOwnCell has moved the own player to ownCell, so the run has to start again from the
    // cell of the slot.
    user->StandIn(*PlaceOf(m_places.cells, *user));
    EventHub::CharAnimExplorerZodaRazo(RUNS, user->SlotNumber);
    user->GoTo(*PlaceOf(m_places.square, *user), 1);
    co_await RealSeconds(1);
    // When the outcome falls during the run, Verdict may already have sent the user on to the
    // escape, and dancing would replace that run. A user for whom it was decided before this run
    // began dances all the same.
    if (user && (comesTooLate || !m_outcomeAt)) EventHub::CharAnimExplorerZodaRazo(DANCES, user->SlotNumber);
}

// ---- Missions and hit times

void ExplorerZodaRazo_MainManager::StartMission() {
    m_hasKeynote = true;
    Boss->SetState(Ingame_BossObject::PUMPS);
    EventHub::CharAnimExplorerZodaRazo(MISSION_BEGINS, 0);
    startedMission = true;
}

void ExplorerZodaRazo_MainManager::EndMission() {
    startedMission = false;
    BurnNextTorch();
}

void ExplorerZodaRazo_MainManager::OnHitTime(float seconds, Callback<void()> ended) {
    m_hitTimeEnded = std::move(ended);
    UiManager->OnHitTime(seconds);
}

void ExplorerZodaRazo_MainManager::EndHitTime() {
    if (!IsWatching()) BurnNextTorch();
    // Emptied before the call, so it runs once, and the callback may itself start another hit time
    // without having it wiped.
    if (Callback<void()> ended = std::exchange(m_hitTimeEnded, nullptr)) ended();
}

void ExplorerZodaRazo_MainManager::BurnNextTorch() {
    if (Prison) Prison->SetTorchParticle(touchIndex++);  // the stage goes before the song, when the player is led out
}

// ---- What the server says

void ExplorerZodaRazo_MainManager::OnInitialize(uint8_t lockCount, Bytes types, DateTime, DateTime end, uint8_t seconds,
                                                uint8_t) {
    lockTypes = types;
    // Has to be as long as lockTypes, because OpenOwnLocks walks the types and uses the same index
    // here. RecvInitialize passes the count it has read the types with.
    openedLock.assign(lockCount, false);
    bombEndTime = end;
    UiManager->OnReady(seconds, end, lockTypes);
}

void ExplorerZodaRazo_MainManager::OpenOwnLocks(uint8_t locked) {
    bool hasOpened = false;
    for (size_t i = 0; i < lockTypes.size(); ++i) {
        // A set bit means an open lock, and those known to be open are skipped: with lock 0 open
        // already and bits 0 and 1 set, just lockTypes[1] goes to OnUnlock. When nothing new has
        // opened, the UiManager is told of a failure.
        if (!CustomFunction::ReadBit(locked, int(i)) || openedLock[i]) continue;
        openedLock[i] = hasOpened = true;
        UiManager->OnUnlock(lockTypes[i]);
    }
    if (!hasOpened) UiManager->Unlock(false);
}

void ExplorerZodaRazo_MainManager::OnJudge(uint32_t, DateTime end, uint8_t, uint8_t most, Uids uids, Bytes states,
                                           Bytes, Bytes locked) {
    if (m_outcomeAt) return;
    for (size_t i = 0; i < uids.size(); ++i) {
        bool isFree = states[i] == BROKEN_OUT;
        // The others start running at once. The own player goes by way of the UiManager:
        // GameProcess waits for IsSquare and then starts the run. The lists run in parallel, so
        // one index serves them all.
        if (uids[i] != PlayerInfo::Inst()->m_UID) {
            if (isFree) BreakOutOnce(uids[i], most);
        } else if (!UiManager->IsSquare) {
            OpenOwnLocks(locked[i]);
            if (isFree) UiManager->OnSquare(most);
        }
    }
    if (end != bombEndTime && end != DateTime::MinValue()) UiManager->AddTime(bombEndTime = end);
    if (!startedMission) Boss->SetState(Ingame_BossObject::RESTS);
}

// The player's own locks have opened under the finger.
void ExplorerZodaRazo_MainManager::OnReceiveHitTime(uint32_t, DateTime end, uint8_t, uint8_t most, Uids uids,
                                                    Bytes states, Bytes, Bytes locked) {
    if (m_outcomeAt) return;
    for (size_t i = 0; i < uids.size(); ++i) {
        // Only notes the bits and doesn't call OnUnlock, so that the next OnJudge finds these
        // locks in openedLock and doesn't show them a second time.
        if (uids[i] == PlayerInfo::Inst()->m_UID && !UiManager->IsSquare)
            for (size_t lock = 0; lock < openedLock.size(); ++lock)
                if (CustomFunction::ReadBit(locked[i], int(lock))) openedLock[lock] = true;
        if (states[i] == BROKEN_OUT) BreakOutOnce(uids[i], most);
    }
    if (end != DateTime::MinValue()) UiManager->SetTime(bombEndTime = end);
}

// ---- The end

void ExplorerZodaRazo_MainManager::EndLastBeat() {
    // GameProcess would otherwise go on waiting for it and never get the player into the square.
    m_hasKeynote = true;  // perhaps a pause has hidden all missions
    m_areMissionsOver = true;
    UiManager->FreezeBomb();
    Boss->SetState(Ingame_BossObject::IS_TIRED);
}

void ExplorerZodaRazo_MainManager::BombRunsOut() {
    // After the last beat the bomb's clock on the screen no longer counts, though a game over from
    // the server still does.
    if (m_outcomeAt || m_areMissionsOver) return;
    LoseToBomb();
    // This comes back to OnGameOver as well, which passes over it because callByServer is false.
    EventHub::GameOverExplorerZodaRazo(false);
}

void ExplorerZodaRazo_MainManager::OnGameOver(bool callByServer) {
    if (callByServer && !m_outcomeAt) LoseToBomb();
}

void ExplorerZodaRazo_MainManager::LoseToBomb() {
    m_isBlownUp = true;
    m_outcomeAt = Time::RealSinceStart();
    m_process.Stop();
    m_breathing.Stop();
    UiManager->ShowResult(false);
    CamManager->TurnGrey();
    Bomb->Bomb();
    Boss->SetState(Ingame_BossObject::STANDS_STILL);
    EventHub::ChangeGraveStone(0);
}

bool ExplorerZodaRazo_MainManager::IsOutcomeSeen() const {
    return !m_outcomeAt || Time::RealSinceStart() >= *m_outcomeAt + SECONDS_OF_OUTCOME;
}

void ExplorerZodaRazo_MainManager::EndMusic(Callback<void()> shown) {
    // When the bomb has already decided the game, shown is dropped without a call, and
    // IsOutcomeSeen tells when that outcome has had its time.
    if (m_outcomeAt) return;
    m_outcomeAt = Time::RealSinceStart();
    Verdict(std::move(shown));
}

std::vector<Ref<Ingame_UserObject>> ExplorerZodaRazo_MainManager::Trapped() const {
    std::vector<Ref<Ingame_UserObject>> trapped;
    for (const auto& [uid, user] : userObject)
        if (user && Prison->ClosedDoor(Ingame_PrisonObject::DoorOf(user->SlotNumber))) trapped.push_back(user);
    return trapped;
}

Routine ExplorerZodaRazo_MainManager::Verdict(Callback<void()> shown) {
    constexpr double SECONDS_OF_ESCAPE = 2;
    // Taken once before the wait, so a door that opens later changes nothing in the verdict.
    std::vector<Ref<Ingame_UserObject>> trapped = Trapped();
    // A watcher has no Own(), so can't lose, and sees the escape.
    bool isLost = Own() && std::ranges::count(trapped, Own()) > 0;
    UiManager->ShowResult(!isLost);
    if (!isLost) {
        for (const auto& [uid, user] : userObject) {
            if (!user || std::ranges::count(trapped, user)) continue;
            EventHub::CharAnimExplorerZodaRazo(RUNS, user->SlotNumber);
            user->ShowNameTag(false);  // it would fill the screen when they pass the camera
            user->GoTo(*PlaceOf(m_places.escape, *user), SECONDS_OF_ESCAPE);
        }
        Boss->SetState(Ingame_BossObject::IS_BEATEN);
    }
    // The runners need 2 of these 4 seconds, so they have reached their places when the bomb goes
    // off.
    co_await RealSeconds(SECONDS_OF_OUTCOME);
    if (isLost) {
        CamManager->TurnGrey();
        EventHub::ChangeGraveStone(0);
    }
    Bomb->Bomb();
    EventHub::BombExplode();
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_BS_Bomb);
    if (shown) shown();
}
