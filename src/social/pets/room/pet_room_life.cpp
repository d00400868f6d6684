/*
 * Shows in a waiting room what is done to pets and keeps the members' name tags in step. Server
 * answers and alerts mostly become an action, which OnPetAction looks up among the deeds to choose
 * a clip, a tag and a spoken line. The owner's client sends state, level and name to the others
 * through SendEventState and SendUserInfo, and incoming alerts are queued for Answer. A wish sent
 * by the server is kept in m_petster from BeginPetster until a deed ends it, and it takes the
 * place of the ordinary needs in the meantime.
 */
#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/small_item_records.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_ini.h"
#include "social/pets/pet_system.h"
#include "social/pets/room/char_name_tag_pet.h"
#include "social/pets/room/pet_animation_controller.h"
#include "social/pets/room/speech_balloon_pet.h"

// What happens to pets in a waiting room. Only its owner's client knows a pet's record; it tells the others what their
// name tags show.

using Action = ePET_ACTION_PLUG;
using Need = ePET_ALRAM_STATE;

// ---- What is done to a pet

struct PetDeed {
    // Decides both when the line appears and how long it stays; see Say.
    enum When { NOW, SOON, AFTER_CLIP };

    Action action;
    PetAnimation clip = PetAnimation::NONE;
    PetTag tag = PetTag::NONE;
    // Names the sentence in the pet's record rather than holding a text, since each pet has its
    // own. Null means that nothing is said.
    std::string PetData::*line = nullptr;
    When when = NOW;
    bool isSent = false;       // the line, to the room
    bool endsPetster = false;  // its wish is over

    // Null for an action without a row, which OnPetAction then ignores.
    static const PetDeed* Of(Action action);
};

const PetDeed* PetDeed::Of(Action action) {
    using Pet = PetData;
    using enum PetAnimation;
    using T = PetTag;
    // Fields left out of a row keep their defaults, so EMOTION plays its clip without a tag or a
    // line.
    static const PetDeed DEEDS[] = {
        {Action::FEED, FEED, T::DO_FEED, &Pet::Massege_Feed, AFTER_CLIP, true},
        {Action::BATHE, BATHE, T::DO_BATHE, &Pet::Massege_Bathe, AFTER_CLIP, true},
        {Action::PLAY, PLAY, T::DO_PLAY, &Pet::Massege_Play, AFTER_CLIP},
        {Action::EMOTION, EMOTION},
        {Action::PAIR_EMOTION1, Pair_Emotion1},
        {Action::PAIR_EMOTION2, Pair_Emotion2},
        {Action::FEED_BATHE_UNDER30, FEED_BATHE_UNDER30},
        {Action::EVOLUTION, EVOLUTION, T::DO_EVOLUTION},
        {Action::LEVELUP, NONE, T::DO_LEVELUP},
        {Action::PRAISE, Praise, T::NONE, &Pet::Massege_Praise},
        {Action::WAITROOM_IN, NONE, T::NONE, &Pet::Massege_WaitingRoomEntry, SOON},
        {Action::GAMEW_WIN, NONE, T::UP_EXP_10, &Pet::Massege_Victory, SOON},

        {Action::PETSTER_PATTING, Pester_Patting, T::NONE, &Pet::Massege_Petster_Patting},
        {Action::PETSTER_PLAYING, Pester_Playing, T::NONE, &Pet::Massege_Petster_Playing},
        {Action::PETSTER_FEEDING, Pester_Feeding, T::NONE, &Pet::Massege_Petster_Feeding},
        {Action::PETSTER_PRAISE, Pester_Praise, T::NONE, &Pet::Massege_Petster_Praise},
        {Action::PETSTER_FAIL, Pester_Fail, T::NONE, &Pet::Massege_Petster_Fail, NOW, false, true},
        {Action::PETSTER_SUCCECSS_PATTING, BATHE, T::DO_PETSTER_BATHE, &Pet::Massege_Petster_Patting, NOW, false, true},
        {Action::PETSTER_SUCCECSS_PLAYING, PLAY, T::DO_PETSTER_PLAY, &Pet::Massege_Play, NOW, false, true},
        {Action::PETSTER_SUCCECSS_FEEDING, FEED, T::DO_PETSTER_FEED, &Pet::Massege_Petster_Feeding, NOW, false, true},
        {Action::PETSTER_SUCCECSS_PRAISE, Praise, T::DO_PETSTER_PRAISE, &Pet::Massege_Praise, NOW, false, true},
    };
    auto deed = std::ranges::find(DEEDS, action, &PetDeed::action);
    return deed == std::end(DEEDS) ? nullptr : deed;
}

void PetAnimationController::OnPetAction(Action type, const std::string& param) {
    const PetDeed* deed = PetDeed::Of(type);
    // The owner's uid comes first and an optional detail for the tag second. LEVELUP with "7_Feed"
    // concerns the pet of member 7 and hands "Feed" to the tag.
    std::vector<std::string> fields = Text::Split(param, '_');
    if (!deed || !Object().IsActive() || !IsOwner(fields[0])) return;
    // Not as an event: there may be several pictures of this pet, and each shows it once.
    Ref<CharNameTagPet> tag = IsInRoom() || m_sceneModeState == PetSceneModeState::General_Normal ? NameTag() : nullptr;
    // The wish is cleared before the new tag is shown, or clearing it would wipe the tag of the
    // reward.
    if (deed->endsPetster) {
        m_petster = {};
        if (tag) tag->OnPetTag(PetTag::NONE, fields[0], "");
    }
    if (tag && deed->tag != PetTag::NONE) tag->OnPetTag(deed->tag, fields[0], fields.size() > 1 ? fields[1] : "");
    // Comes before Say, which counts on m_fDelay being that of the new clip.
    PetPlay(deed->clip);
    if (deed->line && IsInRoom() && balloon) Say(*deed);
    // Goes out last, when m_petster is already empty, so that the owner's UpdateTag sends the
    // ordinary needs again.
    if (deed->endsPetster) EventHub::PetAlret(int(ePet_ALRAM_PLUG::REFLASH_STATE), m_userUID, 0, 0, "");
}

void PetAnimationController::Say(const PetDeed& deed) {
    std::shared_ptr<PetData> pet = IsOwn() ? Record() : nullptr;
    // The record is there only on the owner's client, so only that one lets the pet speak. The
    // entry line is dropped while the PetInfo window is loaded.
    if (!pet || (deed.action == Action::WAITROOM_IN && UIManager::Inst()->Loaded(UITYPE::PetInfo))) return;
    constexpr float PAUSE = Pet_INI::Popup_StateTime;
    // With 4 seconds of the clip left, an AFTER_CLIP line waits those 4 seconds and three pauses
    // more; a SOON line waits one pause, and a NOW line none.
    float delay = deed.when == PetDeed::AFTER_CLIP ? m_fDelay + 3 * PAUSE : deed.when == PetDeed::SOON ? PAUSE : 0;
    float life = deed.when == PetDeed::NOW ? Pet_INI::Pester_Time : Pet_INI::BalloonPlayTime;
    balloon->PetMessageSend({m_userUID, delay, (*pet).*deed.line, life, deed.isSent});
}

// ---- On coming in

void PetAnimationController::FirstUpdate() {
    if (IsOwn() && !UIManager::Inst()->Loaded(UITYPE::PetInfo)) {
        std::string owner = std::to_string(m_userUID);
        const PlayerInfo& player = *PlayerInfo::Inst();
        if (SceneManager::IsInGameMode(SceneManager::PreScene())) {
            // Leaves m_isFirstUpdate unset, so OnFrame tries again each frame until the result
            // screen is gone. The pet doesn't follow its owner until then.
            if (UIManager::Inst()->Loaded(UITYPE::GAMERESULT)) return;
            if (player.inGameScore != 0 && player.isGameWin) EventHub::PetAction(Action::GAMEW_WIN, owner);
        }
        std::shared_ptr<PetData> pet = Record();
        if (pet && (PetRules::IsFeed(*pet) || PetRules::IsBathe30(*pet)))
            EventHub::PetAction(Action::FEED_BATHE_UNDER30, owner);
    }
    // Also set when the pet isn't the player's or the PetInfo window is loaded; the greetings are
    // then skipped for good, but following may begin.
    m_isFirstUpdate = true;
}

void PetAnimationController::OnCharLoadComplate(CharInfo* info) {
    // The player's own pet needs no asking. For the others, the owner is asked for the state once
    // more whenever an avatar has finished loading.
    if (!info || !IsInRoom() || !m_isLoad || IsOwn()) return;
    NetComponent_Pet::OfPlayer()->ReqAlert(m_userUID, ePet_ALRAM_PLUG::GIVE_EVENT_STATE, PlayerInfo::Inst()->m_UID, 0,
                                           0, "");
}

// ---- What members tell each other

void PetAnimationController::OnPetAlret(int type, uint32_t sendUID, uint64_t data, uint64_t data2,
                                        const std::string& param) {
    // Only queued here, since news may come before Load is done; OnFrame passes it on to Answer.
    if (IsInRoom()) m_alerts.push_back({ePet_ALRAM_PLUG(type), sendUID, data, data2, param});
}

void PetAnimationController::Answer(const Pet_AlramData& alert) {
    // An alert is queued by each pet in the room, so news about one pet has to be matched with its
    // owner, or all of them would take it.
    bool isFromOwner = alert.sendUID == m_userUID;
    switch (alert.plug) {
        case ePet_ALRAM_PLUG::GIVE_EVENT_STATE:
            return SendEventState();
        case ePet_ALRAM_PLUG::GIVE_PET_UID:
            // Only the owner's client can answer, and it replies to the one who asked instead of
            // to everybody.
            if (IsOwn() && Record())
                NetComponent_Pet::OfPlayer()->ReqAlert(alert.sendUID, ePet_ALRAM_PLUG::RECV_PET_UID, m_userUID,
                                                       m_petUID, 0, "");
            return;
        case ePet_ALRAM_PLUG::RECV_PET_UID:
            if (isFromOwner) m_petUID = alert.data;
            return UpdateTag();  // whoever has just come in doesn't know the others' pets yet
        case ePet_ALRAM_PLUG::UPDATE_USERINFO:
            if (isFromOwner) ShowLevel(int(alert.data), alert.param);
            return;
        case ePet_ALRAM_PLUG::PET_ACTION_PLAY:
            // Becomes a local action, so that each client plays the clip by itself.
            if (isFromOwner) EventHub::PetAction(Action::PLAY, std::to_string(m_userUID));
            return;
        case ePet_ALRAM_PLUG::REFLASH_STATE:
            if (isFromOwner) UpdateTag();
            return;
        default:
            return;
    }
}

void PetAnimationController::ShowLevel(int level, const std::string& name) {
    Ref<UserInfo_Room> users = UserInfo_Room::Inst();
    std::shared_ptr<UserInfo> owner = users ? users->GetUserInfo(m_userUID) : nullptr;
    if (!owner) return;
    // One that hasn't been known so far has not grown.
    if (owner->m_petLevel != 0 && level > owner->m_petLevel) {
        // Ends a wait left from an earlier level, so that two of them don't both report.
        m_coroutineAlret.Stop();
        m_coroutineAlret = LevelUp();
    }
    users->PetLevelUpdate(m_userUID, level, name);
    if (Ref<CharNameTagPet> tag = NameTag()) tag->Refresh();
}

// Once the pet is at what has earned it the level.
Routine PetAnimationController::LevelUp() {
    static constexpr const char* CAUSES[] = {"Play", "Feed", "Bathe"};
    // Searches within the last trigger, so a longer name that contains "Feed" counts as well. The
    // word found goes into the action's text, as in "7_Feed".
    auto cause = [this] {
        return std::ranges::find_if(CAUSES,
                                    [this](const char* clip) { return m_lastTrigger.find(clip) != std::string::npos; });
    };
    co_await Until([cause] { return cause() != std::end(CAUSES); });
    std::string clip = *cause();
    co_await NextFrame();
    EventHub::PetAction(Action::LEVELUP, fmt::format("{}_{}", m_userUID, clip));
}

// Level and name travel as data and param, which is where Answer picks them up for ShowLevel.
void PetAnimationController::SendUserInfo() {
    if (std::shared_ptr<PetData> pet = Record())
        NetComponent_Pet::OfPlayer()->ReqAlert(0, ePet_ALRAM_PLUG::UPDATE_USERINFO, m_userUID, uint64_t(pet->Level), 0,
                                               pet->PetName);
}

void PetAnimationController::SendEventState() {
    std::shared_ptr<PetData> pet = IsOwn() ? Record() : nullptr;
    if (!pet) return;
    // Takes in a new wish first, so that the state sent below already includes it.
    BeginPetster();
    bool isWishing = m_petster.state != Need::NONE;
    // During a wish the owner's state is that wish, and the others get NONE. Otherwise UpdateState
    // works out both, one for the owner and one for the rest.
    Need own = isWishing ? m_petster.state : PetRules::UpdateState(pet.get(), false);
    Need others = isWishing ? Need::NONE : PetRules::UpdateState(pet.get(), true);
    NetComponent_Pet::OfPlayer()->ReqAlert(0, ePet_ALRAM_PLUG::RECV_EVENT_STATE, m_userUID, uint64_t(own),
                                           uint64_t(others), m_petster.end);
}

void PetAnimationController::UpdateTag() {
    // Called for any pet, but it sends only for the player's own one, and only once its record is
    // there.
    if (!IsInRoom() || !IsOwn() || !UserInfo_Room::Inst() || !Record()) return;
    SendEventState();
    SendUserInfo();
}

// ---- What the server says that it wishes

void PetAnimationController::BeginPetster() {
    struct Wish {
        Need state;
        Action action;
    };
    // The order is part of the message: news.data counts from 1, so 2 means PETSTER_PATTING.
    static constexpr Wish WISHES[] = {{Need::PETSTER_FEEDING, Action::PETSTER_FEEDING},
                                      {Need::PETSTER_PATTING, Action::PETSTER_PATTING},
                                      {Need::PETSTER_PRAISE, Action::PETSTER_PRAISE},
                                      {Need::PETSTER_PLAYING, Action::PETSTER_PLAYING}};
    std::vector<Pet_AlramData>& wishes = NetComponent_Pet::OfPlayer()->listPetster;
    auto own = std::ranges::find(wishes, m_petUID, &Pet_AlramData::data2);  // another pet may never come here
    if (own == wishes.end()) return;
    // Copied because erasing makes the iterator invalid. The entry goes even if it turns out to be
    // over or out of range, so it isn't looked at twice.
    Pet_AlramData news = *own;
    wishes.erase(own);
    double left = TimeManager::LeftTime(CustomFunction::ConvertServerTimeToDateTime(news.param)).TotalSeconds();
    // With four wishes, 1 to 4 are valid; 0 or 5 is dropped, as is a wish whose time is up.
    if (left <= 0 || news.data < 1 || news.data > std::size(WISHES)) return;
    const Wish& wish = WISHES[news.data - 1];
    // Stays set after the action below, because the PETSTER actions that begin a wish don't end
    // it. PetsterResult needs it to choose the reward.
    m_petster = {wish.state, news.param};
    EventHub::PetAction(wish.action, std::to_string(m_userUID));
}

void PetAnimationController::PetsterResult(bool isResult) {
    static constexpr std::pair<Need, Action> REWARDS[] = {{Need::PETSTER_FEEDING, Action::PETSTER_SUCCECSS_FEEDING},
                                                          {Need::PETSTER_PLAYING, Action::PETSTER_SUCCECSS_PLAYING},
                                                          {Need::PETSTER_PRAISE, Action::PETSTER_SUCCECSS_PRAISE},
                                                          {Need::PETSTER_PATTING, Action::PETSTER_SUCCECSS_PATTING}};
    std::string owner = std::to_string(m_userUID);
    if (!isResult) return EventHub::PetAction(Action::PETSTER_FAIL, owner);
    // The reward depends on the wish still held in m_petster, which OnPetAction then clears.
    // Without a current wish nothing happens.
    for (auto [state, action] : REWARDS)
        if (m_petster.state == state) return OnPetAction(action, owner);
}

// ---- Answers

void PetAnimationController::OnPetInfo(bool isResult, const std::vector<std::shared_ptr<PetData>>&) {
    // The record may have changed, so level and name go out to the room again.
    if (isResult && IsInRoom() && Object().IsActive() && IsOwn()) SendUserInfo();
}

void PetAnimationController::OnPetEmotion(uint32_t userUID, int emotionId) {
    std::shared_ptr<PetInfo> row = IsInRoom() && userUID == m_userUID ? GetInfoTable() : nullptr;
    // An emotionId of 0 is turned away first, so it can't match a row whose own emote is 0.
    if (!row || emotionId == 0) return;
    std::pair<int, Action> emotes[] = {{row->pet_soloemo1, Action::EMOTION},
                                       {row->pet_duetemo1, Action::PAIR_EMOTION1},
                                       {row->pet_duetemo2, Action::PAIR_EMOTION2}};
    for (auto [id, action] : emotes)
        if (id == emotionId) return EventHub::PetAction(action, std::to_string(userUID));
}

void PetAnimationController::OnPetResult(PetPacketType type, bool isResult, const std::string& param) {
    using enum PetPacketType;
    if (!Object().IsActive()) return;
    // Takes away the question that LoadForCard has put on the card, and so has to come before the
    // return for pets outside a room.
    if (type == NAME_SETTING && isResult && !IsInRoom() && balloon) balloon->Hide();
    if (!IsInRoom()) return;
    if (type == PETSTER && IsOwn()) return PetsterResult(isResult);
    // Feeding and bathing concern the pet on every client, whoever did it. The other answers
    // matter only to the owner's own pet.
    bool isCare = type == FEED || type == BATHE;
    bool isOwnNews = type == NAME_SETTING || type == NAME_CHANGE || type == PLAY || type == LOVE_REREWARD;
    if (isCare || (isOwnNews && IsOwn())) coroutinePetResult = Result(type, isResult, param);
}

// param is taken by value because the routine goes on after OnPetResult has returned, when a
// reference might no longer be valid.
Routine PetAnimationController::Result(PetPacketType type, bool isResult, std::string param) {
    using enum PetPacketType;
    co_await PetSystem::UpdateTableCorutine();
    // Follows the table update so that fresh values are sent, and comes before the check because a
    // refusal refreshes the tag too.
    UpdateTag();
    if (!isResult) co_return;
    // The answer to PLAY is handled only by the owner's client, so the others have to be told to
    // show it.
    if (type == PLAY) NetComponent_Pet::OfPlayer()->ReqAlert(0, ePet_ALRAM_PLUG::PET_ACTION_PLAY, m_userUID, 0, 0, "");
    std::vector<std::string> fields = Text::Split(param, '_');  // the pet, who cared, its owner, and the item
    // With "55_9_7_120" the pet of member 7 reacts and "7_120_7" is passed on, from which
    // OnPetAction reads 7 as the owner and 120 as the tag's detail. Pets of other members stop
    // here.
    if ((type != FEED && type != BATHE) || fields.size() != 4 || !IsOwner(fields[2])) co_return;
    EventHub::PetAction(type == FEED ? Action::FEED : Action::BATHE,
                        fmt::format("{}_{}_{}", fields[2], fields[3], fields[2]));
}
