/*
 * Sets up an avatar's renderer and face, and keeps its identity, titles, name tag and heights up
 * to date. Events for names, titles, skins and downloads reach each avatar that listens, so the
 * handlers that carry a uid compare it with their own before they change anything. A changed name
 * or title is stored first and the tag is redrawn from the stored fields. Most other methods pass
 * a question or an order on to CharRnd or to CharAni, which is looked up when first needed.
 */
#include "avatar/model/char_info.h"

#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/animation/faces/facial_ani.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "avatar/model/title_manager.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_looks.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

REFLECT(CharInfo, Component)

void CharInfo::OnCreate() {
    Layer = Object().Layer();
    m_RndScript = Object().Add<CharRnd>();
    m_RndScript->Init(this);
    Object().Add<FacialAni>();
    EventHub::OnDownloadAsset.Add(this, &CharInfo::DownloadAsset);
    EventHub::OnChangeFamName.Add(this, &CharInfo::ChangeFamName);
    EventHub::OnChangeNickName.Add(this, &CharInfo::ChangeNickName);
    EventHub::OnRefreshSkin.Add(this, &CharInfo::OnRefreshSkin);
    if (SceneManager::NowScene() == SCENE::WAITINGROOM) EventHub::OnChangeTitle.Add(this, &CharInfo::ChangeTitle);
}

// CharCtrl adds the driver after this component exists, so it can't be fetched in OnCreate. A
// failed search isn't remembered: the next call looks again.
Ref<CharAni> CharInfo::GetCharAni() const {
    if (!m_CharAni) m_CharAni = Object().Get<CharAni>();
    return m_CharAni;
}

void CharInfo::SetUID(uint32_t uid) {
    m_UID_ = uid;
    // The flag is only ever raised here; a later uid of someone else doesn't lower it.
    if (auto player = PlayerInfo::Inst(); player && player->m_UID == uid) m_Player = true;
}

bool CharInfo::ObjectLoading() const {
    return m_RndScript && m_RndScript->NowLoading();
}

bool CharInfo::IsFailAnimationLoading() const {
    // The call on the left fills m_CharAni, which is why the right side may read the field
    // directly. The two rare checks below rely on the same order.
    return GetCharAni() && m_CharAni->FailAnimationLoading;
}

void CharInfo::RunRareAni(const std::string& rare1, const std::string& rare2) {
    // Dancers on a stage have no CharCtrl and are not turned. The driver, however, must be there.
    if (auto mover = Object().Get<CharCtrl>()) mover->SetDir({0, 0, -1});
    GetCharAni()->Ready_RareAni(rare1, rare2);
}

bool CharInfo::IsReadyRareAni() const {
    return GetCharAni() && m_CharAni->isReadyRareAni;
}

bool CharInfo::IsPlayRareAni() const {
    return GetCharAni() && m_CharAni->isPlayRareAni;
}

void CharInfo::ClearListRareObjectAnimator() {
    m_RndScript->ClearListRareObjectAnimator();
}

void CharInfo::SetCoule(bool isSender, int poseID, FIGURE targetFigure) {
    m_isCouple = true;
    m_isSender = isSender;
    m_poseID = poseID;
    m_targetFigure = targetFigure;
}

void CharInfo::PlayCoupleAnimation() {
    GetCharAni()->PlayAni(AniState::CouplePage, false, true);
    Show();
    ShowOrRemoveNameTag();
}

void CharInfo::RefreshNametag() {
    m_RndScript->NameTag(*this);
}

void CharInfo::ShowOrRemoveNameTag() {
    if (NameTag)
        RefreshNametag();
    else
        m_RndScript->RemoveNameTag();
}

void CharInfo::ChangeFamName(uint32_t uid, const std::string& name) {
    // Compared with the family's id, not the avatar's, so all members on the screen take the new
    // name.
    if (uid != FamUID) return;
    FamName = name;
    ShowOrRemoveNameTag();
}

void CharInfo::ChangeNickName(uint32_t uid, const std::string& name) {
    if (uid != m_UID_) return;
    m_NickName = name;
    ShowOrRemoveNameTag();
}

void CharInfo::SetTitleID(int id1, int id2, int id3) {
    m_TitleID1 = id1;
    m_TitleID2 = id2;
    m_TitleID3 = id3;
    m_TitleString.clear();
    // Words that are missing are skipped along with their space: "Happy", none and "Dancer" become
    // "Happy Dancer".
    for (const auto& word : TitleManager::Compose(id1, id2, id3))
        if (word) m_TitleString += (m_TitleString.empty() ? "" : " ") + *word;
}

// Puts the title into the place after the last one taken: ids 5, 0, 0 and a new 7 give 5, 7, 0.
// With the third place taken, nothing changes.
void CharInfo::AddTitle(const TitleInfo& info) {
    if (m_TitleID3 != 0) return;
    if (m_TitleID2 != 0)
        SetTitleID(m_TitleID1, m_TitleID2, info.id);
    else if (m_TitleID1 != 0)
        SetTitleID(m_TitleID1, info.id, 0);
    else
        SetTitleID(info.id, 0, 0);
    RefreshNametag();
}

void CharInfo::ChangeTitle(uint32_t uid, int id1, int id2, int id3) {
    if (uid != m_UID_) return;
    SetTitleID(id1, id2, id3);
    RefreshNametag();
}

void CharInfo::EventBalloon(int id) {
    SpeechBalloonID = id;
    m_RndScript->EventBalloon(id);
}

// Takes the CharRnd method to ask as a pointer, so the three heights share one loading check and
// one head height. A result of 0 means not known yet.
float CharInfo::HeightWith(float (CharRnd::*ofItems)() const) const {
    if (!m_RndScript || NowLoading()) return 0;
    return (*m_RndScript.*ofItems)() + CustomFunction::GetDefaultHeadHeight(m_Figure);
}

float CharInfo::MaxHeight() const {
    return HeightWith(&CharRnd::m_MaxHeight);
}

float CharInfo::MaxHeight_Now() const {
    return HeightWith(&CharRnd::m_MaxHeight_ContainRide);
}

float CharInfo::MaxHeight_ViewPort() const {
    return HeightWith(&CharRnd::m_MaxHeight_CameraViewPort);
}

float CharInfo::FaceHeight() const {
    constexpr float EYES_OVER_BONE = 0.2f;
    // Null while loading, and also when the renderer has no head to give; both end as 0. A head
    // bone at 1.3 puts the face at 1.5.
    Ref<SceneObject> head = m_RndScript && !NowLoading() ? m_RndScript->m_headHeight() : nullptr;
    return head ? head->Position().y + EYES_OVER_BONE : 0;
}

float CharInfo::ShoesHeight() const {
    return m_RndScript->ShoesHeight();
}

float CharInfo::MoveHeight() const {
    return m_RndScript->MoveBIPHeight();
}

void CharInfo::ChangeScale(float scale) {
    m_RndScript->ChangeScale(scale);
}

void CharInfo::ChangeTransformChar(bool isOn) {
    m_RndScript->ChangeTransformChar(isOn);
}

void CharInfo::ChangeTransformObj(bool isOn, bool activeCharacter) {
    m_RndScript->ChangeTransformObj(isOn, activeCharacter);
}

void CharInfo::InactiveItems() {
    m_RndScript->InactiveItems();
    // Only a dancer on a stage has this component; elsewhere the renderer's part is all.
    if (Ref<CharCtrl_Ingame> dancer = Object().Get<CharCtrl_Ingame>()) dancer->AnimatorReset();
}

void CharInfo::SetCollder(bool isOn) {
    m_RndScript->SetCollder(isOn);
}

void CharInfo::OnRefreshSkin() {
    m_RndScript->RefreshSkin();
}
