/*
 * Gives a pet's model its place, its clips and its answers to touch, according to the scene it is
 * shown in. One of the two Init overloads settles the mode, and until then OnFrame does nothing.
 * OnFrame then starts Load, which finds out whose pet this is and builds the tag where one is
 * needed. In a waiting room it goes on to drive following, the first greeting and the queue of
 * alerts; elsewhere the pet copies the stands and walks handed to Play. The ids m_userUID, m_accID
 * and m_petUID are shared by all of this, and a uid of 0 means that it isn't known.
 */
#include "social/pets/room/pet_animation_controller.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/wardrobe/preview.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/skinned_renderer.h"
#include "platform/template/templates.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/state/waitingroom_state.h"
#include "room/users/char_waiting_room.h"
#include "room/users/user_info_room.h"
#include "shop/closet/inventory_ui.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_portrait.h"
#include "social/pets/pet_system.h"
#include "social/pets/pet_utillity.h"
#include "social/pets/room/char_name_tag_pet.h"
#include "social/pets/room/speech_balloon_pet.h"

REFLECT(PetAnimationController, MeshAnimationController, FIELDS(PetTableID, m_listClips))

using enum PetSceneModeState;

// Each step of the way may be missing, as with a member who has no pet out, and the answer is then
// null, so callers have to check it.
Ref<PetAnimationController> PetAnimationController::OfMember(uint32_t uid) {
    Ref<CharInfo> owner = Waitingroom_State::Inst() ? Waitingroom_State::Inst()->GetCharInfo(uid) : nullptr;
    Ref<CharRnd> avatar = owner ? owner->GetCharRnd() : nullptr;
    Ref<SceneObject> model = avatar ? avatar->GetObj(ACCESSORY_TYPE::PET) : nullptr;
    return model ? model->Get<PetAnimationController>() : nullptr;
}

void PetAnimationController::OnCreate() {
    OverrideClips();
    MeshAnimationController::OnCreate();
    EventHub::OnPetInfo.Add(this, &PetAnimationController::OnPetInfo);
    EventHub::OnPetAlret.Add(this, &PetAnimationController::OnPetAlret);
    EventHub::OnPetAction.Add(this, &PetAnimationController::OnPetAction);
    EventHub::OnPetResult.Add(this, &PetAnimationController::OnPetResult);
    EventHub::OnCharLoadComplate.Add(this, &PetAnimationController::OnCharLoadComplate);
    EventHub::OnPetEmotion.Add(this, &PetAnimationController::OnPetEmotion);
}

void PetAnimationController::OnDestroy() {
    MeshAnimationController::OnDestroy();
    // LoadForCard takes the tag out from under the model, so it would outlive the pet if it
    // weren't destroyed here.
    Scene::Destroy(m_tag);
}

void PetAnimationController::OnFrame() {
    if (m_sceneModeState == None) return;
    // Hiding the pet ends its routines, and nobody else would begin them again.
    if (!m_isLoad && !corotimeInit.IsRunning()) corotimeInit = Load();
    if (!IsInRoom()) return;
    Follow();
    if (m_isLoad && !m_isFirstUpdate) FirstUpdate();
    if (_parentObject) StandBesideOwner();
    // Alerts wait until Load is through, because Answer compares their sender with m_userUID,
    // which Load sets.
    if (m_isLoad && !m_alerts.empty()) {
        Pet_AlramData alert = std::move(m_alerts.front());
        m_alerts.pop_front();
        Answer(alert);
    }
    // Counted down after Follow has used it, and not before FirstUpdate has gone through, which is
    // also when MayFollow first lets the pet walk.
    if (m_isFirstUpdate) m_fDelay -= Time::Delta();
}

// ---- Where it is

// The avatars of a room's members hang under their holders; all others there are pictures in windows.
void PetAnimationController::Init(Ref<CharRnd> charRndMgr) {
    MeshAnimationController::Init(charRndMgr);
    Ref<SceneObject> holder = charRndMgr->Object().Parent();
    bool isMember = holder && holder->Get<Char_WaitingRoom>();
    m_sceneModeState = SceneManager::NowScene() != SCENE::WAITINGROOM ? General_Normal
                       : isMember                                     ? WaitingRoom_Normal
                                                                      : profile_UI;
}

// A card's pet has no avatar to read its owner and accessory from, so the caller has to name them.
void PetAnimationController::Init(uint32_t uid, int accId, uint64_t petUid) {
    m_userUID = uid;
    m_accID = accId;
    m_petUID = petUid;
    m_sceneModeState = SceneManager::NowScene() == SCENE::WAITINGROOM ? WaitingRoom_UI : General_UI;
}

void PetAnimationController::AccLoadComplate(SceneObject& parent) {
    constexpr glm::vec3 BESIDE{-0.4f, 0, 0}, BESIDE_PARTNER{-0.6f, 0, 0};
    bool isCouple = UIManager::Inst() && UIManager::Inst()->Loaded(UITYPE::COUPLE_UI) && !IsInRoom();
    // In the couple window the sender's pet sits at local zero and the partner's 0.6 to the left;
    // otherwise a pet stands 0.4 to the left in the avatar's own space.
    if (isCouple)
        Object().SetLocalPosition(parent.Name() == "Couple_Sender" ? glm::vec3(0) : BESIDE_PARTNER);
    else
        Object().SetPosition(parent.ToWorld(BESIDE));
    Object().SetRotation(parent.Rotation());
    // Relies on Init having set the mode before. Only a pet in a room is cut loose here, since one
    // that stayed a child would be carried along by the avatar and couldn't walk by itself.
    if (!IsInRoom()) return;
    _parentObject = parent;
    Object().SetParent(nullptr);
}

// A uid of 0 is nobody's, so a pet whose owner isn't known yet doesn't count as the player's.
bool PetAnimationController::IsOwn() const {
    return m_userUID != 0 && PlayerInfo::Inst() && m_userUID == PlayerInfo::Inst()->m_UID;
}

std::shared_ptr<PetData> PetAnimationController::Record() const {
    return m_petUID != 0 && PlayerInfo::Inst() ? PlayerInfo::Inst()->GetPetData(m_petUID) : nullptr;
}

// Looked up by the accessory that is worn, whereas m_table, the source of the clips, is looked up
// by PetTableID.
std::shared_ptr<PetInfo> PetAnimationController::GetInfoTable() const {
    return ItemManager::Item()->GetPetInfo(m_accID);
}

Ref<CharNameTagPet> PetAnimationController::NameTag() const {
    return m_tag ? m_tag->GetInChildren<CharNameTagPet>(true) : nullptr;
}

// ---- Loading

Routine PetAnimationController::Load() {
    SCENE now = SceneManager::NowScene();
    if (now == SCENE::LOBBY) co_await NetComponent_Pet::OfPlayer()->ReqInfo(0);
    if (now == SCENE::WAITINGROOM)
        co_await Within(LONGEST_WAIT, [] { return MenuBar_Waitingroom::Inst() && UserInfo_Room::Inst(); });
    Object().SetTag("Pet");

    if (m_sceneModeState == General_UI || m_sceneModeState == WaitingRoom_UI) co_await LoadForCard();
    if (m_sceneModeState == WaitingRoom_Normal) co_await LoadForRoom();
    if (m_sceneModeState == General_Normal) {
        co_await LoadTag();
        BindToOwnPet();
    }
    // Set last, so that a routine cut off halfway is begun again by OnFrame. The second run goes
    // through all steps anew, but LoadTag keeps a tag that is already there.
    m_isLoad = true;
}

// A card has no use for a tag, and its pet only speaks to ask for a name.
Routine PetAnimationController::LoadForCard() {
    Ref<PetSystem> window = Scene::FindFirst<PetSystem>();
    co_await Within(LONGEST_WAIT, [window] { return !window || !window->IsLoading(); });
    // The window is checked again because it may have closed during the wait. Only the player's
    // own pet that has no record yet goes on to ask for a name.
    if (!window || !IsOwn() || Record()) co_return;
    co_await LoadTag();
    balloon->AskOnCard(TextManager::GetText(TextEnum::Pet_NameFirst));
    m_tag->SetParent(nullptr);
}

Routine PetAnimationController::LoadForRoom() {
    Ref<CharInfo> owner = m_charRndMgr->GetInfo();
    const AccessoryInfo* worn = owner->GetAcc().get(ACCESSORY_TYPE::PET);
    m_accID = worn ? worn->ID : 0;
    m_userUID = owner->m_UID();
    co_await LoadTag();
    Ref<NetComponent_Pet> net = NetComponent_Pet::OfPlayer();
    uint32_t self = PlayerInfo::Inst()->m_UID;
    // The uid of somebody else's pet can't be found in this player's inventory. It is asked for
    // here and comes later as a RECV_PET_UID alert, which Answer stores.
    if (!IsOwn()) {
        constexpr float TIME_TO_ANSWER = 0.1f;
        net->ReqAlert(m_userUID, ePet_ALRAM_PLUG::GIVE_EVENT_STATE, self, 0, 0, "");
        net->ReqAlert(m_userUID, ePet_ALRAM_PLUG::GIVE_PET_UID, self, 0, 0, "");
        co_await Seconds(TIME_TO_ANSWER);
        co_return;
    }
    // After a change of form, the inventory may learn of it later than the room.
    co_await Within(NetComponent_Pet::NET_WAIT, [this] { return FindOwnPet(); });
    co_await net->ReqInfo(0);
    // UpdateTag sends nothing while Record is null, so it has to come after FindOwnPet has set
    // m_petUID and the info has been requested.
    UpdateTag();
    SCENE before = SceneManager::PreScene();
    if (before == SCENE::LOBBY || before == SCENE::SHOP)
        EventHub::PetAction(ePET_ACTION_PLUG::WAITROOM_IN, std::to_string(m_userUID));
    // Answer handles this just like a reply to GIVE_PET_UID, so nobody has to ask for the uid
    // first.
    net->ReqAlert(0, ePet_ALRAM_PLUG::RECV_PET_UID, self, m_petUID, 0, "");
}

// The slot has to match as well as the ID, because two pets of the same kind share the ID. It
// serves as the condition of a wait and stores m_petUID as it goes; a uid found earlier satisfies
// it too.
bool PetAnimationController::FindOwnPet() {
    int slot = ItemManager::Inventory()->GetUsedItemSlot().m_Acc.get(ACCESSORY_TYPE::PET);
    for (const auto& pet : ItemManager::Inventory()->GetPetItem())
        if (pet->ID == m_accID && pet->SlotNum == slot) m_petUID = pet->ItemUid;
    return m_petUID != 0;
}

// Outside of rooms there are only pictures of the player's own look, or of one that is tried on.
void PetAnimationController::BindToOwnPet() {
    const InventoryTable& inventory = *ItemManager::Inventory();
    FigureChar_Slot look = inventory.GetUsedItemSlot();
    // Without a worn pet, the look comes from the preview, and only while the inventory screen
    // exists. If that yields no pet either, the ids stay as they were.
    if (!PlayerInfo::Inst()->GetAcc(ACCESSORY_TYPE::PET)) {
        Ref<Preview> preview = Scene::FindFirst<InventoryUI>() ? Scene::FindFirst<Preview>() : nullptr;
        if (!preview) return;
        look = preview->GetFigureSlot();
    }
    if (!look.m_Acc.contains(ACCESSORY_TYPE::PET)) return;
    std::shared_ptr<ItemTableClass> pet = inventory.GetAccInSlot(look.m_Acc.get(ACCESSORY_TYPE::PET));
    if (!pet) return;
    m_petUID = pet->ItemUid;
    m_accID = pet->ID;
    m_userUID = PlayerInfo::Inst()->m_UID;
}

Routine PetAnimationController::LoadTag() {
    constexpr float OVER_NUB = 0.4f, OVER_HEAD = 0.55f;
    // Load may run more than once, and a second tag would hang over the first.
    if (m_tag) co_return;
    Ref<SceneObject> nub = Skeleton::FindBone(Object(), "Bip01 HeadNub");
    Ref<SceneObject> head = nub ? nub : Skeleton::FindBone(Object(), "Bip01 Head");
    if (!head) head = Object();
    m_tag = Templates::Create("BIP/PetTag", &Object());
    m_tag->SetPosition(head->Position());
    // The lift depends on the bone that was found: 0.4 over the nub, 0.55 over the head. A model
    // with neither bone gets 0.55 over its root.
    m_tag->SetLocalPosition(m_tag->LocalPosition() + glm::vec3(0, nub ? OVER_NUB : OVER_HEAD, 0));
    m_tag->SetLayerDeep(Object().Layer());
    balloon = m_tag->GetInChildren<SpeechBalloonPet>(true);
    balloon->Init(*this, head);
    NameTag()->Init(*this, head);
    co_await NextFrame();
}

// ---- Clips

static constexpr const char* STANDARD_CLIPS[] = {"Stand1",         "Stand2",        "Walk",           "Evolution",
                                                 "Feed",           "Bathe",         "Play",           "Emotion",
                                                 "Pair_Emotion1",  "Pair_Emotion2", "Pester_Patting", "Pester_Playing",
                                                 "Pester_Feeding", "Pester_Fail",   "Pester_Praise"};

// The row's clips match STANDARD_CLIPS by position. If its third entry is "Hop", the clip named
// "Hop" in m_listClips is played wherever the controller asks for "Walk". An empty name, a length
// of 0 frames or a clip missing from the list leaves the controller's own clip in place.
void PetAnimationController::OverrideClips() {
    m_table = ItemManager::Item() ? ItemManager::Item()->GetPetInfo(PetTableID) : nullptr;
    Ref<Animator> animator = Object().Get<Animator>();
    if (!m_table || !animator || !animator->Controller() || m_listClips.empty()) return;
    for (size_t i = 0; i < std::min(std::size(STANDARD_CLIPS), m_table->Clips.size()); ++i) {
        if (m_table->Clips[i].empty() || m_table->GetFrame(STANDARD_CLIPS[i]) == 0) continue;
        for (const auto& clip : m_listClips)
            if (clip && clip->Name() == m_table->Clips[i]) animator->Controller()->SetClip(STANDARD_CLIPS[i], clip);
    }
    animator->Rebind();
}

float PetAnimationController::GetAnimationPlayTime(const std::string& aniName) const {
    return m_table ? PetPortrait::LengthOf(*m_table, aniName) : 0;
}

// The delay is renewed even if the clip is already running and the overload below skips it, so
// each new stretch of walking gets its full time. Clips other than STAND and WALK also put the pet
// into STOP, where it stays until the delay has run out or its owner has gone too far.
void PetAnimationController::PetPlay(PetAnimation ani) {
    if (m_sceneModeState == General_Normal || m_sceneModeState == profile_UI) return;
    std::string clip = PetUtillity::ConvertAniName(ani, 1);
    if (!m_animator || !m_animator->HasParameter(clip)) return;
    m_fDelay = GetAnimationPlayTime(clip);
    PetPlay(clip);
    if (ani == PetAnimation::STAND || ani == PetAnimation::WALK) return;
    state = PET_STATE::STOP;
    // One that the table leaves out would end at once.
    if (m_table && m_table->GetFrame(clip) == 0) m_fDelay = m_animator->CurrentState().length;
}

void PetAnimationController::PetPlay(const std::string& aniName) {
    // Firing the same trigger again is left out, so a walk runs on while Find keeps choosing it.
    if (!m_animator || aniName == m_lastTrigger) return;
    Started(aniName);
    if (!aniName.empty()) m_animator->Play(aniName);
}

// Listeners such as PetParticleController get the clip with its length. One without frames in the
// table is remembered but not announced.
void PetAnimationController::Started(const std::string& aniName) {
    Remember(aniName);
    if (m_table && m_table->GetFrame(aniName) != 0) AniMethod(aniName, GetAnimationPlayTime(aniName));
}

void PetAnimationController::Play(const std::string& name, int) {
    Play(name);
}

void PetAnimationController::Play(const std::string& name) {
    // Outside a room "Stand1" and "Walk" are copied from the avatar, while "Feed" is not. In a
    // room Find chooses the stands and walks itself, so the avatar's are ignored.
    bool isCopied = Culture::ContainsIgnoreCase(name, "stand") || Culture::ContainsIgnoreCase(name, "walk");
    if (!IsInRoom() && isCopied) MeshAnimationController::Play(name);
}

// ---- Touches

void PetAnimationController::TouchModel(uint32_t uid) {
    // The uid has to be the owner's, and a touch is ignored while Result is still working on an
    // answer from the server.
    if (!IsInRoom() || !m_isLoad || uid != m_userUID || coroutinePetResult.IsRunning()) return;
    if (Ref<MenuBar_Waitingroom> menu = MenuBar_Waitingroom::Inst()) menu->OpenPet(m_userUID, m_petUID);
}

void PetAnimationController::TouchNameTag(uint32_t openUse, ePET_ALRAM_STATE plug) {
    Ref<MenuBar_Waitingroom> menu = MenuBar_Waitingroom::Inst();
    if (m_isLoad && menu && menu->IsActive()) menu->OpenPetTag(openUse, m_userUID, m_petUID, m_accID, int(plug));
}
