/*
 * Leads the meeting on the screen: it knows who has which role, whom the player dances with, which
 * label is up, and how the vote ends. RecvMeetingInit fills the maps of roles, uids and slots that
 * the other meeting classes ask through Inst. During the song MoveOn changes the partner and
 * announces it, and SetLabel names the turn. CheckVoting then runs the vote, the arrows and the
 * closing picture in order. Leavers stay in the maps and are noted in m_left, by which the meeting
 * may end early.
 */
#include "modes/meeting/hud/meeting_mode_ui.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "modes/meeting/dancers/char_ctrl_meeting.h"
#include "modes/meeting/hud/meeting_mode_heart_effect.h"
#include "modes/meeting/hud/meeting_mode_result.h"
#include "modes/meeting/hud/meeting_mode_vote.h"
#include "modes/meeting/stage/camera_ctrl_meeting.h"
#include "modes/outcome/song_screens.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "social/friends/msn_manager.h"

REFLECT(MeetingMode_UI, Component,
        FIELDS(m_LabelSprite, m_LabelGrowSprite_Obj, m_MaleLabel, m_FemaleLabel, m_Vote, m_Result))

constinit Ref<MeetingMode_UI> MeetingMode_UI::m_Inst;

using Type = MeetingGenderType;
using Sprites = ResourcesFileDefine::InGame_Meeting;
using MeetingTurns::IsMan, MeetingTurns::IsWoman;

void MeetingMode_UI::OnCreate() {
    m_Inst = this;
    EventHub::OnRecvMeetingInit.Add(this, &MeetingMode_UI::RecvMeetingInit);
    EventHub::OnDisconnectUser.Add(this, &MeetingMode_UI::RemoveUser);
    m_MaleLabel->SetText("");
    m_FemaleLabel->SetText("");
    SetLabel(MeetingModeLabelType::None);
}

void MeetingMode_UI::OnStart() {
    // Made only at the start, which is why the methods that use it check for it first.
    m_HeartEffect = Templates::Create("Prefab/Meeting_HeartEffect")->Get<MeetingMode_HeartEffect>();
}

void MeetingMode_UI::OnDestroy() {
    // The effect and the backdrop are created without this object as parent and are destroyed here
    // by hand.
    if (m_HeartEffect) Scene::Destroy(m_HeartEffect->Object());
    Scene::Destroy(m_BackgroungUI);
}

// ---- Who is who

void MeetingMode_UI::RecvMeetingInit(uint32_t male1, uint32_t male2, uint32_t male3, uint32_t female1, uint32_t female2,
                                     uint32_t female3) {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    int role = 0;
    for (uint32_t uid : {male1, male2, male3, female1, female2, female3}) {
        // The position of the uid in the list is the role, so the third man is 2 and the first
        // woman 3. emplace keeps the uid of an earlier init.
        Type type = m_TypeToUID.emplace(Type(role++), uid).first->first;
        auto user = dancers ? dancers->UserOf(uid) : nullptr;
        // Someone without an avatar counts as gone from the beginning, but still gets a slot if
        // the user is known.
        if (!user || !dancers->GetAvatar(user->m_SlotNum)) m_left.insert(type);
        if (!user) continue;
        m_TypeToSlot[type] = user->m_SlotNum;
        if (user->IsPlayer()) m_isGenderType = type;
    }
    bool isMan = IsMan(m_isGenderType);
    // The glow belongs to the turn in which the other sex proposes, so a man gets the women's.
    m_LabelGrowSprite_Obj->SetSpriteName(isMan ? Sprites::Propose_FemaleGlow : Sprites::Propose_MaleGlow);
    m_LabelGrowSprite_Obj->SetSize(isMan ? 426 : 423, 188);
    m_LabelGrowSprite_Obj->Object().SetActive(false);
    m_isInit = true;
    // Sets the first partner and tells the listeners; it needs the player's role from the loop
    // above.
    MoveOn(0);
    // Those missing from the start may already be all the men or all the women.
    EndWithoutCouples();
}

Type MeetingMode_UI::GetType(int slot) const {
    // The entry outlives the dancer's leaving, so the role of a slot can be asked for while others
    // still clean up.
    auto found = std::ranges::find(m_TypeToSlot, slot, [](const auto& entry) { return entry.second; });
    return found == m_TypeToSlot.end() ? Type::None : found->first;
}

Type MeetingMode_UI::GetTypeOf(uint32_t uid) const {
    auto found = std::ranges::find(m_TypeToUID, uid, [](const auto& entry) { return entry.second; });
    return found == m_TypeToUID.end() ? Type::None : found->first;
}

uint32_t MeetingMode_UI::GetUID(Type type) const {
    auto found = m_TypeToUID.find(type);
    return found == m_TypeToUID.end() ? 0 : found->second;
}

int MeetingMode_UI::GetSlot(Type type) const {
    auto found = m_TypeToSlot.find(type);
    // A role without a slot gets the largest int and not 0, which could be taken for a real slot.
    return found == m_TypeToSlot.end() ? std::numeric_limits<int>::max() : found->second;
}

void MeetingMode_UI::RemoveUser(int slot) {
    if (Type type = GetType(slot); type != Type::None) {
        m_left.insert(type);
        // The vote knows the dancers by uid, which is still in the map.
        m_Vote->RemoveUser(GetUID(type));
    }
    EndWithoutCouples();
}

// Without a man or without a woman there is no meeting any more.
void MeetingMode_UI::EndWithoutCouples() {
    constexpr int HALF = 3;
    // Three of one sex have to be gone. Two men and two women who have left do not end it.
    bool isOver = std::ranges::count_if(m_left, IsMan) == HALF || std::ranges::count_if(m_left, IsWoman) == HALF;
    // The check for the end keeps a further departure from ending the game twice.
    if (Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>(); isOver && loop && !loop->HasEnded()) loop->EndEarly();
}

// ---- The song

void MeetingMode_UI::MoveOn(int moves) {
    // Partner and stand follow from the role and the total of moves, so the same number can be
    // given again without moving on.
    m_NowPartnerType = MeetingTurns::PartnerOf(m_isGenderType, moves);
    if (m_HeartEffect) m_HeartEffect->StandAt(MeetingTurns::StandOf(m_isGenderType, moves));
    EventHub::RecvMeetingChangePartner(m_NowPartnerType);
}

void MeetingMode_UI::SetLabel(MeetingModeLabelType type) {
    struct Look {
        const char* sprite;
        int width, height;
    };
    // Indexed by MeetingModeLabelType, so the rows have to keep the order of the enum.
    static constexpr Look LOOKS[] = {{"", 1, 1},
                                     {Sprites::Propose_Male, 386, 144},
                                     {Sprites::Propose_Female, 386, 144},
                                     {Sprites::CoupleMissin, 399, 141},
                                     {Sprites::CoupleChange, 342, 93},
                                     {Sprites::VoteLabel_Start, 652, 115},
                                     {Sprites::VoteLabel_Result, 464, 115},
                                     {Sprites::VoteLabel_Name, 500, 108}};
    const Look& look = LOOKS[size_t(type)];
    m_LabelSprite->SetSpriteName(look.sprite);
    m_LabelSprite->SetSize(look.width, look.height);
    // It marks the turn in which others propose to the player.
    bool isWooed = (type == MeetingModeLabelType::Propose_Male && IsWoman(m_isGenderType)) ||
                   (type == MeetingModeLabelType::Propose_Female && IsMan(m_isGenderType));
    m_LabelGrowSprite_Obj->Object().SetActive(isWooed);
}

void MeetingMode_UI::SetMissionCount(uint32_t mission) {
    if (m_HeartEffect) m_HeartEffect->SetMissionCount(mission);
}

void MeetingMode_UI::HideHeartEffect() {
    if (m_HeartEffect) m_HeartEffect->Hide();
}

// ---- The vote

Routine MeetingMode_UI::CheckVoting() {
    // The steps depend on each other: the vote must be over before the arrows can show it, and the
    // arrows must be gone before the couple appears. The camera is optional at each step.
    m_Cam = Scene::FindFirst<CameraCtrl_Meeting>();
    if (m_Cam) m_Cam->VoteCam();
    HideHeartEffect();
    SetLabel(MeetingModeLabelType::VoteStart);
    Vote();
    // Vote only starts the voting, so its end has to be waited for here.
    co_await Until([this] { return !m_Vote->IsVoting(); });
    co_await Seconds(1);

    SetLabel(MeetingModeLabelType::VoteResult);
    if (m_Cam) m_Cam->ArrowResultCam();
    // Men first, then women, which is the order of the stands in SetPos. Empty entries stay in, or
    // those after them would slip to the wrong stand.
    std::vector<Ref<CharCtrl_Meeting>> all = Dancers(true), women = Dancers(false);
    all.insert(all.end(), women.begin(), women.end());
    m_Result->SetPos(all);
    co_await Seconds(0.5);
    co_await m_Result->PlayLine();
    co_await Seconds(5);
    if (m_isGenderType == Type::None) co_return;  // who watches has seen it all

    m_Result->HideArrow();
    // The player has chosen m_SelectPartner; a couple needs that one to have chosen the player as
    // well.
    bool isSuccess = m_Result->IsSelectMe(m_SelectPartner);
    SetLabel(isSuccess ? MeetingModeLabelType::Ceremony : MeetingModeLabelType::None);
    CoupleSuccess(isSuccess);
    if (m_Cam) m_Cam->ResultCamera();
    co_await Seconds(3);
}

// GetSlot gives a number that belongs to nobody when the role has no slot, and the result is then
// empty.
Ref<CharCtrl_Meeting> MeetingMode_UI::Dancer(Type type) const {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    return dancers ? dancers->GetCharCtrl(GetSlot(type)).As<CharCtrl_Meeting>() : nullptr;
}

// By their numbers. Those who have left are none.
std::vector<Ref<CharCtrl_Meeting>> MeetingMode_UI::Dancers(bool areMen) const {
    if (areMen) return {Dancer(Type::Male1), Dancer(Type::Male2), Dancer(Type::Male3)};
    return {Dancer(Type::Female1), Dancer(Type::Female2), Dancer(Type::Female3)};
}

void MeetingMode_UI::Vote() {
    if (!CharManager_Ingame::Find())
        return Log::Error("캐릭터 매니저가 없습니다. : {0} {1}", EnumName(SceneManager::NowScene()), "StartVote");
    // Made transparent instead of being switched off, so the board's object stays active.
    if (Ref<SceneObject> board = UIManager::Inst()->UIObj(UITYPE::MEETING_SCORE)) board->Get<Panel>()->SetAlpha(0);
    ShowSongScreens(false);
    m_LabelSprite->Object().SetLocalPosition({0, 304, 0});  // where the song's name was
    bool isMan = IsMan(m_isGenderType);
    // The candidates come first, then the player's own side. An onlooker is not a man and so gets
    // the men as the first list.
    m_Vote->StartVote(Dancers(!isMan), Dancers(isMan));
}

// ---- The outcome

void MeetingMode_UI::CoupleSuccess(bool isSuccess) {
    // Everybody is taken far out of sight, and only the one or two of the closing picture are
    // brought back.
    constexpr glm::vec3 AWAY{500'000, 0, 0};
    for (bool areMen : {true, false})
        for (const Ref<CharCtrl_Meeting>& dancer : Dancers(areMen))
            if (dancer) dancer->Object().SetPosition(AWAY);
    // If the chosen one has left by now, the player is shown alone in spite of the success.
    Ref<CharCtrl_Meeting> own = Dancer(m_isGenderType), chosen = isSuccess ? Dancer(m_SelectPartner) : nullptr;
    if (!own) return;
    if (!chosen) return ShowAlone(*own);
    bool isMan = IsMan(m_isGenderType);
    // ShowCouple takes the man first, whichever of the two is the player.
    ShowCouple(isMan ? *own : *chosen, isMan ? *chosen : *own);
}

void MeetingMode_UI::HideStage(const char* backdrop) {
    EventHub::HideNameTag(true);
    // Kept so that OnDestroy can remove it.
    m_BackgroungUI = Templates::Create(backdrop);
    // The stage goes to the hidden layer and is not unloaded; the backdrop takes its place.
    StageLoader::Inst()->SetLayer(Layers::Index(GameLayers::HIDDEN));
}

void MeetingMode_UI::ShowCouple(CharCtrl_Meeting& man, CharCtrl_Meeting& woman) {
    constexpr float ASIDE = 0.4f;
    HideStage("Prefab/Meeting_SBackground");
    m_LabelSprite->Object().SetLocalPosition({0, -205, 0});  // they jump for joy
    m_MaleLabel->SetText(man.m_RealName());
    m_FemaleLabel->SetText(woman.m_RealName());
    // The two stand 0.8 apart around the middle, both turned by 180 degrees.
    man.SetPosImmediately({-ASIDE, 0, 0}, FromEuler({0, 180, 0}));
    man.Success(true);
    woman.SetPosImmediately({ASIDE, 0, 0}, FromEuler({0, 180, 0}));
    woman.Success(false);
    // Only the man's side asks, so a couple makes one request and not two, and none if they are
    // friends already.
    bool asksForFriendship = IsMan(m_isGenderType) && !MSNManager::Inst()->CheckIsFriend(woman.m_RealName());
    if (asksForFriendship) MSNManager::Inst()->AddFriend(woman.m_RealName());
    SoundManager::Inst()->PlaySE(eSoundEffect::Meeting_Success);
}

void MeetingMode_UI::ShowAlone(CharCtrl_Meeting& dancer) {
    HideStage("Prefab/Meeting_FBackground");
    // Alone, the dancer takes the middle, facing the same way as a couple would.
    dancer.SetPosImmediately({0, 0, 0}, FromEuler({0, 180, 0}));
    dancer.Fail();
    SoundManager::Inst()->PlaySE(eSoundEffect::Meeting_Fail);
}
