/*
 * Gives one avatar its animator, controllers and clips. An Init must run first, since the clip
 * requests read m_Table; the clips then go to one of two shelves, m_humanoid for the dances and
 * m_generic for a mode's own poses, and IsGeneric tells which of them moves the body. Speeds
 * gather in m_AniSpeed and reach the animator through ChangeSpeed, or through Mover() when the
 * skeleton is replaced.
 */
#include "avatar/animation/animation_manager.h"
#include "avatar/animation/dance_table.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/template/templates.h"
#include "play/row/mode_row.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/clip_shelf.h"
#include "room/emotes/emotion_manager.h"

// The rows of the poses between dances name no tempo.
static constexpr float POSES_BPM = 120;
// The tables list a figure once more, so much further on, for when its partner is grown up.
static constexpr int WITH_ADULT_PARTNER = 8;

static std::shared_ptr<ABInfo> BundleOfDance(const DanceTable::Dance& dance, bool isLeft = true) {
    // A missing dance becomes a null bundle, which is still passed on to the shelf.
    if (!dance) return nullptr;
    return isLeft ? dance->m_ABInfo : dance->m_ABInfo2;
}

static std::shared_ptr<ABInfo> BundleOfClip(const ModeClip& clip, const CharCtrl_Ingame& dancer,
                                            const DanceTable& table) {
    using enum ModeClip::Source;
    std::shared_ptr<AniInfo_Base> motion;
    switch (clip.source) {
        case Dance:
            return BundleOfDance(table.GetAddDance(clip.type, dancer.m_Figure));
        case BySide:
            return BundleOfDance(table.GetAddDance(clip.type, dancer.m_Figure), dancer.m_isLeft);
        case ByCouple: {
            // With an adult partner, figure number 3 is looked up as 11; the side then picks one
            // of the dance's two bundles.
            auto figure = FIGURE(int(dancer.m_Figure) + (dancer.m_partnerIsAdult ? WITH_ADULT_PARTNER : 0));
            return BundleOfDance(table.GetAddDance(clip.type, figure), dancer.m_isLeft);
        }
        case Ready:
            return BundleOfDance(table.GetReadyDance(clip.type, 0, dancer.m_Gender));
        case Motion:
            motion = AnimationManager::GetNormalAniInfo(dancer.m_Figure, clip.name);
            break;
        case Emote:
            motion = EmotionManager::Inst()->GetEmotionAniInfo(clip.name, dancer.m_Figure);
            break;
    }
    return motion ? motion->ABInfo : nullptr;
}

void CharCtrl_Ingame::Init() {
    // Finding the table also lets OnLateFrame begin to watch for a new skeleton.
    m_Table = Scene::FindFirst<DanceTable>();
    Mover();
    if (m_Figure == FIGURE::NONE) return;
    Mark();
    FacialNormal();
}

// An avatar whose clothes come late gets a new skeleton with them, and goes on where the old one was.
Animator& CharCtrl_Ingame::Mover() const {
    Ref<CharInfo> looks = Object().Get<CharInfo>();
    Ref<SceneObject> body = looks ? looks->GetCharRnd()->GetBody() : nullptr;
    SceneObject& moved = body ? *body : Object();  // without a skeleton it dances unseen
    if (m_Animator && &m_Animator->Object() == &moved) return *m_Animator;

    // The old animator is kept at hand until its state has been copied below.
    Ref<Animator> old = std::exchange(m_Animator, moved.GetOrAdd<Animator>());
    if (Ref<SceneObject> floor = body ? body->FindDeep("Bip01 Footsteps") : nullptr)
        Templates::Create("BIP/Shadow", floor)->SetLayerDeep(body->Layer());
    const std::shared_ptr<AnimatorOverride>& controller = (IsGeneric ? m_generic : m_humanoid)->Controller();
    // Before SetBase there is nothing to play; UseController puts the controller in afterwards.
    if (!controller->Base()) return *m_Animator;
    m_Animator->SetController(controller);
    // The values belong to the animator, so a new one needs them all again.
    for (const auto& [name, value] : m_AniSpeed) m_Animator->SetFloat(name, value);
    if (old) m_Animator->Play(old->CurrentState().name, 0, old->CurrentState().time);
    // Applies the copied pose at once, before the animator is disabled for a figure that must stay
    // still.
    m_Animator->Advance(0);
    m_Animator->SetEnabled(!m_isStill);
    return *m_Animator;
}

void CharCtrl_Ingame::OnLateFrame() {
    if (m_Table) Mover();  // while the old skeleton is still there
}

void CharCtrl_Ingame::UseController(const std::string& animatorName) {
    // Runs first because it finds the table and the animator; the qualified name keeps a
    // subclass's Init out.
    CharCtrl_Ingame::Init();
    m_humanoid->SetBase("AniCtrl/" + animatorName);
    Mover().SetController(m_humanoid->Controller());
}

void CharCtrl_Ingame::Init(const std::string& animatorName, GAMEMODE mode) {
    UseController(animatorName);
    RequestPoses(mode);
}

void CharCtrl_Ingame::InitNoneStopAnimator(const std::string& animatorName, GAMEMODE mode) {
    CharCtrl_Ingame::Init(animatorName, mode);
}

void CharCtrl_Ingame::Init_NPC(GAMEMODE mode) {
    m_isZombie = true;
    UseController("ClassicDance");
    LoadGenericAnimation(mode, true, true);
}

void CharCtrl_Ingame::RequestPoses(GAMEMODE mode) {
    const ModeDancers& dancers = ModeRow::Of(mode).dancers;
    if (m_Figure == FIGURE::NONE || !dancers.havePoses) return;
    FIGURE role = m_Figure;
    // The role picks only the mode's own clips: without a user, or with a MeetingGender other than
    // 1, it is F2, while Ready goes by gender and the Fail clips by the figure itself.
    if (dancers.danceByGender) role = m_userInfo && m_userInfo->MeetingGender == 1 ? FIGURE::M1 : FIGURE::F2;
    for (const ModeClip& clip : dancers.clips)
        RequestClip(BundleOfDance(m_Table->GetAddDance(clip.type, role)), clip.slot);
    RequestClip(BundleOfDance(m_Table->GetReadyDance(DANCETYPE::READY, 0, m_Gender)), "Ready");
    RequestClip(BundleOfDance(m_Table->GetFailDance(DANCETYPE::FAIL1, m_Figure)), "Fail1");
    RequestClip(BundleOfDance(m_Table->GetFailDance(DANCETYPE::FAIL2, m_Figure)), "Fail2");
    // A song of 150 gives 1.25; without a tempo no speed is recorded.
    if (m_BPM > 0) m_AniSpeed["PoseSpeed"] = m_BPM / POSES_BPM;
}

void CharCtrl_Ingame::SetDance(DANCETYPE type, const std::string& clipName, int danceNum, int index) {
    DanceTable::Dance dance = m_Table->GetDance(type, danceNum);
    if (!dance) return Log::Error("댄스가 없습니다. SetDance : {}, {}", EnumName(type), danceNum);
    // A dance made for 120 runs at 1.25 in a song of 150, so 10 seconds last 8 below; if either
    // tempo is unknown the speed is 1.
    float speed = dance->m_StandardBPM > 0 && m_BPM > 0 ? m_BPM / float(dance->m_StandardBPM) : 1;
    bool isDance = type == DANCETYPE::DANCE1 || type == DANCETYPE::DANCE2;
    bool isSuccess = type == DANCETYPE::SUCCESS1 || type == DANCETYPE::SUCCESS2;
    if (isDance) m_AniSpeed.emplace(fmt::format("DanceSpeed{}", index), speed);
    if ((isDance || isSuccess) && dance->m_ABInfo)
        m_AniLengthList.emplace(clipName, m_Table->GetDanceLength(dance->m_ABInfo->AssetName) / speed);
    RequestClip(dance->m_ABInfo, clipName);
}

void CharCtrl_Ingame::LoadGenericAnimation(GAMEMODE gamemode, bool isLeft, bool isNPC) {
    // Set before the clips are chosen, since BundleOfClip reads the side from here.
    m_isLeft = isLeft;
    // Some modes begin with their dances although they have a generic controller.
    ChangeSpeed();
    const ModeDancers& dancers = ModeRow::Of(gamemode).dancers;
    // NPCs take their own set if the row has one, else the common one; with neither, m_generic is
    // left as it is.
    const std::optional<GenericClips>& generic =
        isNPC && dancers.genericOfNpcs ? dancers.genericOfNpcs : dancers.generic;
    if (!generic) return;
    m_generic->SetBase(generic->controller);
    for (const ModeClip& clip : generic->clips) {
        // The couple's lookup on the next line depends on this, so it is refreshed first.
        if (clip.source == ModeClip::Source::ByCouple && m_userInfo) m_partnerIsAdult = m_userInfo->m_partnerIsAdult;
        RequestGenericClip(BundleOfClip(clip, *this, *m_Table), clip.slot);
    }
}

void CharCtrl_Ingame::RequestClip(std::shared_ptr<ABInfo> bundle, const std::string& clipName) {
    m_humanoid->Request(std::move(bundle), clipName);
}

void CharCtrl_Ingame::RequestGenericClip(std::shared_ptr<ABInfo> bundle, const std::string& clipName) {
    m_generic->Request(std::move(bundle), clipName);
}

bool CharCtrl_Ingame::NowLoading() const {
    return m_humanoid->IsLoading();
}

bool CharCtrl_Ingame::NowLoadingGeneric() const {
    return m_generic->IsLoading();
}

float CharCtrl_Ingame::GetAniLength(const std::string& name) const {
    auto found = m_AniLengthList.find(name);
    return found == m_AniLengthList.end() ? 0 : found->second;
}

// Both controllers move the same skeleton.
void CharCtrl_Ingame::ChangeAnimationController(bool isGeneric, bool playReady) {
    // Set before Mover(), which chooses the controller by it when it meets a new skeleton.
    IsGeneric = isGeneric;
    Mover().SetController((isGeneric ? m_generic : m_humanoid)->Controller());
    if (isGeneric) return;
    ChangeSpeed();
    if (playReady && m_isBubble) Ready();
}

void CharCtrl_Ingame::ChangeSpeed() {
    for (const auto& [name, value] : m_AniSpeed) Mover().SetFloat(name, value);
}

void CharCtrl_Ingame::SetLead(float seconds) {
    // Kept among the speeds, though it is in seconds, so that a new skeleton gets it too.
    Mover().SetFloat("Lead", m_AniSpeed["Lead"] = seconds);
}
