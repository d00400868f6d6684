/*
 * Puts the dancers of a song on the stage and tells them when to dance. BuildStage turns the user
 * list into avatars with one controller each, sets them on the spots of a layout, hands them their
 * dances and leaves CheckLoading to watch the loads. From then on the slot number is the key:
 * avatars, looks, controllers and footings are all found by it. Commands reach either the whole of
 * m_CharCtrl or only Dancers(), which goes by the users. LoadDanceTable has to come before
 * BuildStage, because LoadDance asks the table how many dances there are.
 */
#include "play/stage/dancers/char_manager_ingame.h"

#include "app/scene_manager.h"
#include "avatar/animation/dance_table.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/body/slime.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_stage.h"
#include "core/screens/ingame_shortcut.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sync_manager.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/model.h"
#include "platform/template/templates.h"
#include "play/loop/play_loop.h"
#include "play/row/mode_row.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/dance_draw.h"
#include "play/stage/dancers/glide.h"
#include "play/stage/light/spotlight_manager.h"
#include "play/stage_records.h"

REFLECT(CharManager_Ingame, GameCast)

bool HasShadowPlayer() {
    return Settings::GetInt("ShadowPlayer") == 1;
}

Ref<CharManager_Ingame> CharManager_Ingame::Find() {
    return Scene::FindFirst<CharManager_Ingame>();
}

void CharManager_Ingame::OnDestroy() {
    GameCast::OnDestroy();
    // The table is a component on an object of its own, so that object has to go, and the ref is
    // checked before it is followed.
    if (m_DanceTable) Scene::Destroy(&m_DanceTable->Object());
    Scene::Destroy(m_DummyTr);
    Scene::Destroy(m_footHold);
}

// The spotlight does it where there is one.
void CharManager_Ingame::OnLateFrame() {
    if (Loading_Dance || SpotlightManager::Inst()) return;
    for (const auto& [slot, avatar] : m_CharDic) {
        Footing& footing = m_footings[slot];
        // Made on first use, and made again in each frame until it has a body. Forget drops the
        // entry along with the dancer.
        if (!footing.HasBody()) footing = Footing::Of(slot, *avatar);
        footing.Correct();
    }
}

// ---- Building

void CharManager_Ingame::LoadDanceTable(float bpm, GAMEMODE mode) {
    m_DanceTable = Scene::Create("DanceTable").Add<DanceTable>();
    m_DanceTable->LoadTable(bpm, mode);
}

void CharManager_Ingame::BuildStage(float bpm) {
    m_BPM = bpm;
    // The order matters: SetPos needs the spots of the layout and the avatar from AddChar, and
    // LoadDance only reaches dancers who already have a controller. CheckLoading isn't awaited, so
    // this returns while the loads are still running.
    ChooseLayout();
    // Puts the spots on the floor: (2, 0.5, 3) becomes (2, 0, 3). UseLayout doesn't do this, so a
    // layout that is put up later keeps its heights.
    for (const Ref<SceneObject>& spot : m_CharPos) spot->SetPosition(spot->Position() * glm::vec3(1, 0, 1));
    for (size_t i = 0; i < m_User.size(); ++i) {
        AddChar(m_User[i], bpm);
        SetPos(m_User[i]->m_SlotNum, SpotOf(*m_User[i], int(i)));
    }
    LoadDance();
    CheckLoading();
    if (m_User.size() > 1) MakeFootHold();
}

bool CharManager_Ingame::IsDuel() const {
    return LoopRules::Of(m_Mode).isDuel;
}

void CharManager_Ingame::ChooseLayout() {
    if (HasShadowPlayer() || IsDuel()) {
        // DummyCount then holds the mark 99, not a number of dancers.
        DummyCount = SINGLE_LAYOUT;
        return UseLayout("Dummy/M_S_Dummy_Single");
    }
    // No users still give layout 1. Eight give layout 6 and a line in the log, and the last two,
    // with index 6 and 7, find no spot and are put at the origin by SetPos.
    DummyCount = std::clamp(int(m_User.size()), 1, 6);
    if (DummyCount != int(m_User.size())) Log::Error("{}.Init(), m_User.Length : {}", Name(), m_User.size());
    UseLayout(fmt::format("Dummy/M_S_Dummy0{}", DummyCount));
}

void CharManager_Ingame::UseLayout(const std::string& name) {
    // The old spots go with their layout, so m_CharPos is filled anew and nothing should hold on
    // to a spot across this call.
    Scene::Destroy(m_DummyTr);
    m_DummyTr = Templates::Create(name);
    m_CharPos = m_DummyTr->Children();
}

int CharManager_Ingame::SpotOf(const UserInfo& user, int index) const {
    // Against a shadow the player gets the top spot, wherever they stand in m_User.
    if (HasShadowPlayer()) return user.IsPlayer() ? 0 : 1;
    return index;
}

Ref<CharCtrl_Ingame> CharManager_Ingame::AddChar(const User& info, float bpm) {
    int slot = info->m_SlotNum;
    // A slot is filled once. A second call returns the dancer who is there and ignores the info
    // and the bpm it was given.
    if (Ref<CharCtrl_Ingame> present = GetCharCtrl(slot)) return present;
    CharInfo& looks = MakeAvatar(*info);
    CharCtrl_Ingame& controller = AddController(looks.Object());
    controller.m_Slot = slot;
    controller.m_Gender = info->Gender;
    controller.m_Figure = info->Figure();
    controller.m_BPM = bpm;
    controller.SetUserInfo(info);
    controller.SetCharInfo(looks);

    m_CharCtrl[slot] = controller;
    m_Mission[slot] = 0;
    // Comes last, so that a mode's override finds the fields set and the dancer already in
    // m_CharCtrl.
    InitController(controller);
    return controller;
}

CharCtrl_Ingame& CharManager_Ingame::AddController(SceneObject& avatar) {
    return avatar.Add<CharCtrl_Ingame>();
}

void CharManager_Ingame::SetPos(int slotNum, int posNum) {
    Ref<SceneObject> avatar = GetAvatar(slotNum);
    if (!avatar) return;
    // The cast makes a negative place huge, so -1 fails the same test as a place past the end.
    // Without a spot the avatar stands at the origin, turned by 180 degrees.
    Ref<SceneObject> spot = size_t(posNum) < m_CharPos.size() ? m_CharPos[size_t(posNum)] : nullptr;
    avatar->SetPosition(spot ? spot->Position() : glm::vec3(0));
    avatar->SetRotation(spot ? spot->Rotation() : FromEuler({0, 180, 0}));
}

void CharManager_Ingame::LoadDance() {
    using enum DANCETYPE;
    // One draw serves both halves, so a number isn't repeated across them before the list runs
    // out. If both lists have 12 dances, the first half takes ten numbers, the second takes the
    // two left over, and the draw then starts afresh for the remaining eight. Each number goes to
    // all dancers, which keeps them in the same dance.
    DanceDraw draw;
    for (int index = 1; index <= 10; ++index)
        SetDances(DANCE1, SUCCESS1, draw.Next(m_DanceTable->DanceCount(DANCE1)), index);
    // These are the slots that Dance(true, n) reaches by adding 10.
    for (int index = 11; index <= 20; ++index)
        SetDances(DANCE2, SUCCESS2, draw.Next(m_DanceTable->DanceCount(DANCE2)), index);
}

void CharManager_Ingame::SetDances(DANCETYPE dance, DANCETYPE success, int danceNum, int index) {
    // Index 3 fills Dance3 and Success3 with the same number, so a success clip belongs to the
    // dance before it. Users without a controller are left out by Dancers().
    for (const Ref<CharCtrl_Ingame>& dancer : Dancers()) {
        dancer->SetDance(dance, fmt::format("Dance{}", index), danceNum, index);
        dancer->SetDance(success, fmt::format("Success{}", index), danceNum, index);
    }
}

std::vector<Ref<CharCtrl_Ingame>> CharManager_Ingame::Dancers() const {
    std::vector<Ref<CharCtrl_Ingame>> dancers;
    for (const User& user : m_User)
        if (Ref<CharCtrl_Ingame> dancer = GetCharCtrl(user->m_SlotNum)) dancers.push_back(dancer);
    return dancers;
}

void CharManager_Ingame::MakeFootHold() {
    m_footHold = Templates::Create("Prefab/foothold_1st");
    // Only the place on the floor comes from the top spot; the height stays that of the template.
    glm::vec3 top = GetTopUserPos();
    m_footHold->SetPosition({top.x, m_footHold->Position().y, top.z});
}

// ---- Loading

// Each load ends by itself, with or without its asset.
Routine CharManager_Ingame::CheckLoading() {
    auto anyDancer = [this](bool (CharCtrl_Ingame::*isLoading)() const) {
        return std::ranges::any_of(m_CharCtrl, [=](const auto& entry) { return (*entry.second.*isLoading)(); });
    };
    // Counts from 1 in the order of the map, not by slot number: slots 2 and 5 alone would get 1
    // and 2.
    int order = 0;
    for (const auto& [slot, looks] : m_CharInfo) looks->PosIndex = ++order;
    // With nobody in the map this is false at once, and so are the waits below, so an empty stage
    // gets through without hanging.
    while (std::ranges::any_of(m_CharInfo, [](const auto& entry) { return entry.second->NowLoading(); }))
        co_await EndOfFrame();
    // Cleared as soon as the bodies are there. Whoever needs the dances as well has to wait for
    // Loading_Dance.
    Loading = false;
    while (anyDancer(&CharCtrl_Ingame::NowLoading)) co_await EndOfFrame();
    // The generic clips are asked for only when the dances are in, and before the last wait, which
    // is there for them. LoadExtras is awaited in between, so a mode can take its time there.
    LoadGenericAnimation();
    co_await LoadExtras();
    while (anyDancer(&CharCtrl_Ingame::NowLoadingGeneric)) co_await EndOfFrame();
    OnLoaded();
    Loading_Dance = false;
}

void CharManager_Ingame::InitSpotlight(bool isBubble) {
    Ref<SpotlightManager> spotlight = SpotlightManager::Inst();
    if (!spotlight) return;
    Ref<StageLoader> stage = StageLoader::Inst();
    // A stage without info counts as one that doesn't stand still.
    bool standsStill = stage->CurrentStageInfo && stage->CurrentStageInfo->InactiveAnimator;
    spotlight->Init(stage->m_Obj, m_CharDic, isBubble, standsStill);
}

void CharManager_Ingame::InactiveCharacters() {
    if (!ModeRow::Of(m_Mode).dancers.canBeSlimes) return;
    Ref<CharInfo> own = PlayersInfo();
    // The player's own looks are told apart by the object, not by the slot.
    for (const auto& [slot, looks] : m_CharInfo)
        if (looks != own) PutSlimeOn(*looks, looks->m_Gender);
}

// ---- Commands

void CharManager_Ingame::Dance(bool isDouble, int danceNum) {
    // Dance 3 as a double is number 13, from the second ten. The number is kept even if nobody is
    // free to dance it.
    m_NowDanceNum = isDouble ? danceNum + 10 : danceNum;
    for (const auto& [slot, dancer] : m_CharCtrl)
        if (DancesNow(*dancer)) dancer->Dance(m_NowDanceNum);
}

void CharManager_Ingame::Dance() {
    for (const auto& [slot, dancer] : m_CharCtrl)
        if (DancesNow(*dancer)) dancer->Dance();
}

bool CharManager_Ingame::DancesNow(const CharCtrl_Ingame& dancer) const {
    return !dancer.m_isZombie;
}

// ---- One dance after the other

// It may begin at any moment of the song.
float CharManager_Ingame::SecondsToNextBeat() const {
    Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
    // Without a loop or a tempo there is no beat to wait for, and the division below needs a tempo
    // above 0.
    if (!loop || m_BPM <= 0) return 0;
    // At 120 bpm, 10.2 seconds in and with no sound delay, 20.4 beats have passed. The next is
    // number 21, 0.6 beats away, which makes 0.3 seconds. Exactly on a beat the answer is 0.
    double beats = (loop->PlayLength() - SyncManager::SoundDelay()) * m_BPM / 60;
    return float((std::ceil(beats) - beats) * 60 / m_BPM);
}

void CharManager_Ingame::HoldDancesToTheBeat() {
    float lead = SecondsToNextBeat();
    for (const auto& [slot, dancer] : m_CharCtrl) dancer->SetLead(lead);
}

int CharManager_Ingame::NextDance() {
    constexpr int DANCES = 10;
    // Turns 0, 1, 2, 3 give dances 1, 11, 2, 12, and turn 19 gives 20, after which it starts again
    // at 1.
    int turn = m_turn++ % (2 * DANCES);
    return turn % 2 * DANCES + turn / 2 + 1;
}

void CharManager_Ingame::DanceInTurns() {
    // The old round is stopped first, or two would give orders side by side. m_turn isn't reset,
    // so the new one goes on with the next dance.
    m_turns.Stop();
    m_turns = TakeTurns();
}

Routine CharManager_Ingame::TakeTurns() {
    constexpr float NEARLY_ALL = 0.95f;  // the rest is the way to the next beat
    constexpr float SHORTEST = 1;
    while (true) {
        int dance = NextDance();
        float length = 0;
        // The lead has to be set before the dancers are told to dance.
        HoldDancesToTheBeat();
        for (const auto& [slot, dancer] : m_CharCtrl) {
            // The first dancer with a length other than 0 sets the pace for everybody.
            if (length == 0 && dancer->ExistAniLength())
                length = dancer->GetAniLength(fmt::format("Dance{}", dance)) +
                         dancer->GetAniLength(fmt::format("Success{}", dance));
            if (IsInStep(*dancer)) dancer->Dance(dance);
        }
        // A dance of 8 seconds and a success of 2 make a wait of 9.5. If nobody knows a length,
        // the wait is one second, so the loop can't spin through the dances.
        co_await Seconds(std::max(length * NEARLY_ALL, SHORTEST));
    }
}

void CharManager_Ingame::PlayAni(const std::string& name, bool isTrigger) {
    // By Dancers(), so characters without a user are left out unless a mode overrides it. The call
    // with a slot looks in m_CharCtrl and can reach them.
    for (const Ref<CharCtrl_Ingame>& dancer : Dancers()) dancer->PlayAni(name, isTrigger, false);
}

void CharManager_Ingame::PlayAniOf(uint32_t uid, const std::string& name, bool isTrigger) {
    for (const Ref<CharCtrl_Ingame>& dancer : Dancers())
        if (dancer->UID() == uid) dancer->PlayAni(name, isTrigger, false);
}

void CharManager_Ingame::PlayAni(const std::string& name, bool isTrigger, int slot) {
    if (Ref<CharCtrl_Ingame> dancer = GetCharCtrl(slot)) dancer->PlayAni(name, isTrigger, false);
}

void CharManager_Ingame::PlayAni() {
    for (const Ref<CharCtrl_Ingame>& dancer : Dancers()) dancer->FacialNormal();
}

void CharManager_Ingame::ChangeAnimationController(bool isGeneric) {
    for (const Ref<CharCtrl_Ingame>& dancer : Dancers()) dancer->ChangeAnimationController(isGeneric, true);
}

void CharManager_Ingame::HideAcc(int type, bool isHide) {
    for (const auto& [slot, looks] : m_CharInfo) looks->HideAcc(type, isHide);
}

void CharManager_Ingame::DisableCharacters() {
    for (const auto& [slot, avatar] : m_CharDic) avatar->SetActive(false);
}

void CharManager_Ingame::FootHoldActive(bool isActive) {
    // A dancer alone on the stage has no foothold.
    if (m_footHold) m_footHold->SetActive(isActive);
}

void CharManager_Ingame::SetFootHoldPos(glm::vec3 pos) {
    if (m_footHold) m_footHold->SetPosition(pos);
}

void CharManager_Ingame::SetResultPosition() {
    // Replaces the song's layout, so GetTopUserPos answers for the result screen from here on. The
    // master gets the first spot and everyone else the second.
    UseLayout("Dummy/M_S_Dummy_Ranking Match Result");
    for (const User& user : m_User) SetPos(user->m_SlotNum, user->m_isMaster ? 0 : 1);
}

void CharManager_Ingame::ChangePlaces(int oldLeader, int newLeader) {
    Ref<SceneObject> falling = GetAvatar(oldLeader), rising = GetAvatar(newLeader);
    if (!rising) return;
    if (!falling) return void(ChangePos(rising));
    // Both places are read before either avatar moves. The opposite signs make the two bow to
    // different sides.
    glm::vec3 front = falling->Position(), back = rising->Position();
    RunningAs as(this);
    Glide(falling, back, 1);
    Glide(rising, front, -1);
}

Routine CharManager_Ingame::ChangePos(Ref<SceneObject> newLeader) {
    co_await Glide(newLeader, GetTopUserPos(), 1);
}

// ---- Leaving

void CharManager_Ingame::ImplementRemoveUser() {
    GameCast::ImplementRemoveUser();
    if (IsDuel() && m_User.size() == 1) OnOneLeft();  // the opponent had left before the launch
}

void CharManager_Ingame::OnCastChanged() {
    if (Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>()) loop->UpdateTopSlot();
}

void CharManager_Ingame::Forget(int slot) {
    GameCast::Forget(slot);
    // Otherwise the loops over m_CharCtrl would still give orders to a dancer who has left.
    m_CharCtrl.erase(slot);
    m_footings.erase(slot);
}

void CharManager_Ingame::OnOneLeft() {
    // An observer isn't one of the two, so the exit button isn't for them.
    if (PlayerInfo::Inst()->IsObserver() || !UIManager::Inst()) return;
    if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(UITYPE::INGAME_SHORTCUT))
        screen->GetInChildren<Ingame_Shortcut>(true)->SetActive_Exit(true);
}

// ---- Look-ups

Ref<CharCtrl_Ingame> CharManager_Ingame::GetCharCtrl(int slot) const {
    return m_CharCtrl.get(slot);
}

Ref<CharCtrl_Ingame> CharManager_Ingame::DancerOf(uint32_t uid) const {
    for (const auto& [slot, dancer] : m_CharCtrl)
        if (dancer->UID() == uid) return dancer;
    return nullptr;
}

glm::vec3 CharManager_Ingame::GetWinnerPosition(int slot) const {
    Ref<SceneObject> avatar = GetAvatar(slot);
    return avatar ? avatar->Position() : glm::vec3(0);
}

glm::vec3 CharManager_Ingame::GetTopUserPos() const {
    // Of the layout that is up now. The foothold and ChangePos both aim here.
    return m_CharPos.empty() ? glm::vec3(0) : m_CharPos[0]->Position();
}
