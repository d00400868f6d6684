/*
 * Puts a FigureChar on an avatar and gets its motions running. SetEquip and WearStandIn both lead
 * to ApplyLook, which sets the parts and then either keeps the current motions or starts
 * WaitForBodyLoading, the coroutine that waits for the models and hands body, ride and motion list
 * to the animator. When a change would be seen half done, Hide moves the avatar to a hidden layer
 * and SetLayer, a second coroutine, brings it back later. The two share the loading state, and
 * each new change stops the older run before starting its own.
 */
#include "app/scene_manager.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/state/waitingroom_state.h"
#include "room/vip/waiting_room_observer_char.h"

// Hiding is only a change of layer, so models go on loading and coroutines go on running
// meanwhile.
static constexpr const char* HIDDEN_LAYER = "HIDEMASK";

void CharInfo::SetEquip(const FigureChar& figure, bool isRare, bool isResetCharacter) {
    // A look that waits for its downloads is out of date now, and nothing of its stand-in may stay.
    m_DownloadingList.clear();
    // The exchange stands left of the ||, so Delivery is cleared even when isResetCharacter is
    // already true. It is also cleared before ApplyLook runs, because Hide passes its value on to
    // the renderer.
    ApplyLook(figure, isRare, std::exchange(Delivery, false) || isResetCharacter);
}

// Leaves m_DownloadingList alone, unlike SetEquip, so the real look can still follow when its
// downloads are done.
void CharInfo::WearStandIn(const FigureChar& figure, bool isRare) {
    // Set before ApplyLook, since Hide reads it. The next SetEquip finds it set and asks for a
    // full reset.
    Delivery = true;
    ApplyLook(figure, isRare, false);
}

void CharInfo::ApplyLook(const FigureChar& figure, bool isRare, bool isResetCharacter) {
    // A change that is cut short may owe the driver its motions, so this one can't take them as done.
    bool wasChanging = std::exchange(m_nowChangingAnimation, true);
    // An older wait left running could lower m_nowChangingAnimation while this look is still
    // loading.
    m_bodyLoadingCoroutine.Stop();
    // A reset needs the same body type on both sides: M1 to M1 strips the avatar first, M1 to F1
    // doesn't.
    bool isReset = isResetCharacter && m_Figure == figure.m_Figure;
    if (isReset) TakeEverythingOff();
    // Has to come before any part is set, because it compares what is worn now with the new look.
    bool isHidden = MustHideFor(figure, isRare);
    if (isHidden) Hide();
    if (GetCharAni()) m_CharAni->ResetRare();

    SetFigure(figure.m_Figure);
    // A new set goes on first and an old one off last, so that no part is loaded only to be covered or replaced.
    if (figure.m_Set > 0) SetSet(figure.m_Set);
    for (PARTS_TYPE type :
         {PARTS_TYPE::PART_HAIR, PARTS_TYPE::PART_PANTS, PARTS_TYPE::PART_SHOES, PARTS_TYPE::PART_TUNIC})
        SetPart(type, figure.Part(type));
    WearAccessories(figure);
    SetFace(figure.m_Face);
    // With a set of 12 this repeats the call above with the same id; with -1 it is the only call,
    // and the one that ends the old set.
    SetSet(figure.m_Set);
    m_RndScript->ResetSppechBalloonDepth();
    m_RndScript->SpeechBalloon();

    // KeepsMotions also stores the new motion list, so it is asked before wasChanging: the list is
    // noted even if an earlier change was cut short.
    if (!isReset && !isHidden && KeepsMotions() && !wasChanging)
        m_nowChangingAnimation = false;
    else
        m_bodyLoadingCoroutine = WaitForBodyLoading(isRare);
}

// Goes through the loading wait again for the look as it stands, without touching a part or hiding
// the avatar.
void CharInfo::ResetBody(bool isRare) {
    m_bodyLoadingCoroutine.Stop();
    if (GetCharAni()) {
        m_CharAni->StopRareAni();
        m_CharAni->m_changedFigure = true;
    }
    // Raised before the coroutine starts, because without an animator the coroutine lowers it
    // again straight away.
    m_nowChangingAnimation = true;
    m_bodyLoadingCoroutine = WaitForBodyLoading(isRare);
}

FigureChar CharInfo::GetFigureChar() const {
    FigureChar look{.m_Figure = m_Figure,
                    .m_Hair = m_Hair,
                    .m_Face = m_Face,
                    .m_Tunic = m_Tunic,
                    .m_Pants = m_Pants,
                    .m_Shoes = m_Shoes,
                    .m_Set = m_Set};
    // AddAcc applies the rules of a look, so the premium record, the brooch and the rare file
    // names are filled in along the way.
    for (const auto& [slot, info] : m_Acc) look.AddAcc(*info);
    return look;
}

void CharInfo::TakeEverythingOff() {
    SetFigure(FIGURE::NONE);
    for (PARTS_TYPE type : BODY_PARTS) SetPart(type, -1);
    RemoveSetItem();
    // Walks a copy, so that m_Acc may shrink under RemoveAcc without upsetting the loop.
    for (auto worn = m_Acc; const auto& [slot, info] : worn) RemoveAcc(info);
    if (GetCharAni()) m_CharAni->m_Figure = m_Figure;
}

// Also notes the premium and the special accessory that the new look brings.
bool CharInfo::MustHideFor(const FigureChar& figure, bool isRare) {
    // 0 stands for no special accessory, so taking one off counts as a change too: a noted 45
    // against 0 differs.
    int special = GetSpecialAni(figure) ? figure.m_Acc.get(ACCESSORY_TYPE::SPECIAL)->ID : 0;
    bool changesRide = m_Figure != figure.m_Figure || m_Set != figure.m_Set || GetCurrentRideID() != figure.GetRideID();
    // One premium accessory on either side is enough, even the same one: going from 7 to 7 still
    // hides the avatar.
    bool hasPremium = PremiumAccID != 0 || figure.m_PremiumAccID != 0;
    // Nothing needs noting on this way out: both premium ids are 0 and the special accessory is
    // the one already noted.
    if (!isRare && !changesRide && !hasPremium && SpecialAccID == special) return IsChangeEmotionPart(figure);
    PremiumAccID = figure.m_PremiumAccID;
    SpecialAccID = special;
    if (ActionItemData* user = ActionItemManager::GetChar(m_UID()))
        if (const EquipInfo* item = user->IsNewEquipActionItem(figure)) user->LoadActionItem(item);
    return true;
}

// Tells whether a newly worn part has a special motion of its own. A tunic going from 10 to 10
// doesn't count; going from 10 to 12 does if the entry of 12 names an AniFileNameSpecial.
bool CharInfo::IsChangeEmotionPart(const FigureChar& figure) const {
    auto changes = [](int worn, int id) { return id != 0 && id != worn; };
    auto bringsMotion = [&](int worn, int id) {
        const PartsInfo* part = changes(worn, id) ? ItemManager::Item()->GetPartsItem(id) : nullptr;
        return part && !part->AniFileNameSpecial.empty();
    };
    // Shoes with such a motion count only when the pants change in the same look.
    return bringsMotion(m_Tunic, figure.m_Tunic) || bringsMotion(m_Face, figure.m_Face) ||
           bringsMotion(m_Hair, figure.m_Hair) || bringsMotion(m_Pants, figure.m_Pants) ||
           (changes(m_Pants, figure.m_Pants) && bringsMotion(m_Shoes, figure.m_Shoes));
}

void CharInfo::WearAccessories(const FigureChar& figure) {
    for (auto worn = m_Acc; const auto& [slot, info] : worn) {
        const AccessoryInfo* wanted = figure.m_Acc.get(slot);
        // An accessory with the same id in the same slot stays on. In the quiz state the ride
        // comes off even then.
        if (!wanted || wanted->ID != info->ID || (isQuizTabeState && info == GetRideInfo())) RemoveAcc(info);
    }
    m_Rare1 = figure.m_Acc.get(ACCESSORY_TYPE::RARE_1);
    m_Rare2 = figure.m_Acc.get(ACCESSORY_TYPE::RARE_2);
    // Back to the defaults before the loop, so that a look without a brooch or balloon doesn't
    // keep the ids of the last one.
    SpeechBalloonID = 1;
    BroochID = 0;
    // Goes through the accessories that stayed on as well as the new ones.
    for (AccessoryInfo* info : figure.GetAcc()) {
        SetAccesory(info);
        NoteBroochOrBalloon(*info);
    }
}

// Tells whether the animator can go on as it is: same motions, same source as the AniOrder last
// set up, and no quiz state.
bool CharInfo::KeepsMotions() {
    AnimationOrder order{};
    AnimationList list = m_RndScript->GetWinningAniList(order);
    // Keys are unique, so equal sizes and a match for each new entry make the lists equal. One
    // entry against two already fails on size.
    bool isSame = list.size() == m_animationList.size() && std::ranges::all_of(list, [&](const auto& entry) {
                      return m_animationList.contains(entry.first) && m_animationList.get(entry.first) == entry.second;
                  });
    // Stored whether or not it matched, but only after the comparison, which needs the old list.
    m_animationList = std::move(list);
    return isSame && order == AniOrder && !isQuizTabeState;
}

void CharInfo::Hide() {
    int hidden = Layers::Index(HIDDEN_LAYER);
    // On a second Hide the avatar is already on the hidden layer; noting that one would make Show
    // put it back there.
    if (Object().Layer() != hidden) Layer = Object().Layer();
    Object().SetLayerDeep(hidden);
    m_RndScript->ChangerLayer(hidden);
    // The earlier run might otherwise show the avatar before this look is ready.
    m_setLayerCoroutine.Stop();
    m_RndScript->SetDelivery(Delivery);
    m_setLayerCoroutine = SetLayer();
}

void CharInfo::Show() {
    Object().SetLayerDeep(Layer);
    m_RndScript->ChangerLayer(Layer);
    m_RndScript->Delivery(Delivery);
}

Routine CharInfo::SetLayer() {
    constexpr float SETTLING_SECONDS = 0.3f;  // for the first motion to blend in
    isSetLayer = true;
    // Hide is called before ApplyLook sets the parts, so a check in the same frame would still
    // look at the old ones.
    co_await NextFrame();
    co_await Until([this] { return !NowLoading(); });
    co_await Seconds(SETTLING_SECONDS);
    co_await Until([this] { return !IsReadyRareAni(); });
    // A spectator is first seen sitting; and who has just left a seat, not while it is still taken.
    co_await Until([this] {
        return !WaitingRoom_ObserverChar::IsOpenCheck(m_UID()) ||
               (!GetCharAni()->isLoadingEmotion && GetCharAni()->m_isVipEmotionFirstLoad);
    });
    // Shown before the event goes out, so its listeners meet a visible avatar; isSetLayer is still
    // true for them.
    Show();
    EventHub::CharLoadComplate(this);
    ShowOrRemoveNameTag();
    isSetLayer = false;
}

// Takes the avatar from loading models to running motions. If it is stopped on the way,
// m_nowChangingAnimation stays true, which tells the next ApplyLook that motions are still owed.
Routine CharInfo::WaitForBodyLoading(bool isRare) {
    iChangingAnimationPhase = Phase::Start;
    if (!GetCharAni()) {
        m_nowChangingAnimation = false;
        co_return;
    }
    m_CharAni->ResetRare();
    iChangingAnimationPhase = Phase::Models;
    // The ride is waited for along with the models, because MountRide takes a ride that is absent
    // by then as one that won't come.
    co_await Until([this] { return !ObjectLoading() && !m_RndScript->IsRideComing(); });

    iChangingAnimationPhase = Phase::Body;
    if (m_RndScript->GetBody()) co_await Animate(isRare);  // one that has none by now has no skeleton to wait for

    iChangingAnimationPhase = Phase::Done;
    // Noted after Animate, because MountRide compares the ride with the previous one; any earlier,
    // a new ride would pass for the old.
    m_preRideInfo = GetRideInfo();
    m_nowChangingAnimation = false;
    if (m_isWaitingroomChar && ActionItemManager::Inst()) ActionItemManager::Inst()->NoteLoaded(m_UID());
}

// The quiz state goes before a couple, and a couple before a ride or ordinary motions. Only the
// last case takes its motions from the renderer.
Routine CharInfo::Animate(bool isRare) {
    HandBodyOver();
    if (isQuizTabeState) {
        AniOrder = AnimationOrder::None;
        m_CharAni->SetRideObject(nullptr);
        m_CharAni->ReLoadAnimation();
        m_CharAni->SetAnimationController(AnimationOrder::None, {});
    } else if (m_isCouple) {
        m_setLayerCoroutine.Stop();  // it is shown together with its partner, by PlayCoupleAnimation
        isSetLayer = false;
        m_CharAni->SetRideObject(nullptr);
        SetSpeedRate(1);
    } else {
        if (m_RndScript->ChangedPremiumAccessory()) m_CharAni->ReLoadAnimation();
        m_isDualRide ? SetUpSharedRide() : SetUpMotions();
    }
    iChangingAnimationPhase = Phase::Motions;
    // This is the animator's own flag, not the member of the same name here, which stays true
    // until WaitForBodyLoading ends.
    co_await Until([this] { return !m_CharAni->m_nowChangingAnimation; });

    if (isRare && m_Rare2 && MayShowRare())
        co_await ShowRare();
    else if (!m_isCouple && !m_isDualRide)
        m_CharAni->SetAnimation(isQuizTabeState && !isRare);
}

void CharInfo::HandBodyOver() {
    // Comes before the early return, so an accessory with an OnLink forces a reload even when the
    // body is the same.
    if (std::ranges::any_of(m_Acc, [](const auto& worn) { return !worn.second->OnLink.empty(); }))
        m_CharAni->ReLoadAnimation();
    // The exchange is evaluated first, so m_isBodyNew is used up even if m_changedFigure alone
    // would do.
    if (!std::exchange(m_isBodyNew, false) && !m_changedFigure) return;
    if (m_isCouple)
        m_CharAni->SetCoupleInfo(m_Figure, m_targetFigure, m_isSender, m_poseID);
    else
        m_CharAni->SetBody(m_RndScript->GetBody(), m_Figure);
}

// Overwrites an entry that is there and leaves the list alone if the source has none. A caller
// that wants to keep its own entry must check first, as SetUpSharedRide does.
static void TakeSpecialEmotion(CharInfo::AnimationList& list, const CharInfo::AnimationList& from) {
    if (from.contains("SpecialEmotion")) list["SpecialEmotion"] = from.get("SpecialEmotion");
}

void CharInfo::SetUpSharedRide() {
    AnimationOrder order{};
    AnimationList list = m_RndScript->GetWinningAniList(order);
    if (!list.contains("SpecialEmotion")) TakeSpecialEmotion(list, m_RndScript->GetPremiumAniList());
    m_CharAni->SetAnimationDualRide(list, m_DualRideAni, DualRideAniType::SOLO);
    MountRide();
    AniOrder = AnimationOrder::Acc_Ride;
}

void CharInfo::SetUpMotions() {
    AnimationOrder order{};
    AnimationList list = m_RndScript->GetWinningAniList(order);
    // Only the list is emptied, not the order, so a ride is still mounted in a quiz.
    if (SceneManager::IsIngameQuiz()) list.clear();
    if (order == AnimationOrder::Acc_Ride) {
        if (!list.empty()) TakeSpecialEmotion(list, m_RndScript->GetPremiumAniList());
        MountRide();
    } else {
        m_CharAni->SetRideObject(nullptr);
        SetSpeedRate(SpeedRateOf(order));
    }
    // Comes after the premium list, so the alchemy emotion wins where both have one.
    if (!list.empty()) TakeSpecialEmotion(list, m_RndScript->GetAlchemyAniList());
    m_CharAni->SetAnimationController(order, list);
    AniOrder = order;
}

// The renderer has loaded all that it can, so a ride that isn't there won't come.
void CharInfo::MountRide() {
    const AccessoryInfo* ride = GetRideInfo();
    if (!ride) return;
    // The same accessory can come back with a newly loaded model, so the object is compared too.
    if (ride != m_preRideInfo || m_RndScript->m_Ride() != m_mountedRide)
        m_CharAni->SetRideObject(m_mountedRide = m_RndScript->m_Ride());
    SetSpeedRate(ride->SpeedRate);
}

void CharInfo::SetSpeedRate(float rate) {
    if (auto mover = Object().Get<CharCtrl>()) mover->SetSpeedRate(rate);
}

// The item whose motions the avatar has also says how fast it walks.
float CharInfo::SpeedRateOf(AnimationOrder order) const {
    using enum AnimationOrder;
    const ItemTable& catalogue = *ItemManager::Item();
    const std::pair<AnimationOrder, const EquipInfo*> items[] = {
        {Pet, m_Acc.get(ACCESSORY_TYPE::PET)},
        {Part_Pants, catalogue.GetPartsItem(m_Pants)},
        {Part_Tunic, catalogue.GetPartsItem(m_Tunic)},
        {Part_Hair, catalogue.GetPartsItem(m_Hair)},
        {Part_Shoes, catalogue.GetPartsItem(m_Shoes)},
        {AnimationOrder::Set, catalogue.GetSetItem(m_Set)},
        {Acc_Hand, m_Acc.get(ACCESSORY_TYPE::ARM_HAND)},
        {Acc_Knee, m_Acc.get(ACCESSORY_TYPE::LEG_KNEE)},
        {Acc_Leg, m_Acc.get(ACCESSORY_TYPE::LEG_LEG)},
        {Acc_Head, m_Acc.get(ACCESSORY_TYPE::HEAD_HEAD)},
        {Acc_Back, m_Acc.get(ACCESSORY_TYPE::BACK_BACK)},
        {Acc_Wing, m_Acc.get(ACCESSORY_TYPE::BACK_WING)},
        {Acc_Waist, m_Acc.get(ACCESSORY_TYPE::WAIST_WAIST)},
        {Special, m_Acc.get(ACCESSORY_TYPE::SPECIAL)},
    };
    // A source that is not in the table, or whose item is missing, gives the normal rate of 1.
    for (const auto& [source, item] : items)
        if (source == order && item) return item->SpeedRate;
    return 1;
}

// Those who were in a room before the player don't greet him with their shows, and nobody does after a game.
bool CharInfo::MayShowRare() const {
    if (SceneManager::NowScene() != SCENE::WAITINGROOM) return true;
    if (Waitingroom_State::Inst() && Waitingroom_State::Inst()->sceneLoadingComplete) return true;
    return m_Player && !SceneManager::IsPreScene_Ingame();
}

// Needs m_Rare2, which Animate has checked; m_Rare1 may be null.
Routine CharInfo::ShowRare() {
    if (SceneManager::NowScene() == SCENE::WAITINGROOM)
        iChangingAnimationPhase = m_Rare1 ? Phase::BothRaresInRoom : Phase::OneRareInRoom;
    else
        iChangingAnimationPhase = m_Rare1 ? Phase::BothRares : Phase::OneRare;
    if (auto mover = Object().Get<CharCtrl>()) mover->SetStop();
    // The first rare joins in only if it links to the second: LinkedItem 40 with m_Rare2 of id 40
    // plays both, with id 41 just the second.
    bool isPair = m_Rare1 && m_Rare1->LinkedItem == m_Rare2->ID;
    RunRareAni(isPair ? std::string(m_Rare1->AniFilename) : "", m_Rare2->AniFilename);
    co_await Until([this] { return !IsReadyRareAni(); });
    co_await NextFrame();
    m_CharAni->PlayAni(AniState::Rare, true, true);
}

// Notes the look to put on once the list is used up. An empty list leads to nothing, because
// DownloadAsset acts only when it strikes an entry off.
void CharInfo::SetDownLoadingList(std::vector<std::shared_ptr<ABInfo>> list, const FigureChar& figure) {
    m_DownloadingList = std::move(list);
    m_FigureChar = figure;
}

void CharInfo::DownloadAsset(const ABInfo& info) {
    auto isThere = [&](const std::shared_ptr<ABInfo>& needed) {
        return needed->Path == info.Path || MyAssetBundleManager::Inst()->CheckDownloaded(needed);
    };
    // With A, B and C listed, the arrival of A while B is already downloaded strikes off both, and
    // C keeps the look waiting. An arrival that strikes off nothing must not put the look on
    // again.
    if (std::erase_if(m_DownloadingList, isThere) == 0 || !m_DownloadingList.empty()) return;
    // Nothing is asked for twice: the renderer finds stand-ins for what has failed.
    SetEquip(m_FigureChar, false, false);
    DEBUG::Log("다운완료");
}

// A phase stuck at Models points to a model or ride still loading, one stuck at Motions to the
// animator.
std::string CharInfo::GetLoadingCheck() const {
    return fmt::format("{}\n Changing Animation Phase = {}", m_RndScript->GetLoadingCheck(),
                       int(iChangingAnimationPhase));
}
