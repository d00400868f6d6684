/*
 * Shows the phases of the liars' game on a clock shared by all clients, and deals the players out
 * to their seats. A phase sets the server's time with SetTime, Begin translates it into m_start on
 * the local clock, and each Step animates from there and pushes m_start on by its length, so steps
 * follow one another without drift. OnInitialize hands over the avatars and fills the seats by
 * slot; SlotReposition later deals them again by speaking order. InitializeImageResources brings
 * the screen back to its blank state between uses.
 */
#include "games/party/liar/ingame_ui_manager_liar.h"

#include "avatar/animation/animation_records.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/widgets/custom_ui_input.h"
#include "events/event_hub.h"
#include "games/party/liar/char_manager_liar.h"
#include "games/party/liar/char_slot_liar.h"
#include "games/party/liar/ingame_manager_liar.h"
#include "games/party/liar/stage_manager_liar.h"
#include "games/party/liar/topic_roulette.h"
#include "platform/device/device.h"
#include "platform/device/soft_keyboard.h"
#include "platform/render/window.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/text_list.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_tools.h"
#include "social/chat/full_chat_window.h"

REFLECT(IngameUIManager_Liar, Component,
        FIELDS(m_voteTimeSettingBase, m_voteTimeSettingPanel, m_voteTimeSettingLabel, m_voteTimeButtons, m_introSprite,
               m_blackout, m_produceCharSprite, m_produceTextPanel, m_produceTextMainSprite, m_produceTextSprites,
               m_defaultTextCliping, m_wideTextCliping, m_citizenText, m_liarText, m_roundBaseSprite,
               m_roundNumberSprite1, m_roundNumberSprite2, m_roundPopupSprite, m_roundTitleSprite, m_roundKeyWordPanel,
               m_roundKeywordLabel, m_roulette, m_roundTopicBaseSprite, m_roundTimePanel, m_roundTimeGaugePanel,
               m_roundTimeGaugeLabel, m_bettingBase, m_totalGoldLabel, m_bettingHalfGoldLabel, m_bettingMaxGoldLabel,
               m_charSlot, m_fundSprite, m_fundBettingSprite, m_fundLabel, m_chatBox, m_chatGaugePanel, m_chatTimeLabel,
               m_chatLabel, m_chatLineSprite, m_chatInputLineSprite, m_chatInput, m_chatButton, m_voteTitle,
               m_voteTimeGaugePanel, m_voteTimeLabel, m_voteChatTextList, m_liarSprite, m_resultSprite,
               m_resultKeywordSprite, m_resultKeywordLabel, m_emotionButtons),
        METHODS(OnVoteTimeChange, OnVoteTime, BettingMin, BettingHalf, BettingMax, SendExplain, DoneExplain,
                OnFullChatWindow, OnChoice, OnSweat, OnSmile, OnHandCuff, OnQuestion))

void IngameUIManager_Liar::OnCreate() {
    EventHub::OnRecvVote.Add(this, &IngameUIManager_Liar::OnRecvVote);
    EventHub::OnEmotion.Add(this, &IngameUIManager_Liar::OnEmotion);
    EventHub::OnChat.Add(this, &IngameUIManager_Liar::OnChat);
}

void IngameUIManager_Liar::OnStart() {
    m_stageMgr = Scene::FindFirst<StageManager_Liar>();
    // Must run before an animation moves the parts, since this first call records their places as
    // the ones to return to.
    InitializeImageResources(true);
}

bool IngameUIManager_Liar::HasTopics() const {
    return m_roulette->HasTopics();
}

// ---- The time that all clients share

// A phase may be announced, but one that lies far ahead would stop the screen for good.
void IngameUIManager_Liar::SetTime(DateTime time) {
    constexpr double FURTHEST = 10;
    // If it is 12:00:00 and the server names 12:05:00, the screen waits for 12:00:10 instead.
    m_time = std::min(time, TimeManager::GetDateTime().AddSeconds(FURTHEST));
}

// Besides returning the gap, this moves m_time on by spentTime, so a following phase begins where
// this one is due to end. Calling it twice for one phase would shift the clock twice.
double IngameUIManager_Liar::GetTimeGap(double spentTime) {
    double gap = TimeManager::CalculationTime(m_time).TotalSeconds();
    m_time = m_time.AddSeconds(spentTime);
    return gap;
}

void IngameUIManager_Liar::Begin(double length) {
    // With the local clock at 100 and a gap of 2, m_start becomes 98, so the first Step begins 2
    // seconds in and a late client catches up.
    m_start = Time::RealSinceStart() - GetTimeGap(length);
}

// Calls show with the share of the step that has passed, from 0 to 1, at least once even if the
// step's time is already over. While m_start still lies ahead of the clock, the clamp holds the
// share at 0.
Routine IngameUIManager_Liar::Step(double seconds, Callback<void(float part)> show, Callback<bool()> isOver) {
    auto passed = [this] { return Time::RealSinceStart() - m_start; };
    do {
        show(float(std::clamp(passed() / seconds, 0.0, 1.0)));
        co_await NextFrame();
    } while (passed() < seconds && !isOver());
    // The last frame rarely falls exactly on the end, so the final state is shown explicitly,
    // unless isOver has cut the step short.
    if (!isOver()) show(1);
    // Adds the planned length and not the measured one: a 0.2 second step that ends after 0.23
    // leaves the next one 0.03 seconds in, so frame delays don't add up.
    m_start += seconds;
}

Routine IngameUIManager_Liar::Fade(Ref<Widget> widget, bool isIn, double seconds) {
    widget->Object().SetActive(true);
    co_await Step(seconds, {this, [widget, isIn](float part) { widget->SetAlpha(isIn ? part : 1 - part); }});
    // A widget that has faded out is switched off as well, while one that has faded in stays on.
    widget->Object().SetActive(isIn);
}

void IngameUIManager_Liar::StopAll() {
    for (Routine* sequence : {&m_phase, &m_part, &m_confuse}) sequence->Stop();
}

// ---- The screen

void IngameUIManager_Liar::HideAll() {
    auto hide = [](const auto& parts) {
        for (const auto& part : parts) part->Object().SetActive(false);
    };
    hide(std::vector<Ref<Component>>{
        m_introSprite, m_blackout, m_produceCharSprite, m_roundBaseSprite, m_roundNumberSprite1, m_roundNumberSprite2,
        m_roundPopupSprite, m_roundTitleSprite, m_roulette, m_roundTopicBaseSprite, m_roundKeyWordPanel, m_fundSprite,
        m_fundBettingSprite, m_liarSprite, m_resultSprite, m_resultKeywordSprite, m_citizenText, m_liarText});
    for (Ref<SceneObject> part : {m_voteTimeSettingBase, m_bettingBase, m_roundTimePanel, m_chatBox, m_voteTitle})
        part->SetActive(false);
}

void IngameUIManager_Liar::ResetInput() {
    m_chatLabel->SetText("");
    m_chatInput->SetValue("");
    m_chatInput->GetLabel()->SetText("");
    m_chatInput->RemoveFocus();
    // Handlers attached for one explanation must not hear what is typed in the next.
    m_chatInput->ChangeHandlers().Clear();
    m_chatInput->Object().Get<TouchBox>()->SetEnabled(false);
    for (Ref<Sprite> line : {m_chatLineSprite, m_chatInputLineSprite}) line->Object().SetActive(false);
    m_chatButton->SetActive(false);
}

void IngameUIManager_Liar::InitializeImageResources(bool isFirst) {
    HideAll();
    ResetInput();
    m_voteTimeSettingLabel->SetText("");
    m_roundKeyWordPanel->SetClipOffset({0, 360});
    CloseCaptions();
    m_bettingType = LiarBet::None;
    ShowEmotionButtons(1, true);
    // The first call only notes the layout's own places and returns; the seats have put their
    // votes in order in their own OnCreate.
    if (isFirst) {
        m_defaultHeight = m_chatBox->LocalPosition().y;
        m_characterPlace = m_produceCharSprite->Object().LocalPosition();
        m_caption3Place = m_produceTextSprites[2]->Object().LocalPosition();
        return;
    }
    for (Ref<CharSlot_Liar> seat : m_charSlot) {
        seat->EndVote();
        seat->ResetVote();
    }
    // The reset may come in the middle of an explanation, whose state would otherwise last into
    // the next round.
    if (m_nowExplain) LeaveSpeaker();
}

// Centres the number on x. With x 100 and apart 40, round 12 puts liar_round_1 at 80 and
// liar_round_2 at 120, while round 7 stands alone at 100.
void IngameUIManager_Liar::ShowRoundNumber(int x, int y, int apart) {
    bool hasTwo = m_currentRound > 9;
    m_roundNumberSprite1->Object().SetActive(true);
    m_roundNumberSprite2->Object().SetActive(hasTwo);
    m_roundNumberSprite1->SetSpriteName(fmt::format("liar_round_{}", hasTwo ? m_currentRound / 10 : m_currentRound));
    m_roundNumberSprite2->SetSpriteName(fmt::format("liar_round_{}", m_currentRound % 10));
    m_roundNumberSprite1->Object().SetLocalPosition({hasTwo ? x - apart / 2 : x, y, 0});
    // Written this way, the digits stay exactly apart from each other even when halving an odd
    // distance rounds down: 41 gives 80 and 121.
    m_roundNumberSprite2->Object().SetLocalPosition({x - apart / 2 + apart, y, 0});
}

void IngameUIManager_Liar::ShowPopup(const char* base, const char* title) {
    for (auto [sprite, name] : {std::pair(m_roundPopupSprite, base), {m_roundTitleSprite, title}}) {
        sprite->Object().SetActive(true);
        sprite->SetSpriteName(name);
        sprite->MakePixelPerfect();
    }
}

void IngameUIManager_Liar::HidePopup() {
    for (Ref<Sprite> sprite : {m_roundPopupSprite, m_roundTitleSprite}) sprite->Object().SetActive(false);
}

// The gauge's region moves away from what it shows.
void IngameUIManager_Liar::ShowClock(Ref<Panel> gauge, Ref<Label> label, float part, int seconds) {
    // A part of 0.25 on a clip whose z is 400 shifts the region by -100.
    gauge->SetClipOffset({-part * gauge->BaseClip().z, 0});
    label->SetText(fmt::format("{}초", seconds));
}

Routine IngameUIManager_Liar::LandStamp(Ref<Sprite> stamp) {
    stamp->Object().SetActive(true);
    co_await Step(0.2, {this, [stamp](float part) {
                            // The stamp shrinks from 1.5 to 0.8 in the first 0.7 of the step, then
                            // springs back to 1; at 0.85 it stands at 0.9. Both branches give 0.8
                            // at 0.7, so there is no jump.
                            float scale = part <= 0.7f ? 1.5f - part : 0.8f + (part - 0.7f) / 0.3f * 0.2f;
                            stamp->Object().SetLocalScale({scale, scale, 1});
                        }});
    SoundManager::Inst()->PlaySE(eSoundEffect::Liar_stamp);
}

// With a keyboard below it, the player's own text moves up.
void IngameUIManager_Liar::OnFrame() {
    if (!m_nowExplain) return;
    // Starts from the default on each frame, so the box drops back by itself once the keyboard
    // closes or the input loses focus.
    float height = m_defaultHeight;
    int keyboard = Device::Keyboard().Height();
    if (m_nowChatting && m_chatInput->IsSelected() && ScreenSize().x > ScreenSize().y && keyboard > 0)
        height = std::clamp(UiTools::FromScreen({0, keyboard}, *m_chatBox->Parent()).y, m_defaultHeight, 0.f);
    glm::vec3 place = m_chatBox->LocalPosition();
    m_chatBox->SetLocalPosition({place.x, height, place.z});
}

// ---- Seats

void IngameUIManager_Liar::OnInitialize(Ref<CharManager_Liar> charMgr, Ref<IngameManager_Liar> liar) {
    m_charMgr = charMgr;
    m_liarMgr = liar;
    uint32_t gold = PlayerInfo::Inst()->Gold();
    // Takes off the stake without wrapping below zero: 300 gold and a stake of 500 leave 0.
    m_currentMoney = gold - std::min(gold, LiarStake());
    OrderedMap<int, GameCast::User> users = m_charMgr->GetUserInfoList();
    // Until the speaking order is known, a player sits at the index of their slot in the waiting
    // room.
    for (int slot = 0; slot < SEATS; ++slot) {
        if (GameCast::User user = users.get(slot))
            m_charSlot[size_t(slot)]->SetSlot(user, m_charMgr->HeadOf(slot), m_currentMoney);
        else
            m_charSlot[size_t(slot)]->SetEmpty();
    }
}

// In the order in which they will speak.
void IngameUIManager_Liar::SlotReposition() {
    OrderedMap<int, int> seatOfSlot;
    // All seats are cleared first, so that one which no player claims below doesn't keep its
    // former occupant.
    for (Ref<CharSlot_Liar> seat : m_charSlot) seat->SetEmpty();
    for (const LiarPlayer& player : m_players) {
        GameCast::User user = m_charMgr->UserOf(player.uid);
        // Turns count from 1 and become indices into m_charSlot, so turn 3 takes index 2, and a
        // turn outside 1 to SEATS is skipped. So is a player whom the cast no longer knows.
        if (!user || player.turn < 1 || player.turn > SEATS) continue;
        int seat = player.turn - 1;
        seatOfSlot[user->m_SlotNum] = seat;
        m_charSlot[size_t(seat)]->SetSlot(user, m_charMgr->HeadOf(user->m_SlotNum), m_currentMoney);
    }
    // The stage gets the same mapping from slot to seat, so avatars and seats stay in one order.
    m_stageMgr->SwapPlayerPosition(seatOfSlot);
}

Ref<CharSlot_Liar> IngameUIManager_Liar::SeatOf(uint32_t uid) const {
    for (Ref<CharSlot_Liar> seat : m_charSlot)
        if (seat->GetInfo() && seat->GetInfo()->m_UID == uid) return seat;
    return nullptr;
}

// Searches by the slot in the player's record, because after SlotReposition the index of a seat no
// longer equals the slot. Returns null when nobody from that slot is seated.
Ref<CharSlot_Liar> IngameUIManager_Liar::SeatOfSlot(int slot) const {
    for (Ref<CharSlot_Liar> seat : m_charSlot)
        if (seat->GetInfo() && seat->GetInfo()->m_SlotNum == slot) return seat;
    return nullptr;
}

// ---- Gestures and chat

void IngameUIManager_Liar::ShowEmotionButtons(float alpha, bool areEnabled) {
    for (Ref<Button> button : m_emotionButtons) {
        button->Object().Get<Sprite>()->SetAlpha(alpha);
        button->SetInteractive(areEnabled, true);
    }
}

void IngameUIManager_Liar::OnEmotion(int emotionID, uint32_t player, uint32_t) {
    // The handler is registered in OnCreate, so a gesture may arrive before OnInitialize has set
    // m_charMgr. The seat's bubble follows only when the cast returns an emote, which keeps it in
    // line with the avatar: no bubble appears for a gesture that was refused.
    auto emote = m_charMgr ? m_charMgr->PlayEmotionOf(player, emotionID) : nullptr;
    Ref<CharSlot_Liar> seat = SeatOf(player);
    if (emote && seat) seat->OnEmotion(*emote);
}

// What players write must not look like marks of ours.
void IngameUIManager_Liar::OnChat(const std::string& name, const std::string& chat, ChatType type) {
    if (type != ChatType::General) return;
    // The event carries no uid, so one's own lines are told by nickname; they are set in bold.
    bool isOwn = name == PlayerInfo::Inst()->m_Nickname;
    m_voteChatTextList->Add(fmt::format(fmt::runtime(isOwn ? "[b][{}][{}］[-]: {}[/b]" : "[{}][{}］[-]: {}"), "ffffff",
                                        TextManager::CheckSpecialCharacter(name),
                                        TextManager::CheckSpecialCharacter(chat)));
}

void IngameUIManager_Liar::OnFullChatWindow() {
    FullChatWindow::Inst()->OpenFullChatWindow();
}
