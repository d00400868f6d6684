/*
 * Runs the emote picker for one target user: it opens the window, lays out the tabs, shows one
 * list at a time and carries out what a tapped slot asks for. Open stores the target's id and
 * figure, and the later actions use them even after the window has closed. The lists fill
 * themselves when they are switched on, and they can make the tabs wait through a shared flag.
 * Recently used and bookmarked emotes are kept as lists of ids in the player's preferences, newest
 * first until the player drags the bookmarks into another order.
 */
#include "room/emotes/picker/emotion_ui.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "net/link/packet_type.h"
#include "platform/scene/log.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/emotes/emote_ids.h"
#include "room/emotes/emotion_manager.h"
#include "room/emotes/picker/emotion_tap.h"
#include "room/emotes/picker/ride_offer.h"
#include "room/room_records.h"
#include "room/users/char_waiting_room.h"
#include "room/users/custom_function_names.h"
#include "room/users/user_info_room.h"
#include "room/vip/waiting_room_observer_char.h"
#include "social/couple/couple_manager.h"
#include "social/couple/net_component_req_couple.h"

REFLECT(EmotionUI, Component, FIELDS(m_Window, m_Tabs, m_Lists, UserLabel, m_DualRideButton),
        METHODS(Close, OnDualRide))

namespace {

struct EmoteTab {
    EMOTION_TYPE type;
    const char* name;  // of its button and its list
    const char* sprite;
};

// From left to right.
constexpr EmoteTab EMOTE_TABS[] = {{EMOTION_TYPE::GENERAL, "General", "emotion_tab_01general"},
                                   {EMOTION_TYPE::SPECIAL, "Special", "emotion_tab_02special"},
                                   {EMOTION_TYPE::TOGETHER, "Together", "emotion_tab_03together"},
                                   {EMOTION_TYPE::GROUP, "Group", "emotion_tab_06group"},
                                   {EMOTION_TYPE::PET, "Pet", "emotion_tab_09group"},
                                   {EMOTION_TYPE::FUNCTION, "Function", "emotion_tab_04utility"},
                                   {EMOTION_TYPE::USE, "Use", "emotion_tab_07group"},
                                   {EMOTION_TYPE::BOOKMARK, "Bookmark", "emotion_tab_08group"},
                                   {EMOTION_TYPE::SHOP, "Shop", "emotion_tab_05store"}};

// In these five game scenes the other tabs are hidden when the picker opens.
bool HasOnlyGeneralEmotes(SCENE scene) {
    using enum SCENE;
    return scene == INGAME_QUIZ_KING || scene == INGAME_QUIZ_TEAM || scene == INGAME_DICE || scene == INGAME_YUT ||
           scene == INGAME_ZOO;
}

// A user without a holder in the room, without an animation component or with an emote still
// loading counts as not ready.
bool IsReadyForEmotes(uint32_t uid) {
    Ref<Char_WaitingRoom> holder = UserInfo_Room::Inst() ? UserInfo_Room::Inst()->GetWaitingRoom(uid) : nullptr;
    return holder && holder->m_Ani && !holder->m_Ani->isLoadingEmotion;
}

void RememberUse(const EmotionInfo& emote) {
    std::vector<int> ids = PlayerPrefsManager::UseEmotionList({}).value_or(std::vector<int>());
    // Removing the id first keeps it from appearing twice and moves it to the front: with 4, 7, 2
    // stored, using 7 gives 7, 4, 2.
    std::erase(ids, emote.ID);
    ids.insert(ids.begin(), emote.ID);
    PlayerPrefsManager::UseEmotionList(ids);
}

std::vector<int> BookMarks() {
    return PlayerPrefsManager::BookMarkEmotionList({}).value_or(std::vector<int>());
}

}  // namespace

Ref<EmotionUI> EmotionUI::Loaded() {
    Ref<UIManager> ui = UIManager::Inst();
    // Asks whether the screen is loaded before fetching it, so callers get null and not a missing
    // object. They have to test for that.
    return ui && ui->Loaded(UITYPE::EMOTION) ? ui->UIObj(UITYPE::EMOTION)->Get<EmotionUI>() : nullptr;
}

void EmotionUI::OnCreate() {
    // The handlers may hold a reference to tab because the table is static and outlives them.
    for (const EmoteTab& tab : EMOTE_TABS)
        m_Tabs->FindChild(tab.name)->Get<Button>()->ClickHandlers().Set(this, [this, &tab] { ChooseTab(tab.type); });
    Close();
    // Goes past ChooseTab, which ignores a tab that equals m_State and so might leave the lists
    // and sprites unset at the start.
    ActiveTap(EMOTION_TYPE::GENERAL);
    EventHub::OnRemoveUser.Add(this, &EmotionUI::OnRemoveUser);
}

// An emote for somebody who has left, or only watches now, would be used up for nothing.
void EmotionUI::OnRemoveUser(uint32_t uid) {
    if (uid == m_UID) Close();
}

void EmotionUI::Open(const std::string& name, uint32_t uid, FIGURE figure) {
    // Only the waiting room asks for a ready avatar. A refused call changes nothing, so a picker
    // that is already open keeps its target.
    if (SceneManager::NowScene() == SCENE::WAITINGROOM && !IsReadyForEmotes(uid)) return;
    CustomFunction::ChangeTopLayer(Object());
    m_UID = uid;
    m_Figure = figure;
    UserLabel->SetText(CustomFunction::GetAnonymousNickName(name));
    Close();  // a list is filled anew whenever it comes into sight
    m_Window->SetActive(true);
    LayOutTabs();
    ShowRideButton();
}

void EmotionUI::Close() {
    // Leaves m_UID, m_Figure and m_State alone. The play methods close first and then still need
    // the target, and the next opening returns to the same tab.
    m_Window->SetActive(false);
}

bool EmotionUI::IsOpen() const {
    return m_Window->IsSelfActive();
}

// The result tells whether there was an open picker to close.
bool BackKey::CloseEmotes() {
    Ref<EmotionUI> picker = EmotionUI::Loaded();
    if (!picker || !picker->IsOpen()) return false;
    picker->Close();
    return true;
}

// ---- Tabs

void EmotionUI::LayOutTabs() {
    constexpr float SPACING = 130;
    bool hasPet = !EmotionManager::Inst()->GetPetEmotionInfoList().empty();
    glm::vec3 place = m_Tabs->FindChild(EMOTE_TABS[0].name)->LocalPosition();
    for (const EmoteTab& tab : EMOTE_TABS) {
        bool isShown = HasOnlyGeneralEmotes(SceneManager::NowScene()) ? tab.type == EMOTION_TYPE::GENERAL
                                                                      : tab.type != EMOTION_TYPE::PET || hasPet;
        SceneObject& button = *m_Tabs->FindChild(tab.name);
        button.SetActive(isShown);
        button.SetLocalPosition(place);
        // A hidden tab takes up no room: without a pet, Function stands at 4 x 130 = 520 from the
        // first tab, where Pet would be. The first tab is shown in every scene and keeps its
        // position, so repeated calls don't make the row wander.
        if (isShown) place.x += SPACING;
    }
}

void EmotionUI::LetTabsWait(bool isWaiting) {
    if (Ref<EmotionUI> picker = Loaded()) picker->m_isWait = isWaiting;
}

void EmotionUI::ChooseTab(EMOTION_TYPE type) {
    // Tapping the current tab again does nothing, so its list isn't refilled and keeps its scroll
    // position.
    if (m_isWait || type == m_State) return;
    if (type == EMOTION_TYPE::BOOKMARK && m_Lists->GetInChildren<EmotionTap>()->SptingEnable()) return;
    ActiveTap(type);
}

void EmotionUI::ActiveTap(EMOTION_TYPE type) {
    m_State = type;
    // All lists go off before the new one comes on. A list that goes off releases the tabs, and
    // one that comes on may make them wait, so the other order could cancel the new list's wait.
    for (Ref<SceneObject> list : m_Lists->Children()) list->SetActive(false);
    for (const EmoteTab& tab : EMOTE_TABS) {
        bool isOn = tab.type == type;
        m_Tabs->FindChild(tab.name)->Get<Button>()->SetNormalSprite(tab.sprite + std::string(isOn ? "_on" : "_off"));
        if (isOn) m_Lists->FindChild(tab.name)->SetActive(true);
    }
}

// ---- Emotes

void EmotionUI::PlayEmotion(const EmotionInfo& emote) {
    Close();
    // The use is noted when it is requested, without waiting for the server's answer.
    RememberUse(emote);
    EmotionManager::Inst()->PlayEmotion(m_UID, emote.ID);
}

void EmotionUI::PlayGroupEmotion(const EmotionInfo& emote) {
    Close();
    const PlayerInfo& player = *PlayerInfo::Inst();
    // The player alone is never unequal. An adult who targets a kid, or a kid who targets an
    // adult, needs an emote with UseAdultWithKid; otherwise a message appears and the emote isn't
    // remembered as used.
    bool isUnequal = m_UID != player.m_UID && CustomFunction::IsKid(player.m_Figure) != CustomFunction::IsKid(m_Figure);
    if (isUnequal && !emote.UseAdultWithKid)
        return UIManager::Inst()->Popup_Message(TextEnum::CannotUseTogetherEmotion_AdultAndKid);
    RememberUse(emote);
    EmotionManager::Inst()->SendGroupEmotionProposal(m_UID, emote);
}

void EmotionUI::PlayFunction(const EmotionInfo& emote) {
    using namespace EmoteIds;
    Close();
    // An id that fits neither this line nor the next only closes the picker.
    if (emote.ID == PLAIN_FUNCTION || IsDoggebi(emote.ID) || IsBoast(emote.ID)) PlayEmotion(emote);
    if (emote.ID == PROPOSE) AskForCouple();
}

// The obstacles are checked before the question, so the player isn't asked to confirm something
// that can't be sent.
Routine EmotionUI::AskForCouple() {
    constexpr int NO_COUPLE_MANAGER = 510501;
    if (!CoupleManager::Inst())
        co_return UIManager::Inst()->Popup_Message(TextManager::GetText(TextEnum::ErrorCode, NO_COUPLE_MANAGER) +
                                                   std::string(EnumName(PacketType::CS_REQ_COUPLE)));
    if (WaitingRoom_ObserverChar::IsOpenCheck(m_UID))
        co_return UIManager::Inst()->Popup_Message(TextEnum::VipRoomSlot_Couple_Desc);
    if (!co_await AskYesOrNo(TextManager::GetText(TextEnum::Couple_Request, UserLabel->Text()))) co_return;
    // The ride is unloaded only after a yes and before the request goes out, so declining leaves
    // the ride as it was.
    if (PlayerInfo::Inst()->m_isDualRide() || PlayerInfo::Inst()->m_isMultiRidePickUp())
        EmotionManager::Inst()->SendDualRide_Unload(0);
    CoupleManager::Inst()->Net->ReqCouple(m_UID);
}

void EmotionUI::SandActionItem(const EmotionInfo& emote) {
    Close();
    const ActionItemData* own = ActionItemManager::GetChar(PlayerInfo::Inst()->m_UID);
    if (!own) return Log::Error("SandActionItem is charater Null");
    const EquipInfo* item = ActionItemData::FindEmotionIDFromItemTableClass(emote.ID, own->fIGURE);
    // An item that can't be found counts as off, so the request is to switch it on. The direction
    // travels as an offset added to the emote's id, which makes a single number of the two.
    bool isOff = !item || own->IsLoadActionItemPlayDirection(*item);
    EmotionManager::Inst()->SandActionItem(
        emote.ID + (isOff ? ActionItemManager::PLAY_ACTION_ON : ActionItemManager::PLAY_ACTION_OFF));
}

bool EmotionUI::IsBookMarked(const EmotionInfo& emote) {
    return std::ranges::count(BookMarks(), emote.ID) > 0;
}

void EmotionUI::BookMark(const EmotionInfo& emote) {
    std::vector<int> ids = BookMarks();
    // erase returns how many it removed, and zero means there was no bookmark yet. With 3, 6
    // stored, toggling 6 leaves 3, and toggling it again gives 6, 3.
    if (std::erase(ids, emote.ID) == 0) ids.insert(ids.begin(), emote.ID);
    PlayerPrefsManager::BookMarkEmotionList(ids);
}

// ---- The ride

void EmotionUI::ShowRideButton() {
    RideOffer offer = RideOfferFor(m_UID);
    m_DualRideButton->Object().SetActive(offer != RideOffer::None);
    std::string sprite = offer == RideOffer::Land ? "emotion_popup_btn_land" : "emotion_popup_btn_ride";
    m_DualRideButton->SetNormalSprite(sprite);
    m_DualRideButton->SetPressedSprite(sprite + "_click");
}

// Seats may have been taken or left since the picker opened.
void EmotionUI::OnDualRide() {
    Close();
    if (WaitingRoom_ObserverChar::IsOpenCheck(m_UID)) return;
    RideOffer offer = RideOfferFor(m_UID);
    if (offer == RideOffer::Ride) EmotionManager::Inst()->SendDualRideSuggestion(m_UID);
    // On a ride with many seats the request has to say who gets off; on a ride for two it passes
    // 0. If the offer has lapsed since the button was shown, nothing is sent.
    if (offer == RideOffer::Land)
        EmotionManager::Inst()->SendDualRide_Unload(PlayerInfo::Inst()->m_isMultiRide() ? m_UID : 0);
}
