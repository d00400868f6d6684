/*
 * Lets players try on and equip the skin, pose and background of their card, and puts on what any
 * opened card wears. RefreshUI comes first and shows the skin; SlideInBackground and SlideInPose
 * follow for the stage and the avatar. Whether worn or tapped, an item goes through TryOn, which
 * loads pictures, a stage model or an animation. Close stops and releases all of it.
 */
#include "social/profile/profile_item_shop.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "social/profile/character_info_ui.h"
#include "social/profile/character_infomation.h"

REFLECT(ProfileItemShop, DecorationBrowser, FIELDS(m_Background, m_BackMask, m_CharWin, TweenWindow),
        METHODS(PoseTap, SkinTap, BackgroundTap))
REFLECT(DecorationItemSlot, DecorationSlot)

static const CharacterInfomation& Card() {
    return *CharacterInfo_UI::Inst()->Info();
}

static const ProfileItemInfo* FindItem(uint32_t id) {
    return ItemManager::Item()->GetProfileItemInfo(int(id));
}

void ProfileItemShop::OnCreate() {
    DecorationBrowser::OnCreate();
    AddShelf(COUPLE_TYPE::Pose, "cha_item_menu02");
    AddShelf(COUPLE_TYPE::Skin, "cha_item_menu03");
    AddShelf(COUPLE_TYPE::Background, "cha_item_menu04");
    // Runs at the end of both directions: the window stays on after sliding in and is switched off
    // after sliding out.
    TweenWindow->FinishedHandlers().Add(this, [this] { TweenWindow->Object().SetActive(TweenWindow->IsForward()); });
}

void ProfileItemShop::OnDisable() {
    DecorationBrowser::OnDisable();
    Close();
}

// ---- With the window

void ProfileItemShop::RefreshUI() {
    // Puts the window straight to its closed position, without a slide. The card's data must
    // already be the new one's, since Worn reads from it.
    TweenWindow->SetEnabled(false);
    TweenWindow->SetFactor(0);
    TweenWindow->Object().SetActive(false);
    for (const CardDecoration& decoration : CARD_DECORATIONS) Select(decoration.kind, Worn(decoration.kind));
    ShowKind(COUPLE_TYPE::Pose);
    TryOnWorn(COUPLE_TYPE::Skin);
}

uint32_t ProfileItemShop::Worn(COUPLE_TYPE kind) const {
    return Card().Decoration(kind);
}

void ProfileItemShop::TryOnWorn(COUPLE_TYPE kind) {
    // An ID without an item record changes nothing.
    if (const ProfileItemInfo* item = FindItem(Worn(kind))) TryOn(kind, *item);
}

// The last card's stage has gone with it.
void ProfileItemShop::SlideInBackground() {
    m_background.Clear();
    TryOnWorn(COUPLE_TYPE::Background);
}

void ProfileItemShop::Close() {
    // Stopped first, or the waiting routine could still strike a pose after the card has closed.
    m_introPose.Stop();
    m_pose = 0;
    for (const auto& picture : {m_Background, m_BackMask})
        if (picture) picture->SetTexture(nullptr);
    for (WornAsset* asset : {&m_skin, &m_mask, &m_background}) asset->Clear();
}

void ProfileItemShop::Show() {
    TweenWindow->Object().SetActive(true);
    TweenWindow->PlayForward();
}

void ProfileItemShop::Hide() {
    // The window stays active while it slides out; the handler from OnCreate switches it off at
    // the end.
    TweenWindow->PlayReverse();
    TakeOffTried();
}

// ---- Browsing

void ProfileItemShop::ShowOther(COUPLE_TYPE kind) {
    if (kind != CurrentItemType()) ShowKind(kind);
}

DecorationBrowser::Items ProfileItemShop::ListOf(COUPLE_TYPE kind) const {
    std::vector<ProfileItemInfo*> items = ItemManager::Item()->GetProfileItemList(kind);
    return {items.begin(), items.end()};
}

void ProfileItemShop::TryOn(COUPLE_TYPE kind, const EquipInfo& item) {
    if (kind == COUPLE_TYPE::Pose) return ChangePoseAnimation(item);
    if (kind == COUPLE_TYPE::Skin) {
        // A skin is two pictures, the background and its mask. isDone waits for both.
        m_skin.ShowPicture(item.ABInfo, m_Background);
        m_mask.ShowPicture(item.MaskABInfo, m_BackMask);
        return;
    }
    m_background.ShowModel(item.ABInfo, {this, [this](Ref<SceneObject> stage) {
                                             // The old stage stands until loading has ended, so
                                             // there is no gap while the new one is on its way. If
                                             // no stage came, the old one goes all the same.
                                             Scene::Destroy(m_CharWin->Stage);
                                             if (stage) m_CharWin->SetStage(*stage);
                                         }});
}

// ---- The pose

void ProfileItemShop::SlideInPose() {
    m_introPose.Stop();
    // Forgets the last pose, or a new avatar with the same pose would be taken as already striking
    // it.
    m_pose = 0;
    m_introPose = IntroPoseAnimationCheck();
}

// After the show with which rare accessories begin.
Routine ProfileItemShop::IntroPoseAnimationCheck() {
    // Also ends when there is no avatar; ChangePoseAnimation then returns without doing anything.
    co_await Until([this] { return !m_CharWin->CurrentCharInfo() || !m_CharWin->CurrentCharInfo()->IsRareAni(); });
    // Let go of before the pose is tried on, because ChangePoseAnimation stops m_introPose, and
    // that would be this very routine.
    m_introPose = {};
    TryOnWorn(COUPLE_TYPE::Pose);
}

void ProfileItemShop::ChangePoseAnimation(const EquipInfo& pose) {
    constexpr int USUAL = 1;
    m_introPose.Stop();  // what is chosen during the show is kept
    Ref<CharInfo> avatar = m_CharWin->CurrentCharInfo();
    // The exchange stands last on purpose: without an avatar, or on a ride, the pose isn't noted.
    // If pose 5 is noted, choosing 5 returns here, while 7 is noted and goes on to be played.
    if (!avatar || avatar->IsRide() || std::exchange(m_pose, pose.ID) == pose.ID) return;
    Ref<CharAni> motion = m_CharWin->CurrentCharCtrl()->m_AniCtrl;
    if (!motion) return;
    // The usual pose is no emotion file but the avatar's normal idle animation.
    if (pose.ID == USUAL) return motion->PlayAni(AniState::IdleStart, false, true);
    motion->StopRareAni();
    motion->PlayEmotion(pose.FileName, -1, 0.95f, false, true, true);
}

// ---- Its cards

DecorationSlot::Facts DecorationItemSlot::GetFacts() const {
    const ProfileItemInfo* item = FindItem(m_id);
    // An item counts as default if it is the usual one of any kind of decoration, not just of this
    // slot's kind.
    bool isDefault = std::ranges::any_of(CARD_DECORATIONS, [this](auto& one) { return one.usual == m_id; });
    return {.item = item,
            .isUsed = Card().Decoration(m_type) == m_id,
            .isDefault = isDefault,
            .level = PlayerInfo::Inst()->m_Level,
            .limitLevel = item ? item->LimitLevel : 0};
}

void DecorationItemSlot::Equip() {
    CharacterInfo_UI::Inst()->ChangeProfileItem(m_type, m_id);
}
