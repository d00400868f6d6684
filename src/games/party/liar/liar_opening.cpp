/*
 * Leads a client through the first half of a round: the length of the vote, the intro, the reveal
 * of the role, the topic, and then either the word or the liar's bet. A new sequence is stored in
 * m_phase after StopAll and awaits its parts one after the other, each opened by Begin with its
 * planned length. Either ending sends a bet request. The callback that OnIntro keeps asks for the
 * game, and CancelRound uses it again.
 */
#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "games/party/liar/char_slot_liar.h"
#include "games/party/liar/ingame_manager_liar.h"
#include "games/party/liar/ingame_ui_manager_liar.h"
#include "games/party/liar/topic_roulette.h"
#include "platform/scene/time.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

// ---- How long votes take

void IngameUIManager_Liar::OnVoteTimeSetting() {
    StopAll();
    m_phase = ChooseVoteTime();
}

// By its own clock: whoever has loaded late may choose as long as anybody.
Routine IngameUIManager_Liar::ChooseVoteTime() {
    constexpr float SECONDS = 10;
    m_blackout->Object().SetActive(true);
    m_blackout->SetAlpha(1);
    m_voteTimeSettingBase->SetActive(true);
    m_start = Time::RealSinceStart();
    co_await Step(SECONDS, {this, [this](float part) {
                                // Counts down in whole seconds: at a quarter of the time 11 - 2.5
                                // gives 8, at the end 1. Without the case for 0 the first moment
                                // would show 11.
                                int left = part == 0 ? int(SECONDS) : int(SECONDS + 1 - part * SECONDS);
                                ShowClock(m_voteTimeSettingPanel, m_voteTimeSettingLabel, part, left);
                            }});
    RequestVoteTime();
}

void IngameUIManager_Liar::OnVoteTimeChange(int type) {
    // Types count from 1 and the buttons from 0, so the range is checked before either is looked
    // up.
    if (m_voteTimeType == type || type < 1 || size_t(type) > m_voteTimeButtons.size()) return;
    m_voteTimeButtons[size_t(m_voteTimeType - 1)]->SetNormalSprite("liar_time_btn_off");
    m_voteTimeButtons[size_t(type - 1)]->SetNormalSprite("liar_time_btn_on");
    m_voteTimeType = type;
}

// The player confirms early. The countdown has to stop first, or its end would send the request a
// second time.
void IngameUIManager_Liar::OnVoteTime() {
    m_phase.Stop();
    RequestVoteTime();
}

void IngameUIManager_Liar::RequestVoteTime() {
    constexpr std::array<uint32_t, 4> MILLISECONDS{60'000, 180'000, 300'000, 600'000};
    m_voteTimeSettingBase->SetActive(false);
    // Type 2, for example, sends 180,000 milliseconds, which is three minutes. The table has four
    // entries, so a fifth button would need a fifth entry.
    m_liarMgr->Liar().ReqVoteTime(MILLISECONDS[size_t(m_voteTimeType - 1)]);
}

// Sets a still picture without a sequence. It stays until Intro switches off the blackout and the
// character and closes the captions.
void IngameUIManager_Liar::OnWaitForVoteTimeSetting() {
    m_blackout->Object().SetActive(true);
    m_blackout->SetAlpha(1);
    CloseCaptions();
    m_produceTextPanel->Object().SetActive(true);
    m_produceTextPanel->SetAlpha(1);
    // Must come after CloseCaptions, which leaves the clip only one unit wide.
    m_produceTextPanel->SetBaseClip(m_wideTextCliping);
    m_produceCharSprite->Object().SetActive(true);
    m_produceCharSprite->Object().SetLocalPosition(m_characterPlace);
    m_produceCharSprite->SetAlpha(1);
    m_produceCharSprite->SetSpriteName("liar_character_time");
    m_produceCharSprite->MakePixelPerfect();
    Sprite& caption = *m_produceTextSprites[2];
    caption.Object().SetActive(true);
    caption.SetSpriteName("liar_text_time");
    caption.MakePixelPerfect();
    // Centred for this use, with just the height from the template. CancelRound shows the same
    // sprite, so it sets name, size and place anew.
    caption.Object().SetLocalPosition({0, m_caption3Place.y, 0});
}

// ---- The intro

void IngameUIManager_Liar::OnIntro(Callback<void()> initializeGame) {
    m_initializeGame = initializeGame;
    StopAll();
    m_phase = Intro();
}

// Three steps of one second fill the planned three. The game is asked for only when the picture
// has faded out.
Routine IngameUIManager_Liar::Intro() {
    Begin(3);
    for (Ref<Widget> part : std::vector<Ref<Widget>>{m_blackout, m_produceCharSprite}) part->Object().SetActive(false);
    m_voteTimeSettingBase->SetActive(false);
    CloseCaptions();
    m_voteTimeSettingLabel->SetText("");
    co_await Fade(m_introSprite, true, 1);
    co_await Step(1);
    co_await Fade(m_introSprite, false, 1);
    m_initializeGame();
}

// ---- A picture with a caption

void IngameUIManager_Liar::CloseCaptions() {
    glm::vec4 closed = m_defaultTextCliping;
    closed.z = 1;
    m_produceTextPanel->SetBaseClip(closed);
    m_produceTextPanel->Object().SetActive(false);
    m_produceTextMainSprite->Object().SetActive(false);
    for (Ref<Sprite> caption : m_produceTextSprites) caption->Object().SetActive(false);
    for (Ref<Sprite> caption : {m_citizenText, m_liarText}) caption->Object().SetActive(false);
}

// Takes 0.5 + 1 + 2/3 + hold + 0.5 seconds, so about 3.67 with a hold of 1. The length given by
// the caller also covers what the caller adds: RevealRole passes about 4.17 because its own fade
// of 0.5 follows. Whoever calls this has to see to it that the blackout is lifted later.
Routine IngameUIManager_Liar::Announce(Announcement what, Callback<void()> whenBlack) {
    Begin(what.length);
    CloseCaptions();
    m_produceCharSprite->Object().SetActive(false);
    co_await Fade(m_blackout, true, 0.5);
    whenBlack();

    m_produceCharSprite->SetSpriteName(what.character);
    m_produceCharSprite->MakePixelPerfect();
    m_produceCharSprite->Object().SetActive(true);
    co_await Step(
        1, {this, [this](float part) {
                constexpr float RISE = 30;
                m_produceCharSprite->SetAlpha(part);
                m_produceCharSprite->Object().SetLocalPosition(m_characterPlace - glm::vec3(0, (1 - part) * RISE, 0));
            }});

    for (Ref<Widget> caption : what.captions) caption->Object().SetActive(true);
    m_produceTextPanel->Object().SetActive(true);
    co_await Step(2 / 3., {this, [this, clip = what.clip](float part) {
                               // Only the width grows, from the 1 that CloseCaptions set: a clip
                               // 900 wide has come to 451 halfway.
                               m_produceTextPanel->SetBaseClip({clip.x, clip.y, 1 + part * clip.z, clip.w});
                               m_produceTextPanel->SetAlpha(part);
                           }});
    co_await Step(what.hold);
    co_await Step(0.5, {this, [this](float part) {
                            m_produceTextPanel->SetAlpha(1 - part);
                            m_produceCharSprite->SetAlpha(1 - part);
                        }});
    m_produceTextPanel->Object().SetActive(false);
    m_produceCharSprite->Object().SetActive(false);
}

// The liar's captions stand at either side of the main one, a citizen's behind it.
void IngameUIManager_Liar::ArrangeRole() {
    Sprite &first = *m_produceTextSprites[0], &second = *m_produceTextSprites[1];
    first.SetSpriteName(m_isLiar ? "liar_text_1" : "liar_text_4");
    first.MakePixelPerfect();
    // Half the main caption and a gap of 10: with a width of 300 the liar's side captions go to
    // -160 and 160.
    float side = float(m_produceTextMainSprite->Width()) / 2 + 10;
    m_produceTextMainSprite->Object().SetLocalPosition({m_isLiar ? 0 : -260, 0, 0});
    first.Object().SetLocalPosition({m_isLiar ? -side : 430, 0, 0});
    second.Object().SetLocalPosition({side, 0, 0});
}

Routine IngameUIManager_Liar::RevealRole() {
    ArrangeRole();
    std::vector<Ref<Widget>> captions{m_produceTextMainSprite, m_produceTextSprites[0]};
    if (m_isLiar) captions.push_back(m_produceTextSprites[1]);
    co_await Announce({.length = 4.1666665,
                       .hold = 1,
                       .character = m_isLiar ? "liar_character_liar" : "liar_character_citizen",
                       .captions = captions,
                       .clip = m_defaultTextCliping},
                      {this, [this] {
                           SoundManager::Inst()->PlaySE(eSoundEffect::Liar_jobopen);
                           // The seats are moved here, under the full blackout, so that nobody
                           // sees them jump.
                           SlotReposition();
                       }});
    co_await Fade(m_blackout, false, 0.5);
}

// ---- A round begins

void IngameUIManager_Liar::OnRound(const LiarRound& round) {
    StopAll();
    // StopAll leaves the screen as it stood, so whatever a broken-off phase had open has to be
    // cleared here.
    InitializeImageResources(false);
    m_roundEnd = false;
    m_prizeMoney = round.fund;
    m_isLiar = round.isLiar;
    m_players = round.players;
    // The number is drawn with two digit sprites, so it cannot go beyond 99.
    m_currentRound = std::min<int>(round.number, 99);
    m_phase = OpenRound(round);
}

// Takes the round by value, because the sequence runs on after OnRound has returned and the
// caller's reference may be gone by then. The liar's client goes to the bet and does not show the
// word.
Routine IngameUIManager_Liar::OpenRound(LiarRound round) {
    for (Ref<CharSlot_Liar> seat : m_charSlot) seat->ResetVote();
    co_await ShowHeader();
    co_await RevealRole();
    co_await SpinTopics(m_roulette->IndexOf(round.category));
    if (m_isLiar)
        co_await AskForBet(round.fund);
    else
        co_await ShowWord(round.keyword);
}

Routine IngameUIManager_Liar::ShowHeader() {
    Begin(1.5);
    ShowRoundNumber(90, -43, 30);
    for (Ref<Sprite> part : {m_roundNumberSprite1, m_roundNumberSprite2, m_roundBaseSprite}) part->MakePixelPerfect();
    co_await Fade(m_roundBaseSprite, true, 0.5);
    co_await Step(1);
}

Routine IngameUIManager_Liar::SpinTopics(int topic) {
    constexpr double SECONDS = 10;
    Begin(SECONDS);
    m_roundBaseSprite->Object().SetActive(true);
    ShowPopup("liar_popup_base", "liar_popup_title_topic");
    m_roundTopicBaseSprite->Object().SetActive(true);
    m_roundTopicBaseSprite->Object().SetLocalPosition({0, -80, 0});
    m_roulette->Object().SetActive(true);
    // Runs beside the step and is cut off after ten seconds, finished or not, so that the next
    // part begins on time.
    Routine spin = m_roulette->Spin(topic);
    co_await Step(SECONDS);
    spin.Stop();
    HidePopup();
    m_roulette->Object().SetActive(false);
    m_roundTopicBaseSprite->Object().SetActive(false);
}

// ---- The word, or a bet in its place

Routine IngameUIManager_Liar::ShowWord(std::string keyword) {
    constexpr double SLIDE = 0.5, REST = 4.5;
    constexpr float HEIGHT = 360;
    Begin(SLIDE + REST);
    ShowPopup("liar_popup_base", "liar_popup_title_topic");
    m_roundKeyWordPanel->Object().SetActive(true);
    m_roundKeywordLabel->SetText(keyword);
    m_roundTimePanel->SetActive(true);
    m_roundTimePanel->SetLocalPosition({0, -240, 0});
    ShowClock(m_roundTimeGaugePanel, m_roundTimeGaugeLabel, 0, 5);
    SoundManager::Inst()->PlaySE(eSoundEffect::Liar_WordResult);
    co_await Step(SLIDE, {this, [this](float part) { m_roundKeyWordPanel->SetClipOffset({0, (1 - part) * HEIGHT}); }});
    co_await Step(REST, {this, [this](float part) {
                             // No case for 0 is needed here: 5.5 is cut to 5 at the start, halfway
                             // 3.25 gives 3, and the end gives 1.
                             int left = int(REST + 1 - part * REST);
                             ShowClock(m_roundTimeGaugePanel, m_roundTimeGaugeLabel, part, left);
                         }});
    m_roundKeywordLabel->SetText("");
    HidePopup();
    m_roundKeyWordPanel->Object().SetActive(false);
    m_roundTimePanel->SetActive(false);
    // Citizens send a bet request too, after 0.5 + 4.5 seconds, which is just as long as AskForBet
    // takes. A request from the liar alone, or at another moment, would give the role away.
    m_liarMgr->ReqBetting(m_bettingType);
}

Routine IngameUIManager_Liar::AskForBet(uint32_t fund) {
    constexpr double SECONDS = 5;
    Begin(SECONDS);
    ShowPopup("liar_popup_base", "liar_popup_title_betting");
    m_bettingBase->SetActive(true);
    m_totalGoldLabel->SetText(std::to_string(fund));
    m_bettingHalfGoldLabel->SetText(std::to_string(fund / 2));
    m_bettingMaxGoldLabel->SetText(std::to_string(fund));
    m_roundTimePanel->SetActive(true);
    m_roundTimePanel->SetLocalPosition({0, -100, 0});
    co_await Step(SECONDS, {this, [this](float part) {
                                int left = part == 0 ? int(SECONDS) : int(SECONDS + 1 - part * SECONDS);
                                ShowClock(m_roundTimeGaugePanel, m_roundTimeGaugeLabel, part, left);
                            }});
    // No choice counts as the minimum. Bet also closes the popup, which a player who has chosen
    // has closed already.
    if (m_bettingType == LiarBet::None) Bet(LiarBet::Min);
    m_liarMgr->ReqBetting(m_bettingType);
}

// The others must not learn from the moment of its answer who the liar is, so it is sent at the end of the time.
void IngameUIManager_Liar::Bet(LiarBet type) {
    // Does not end the step in AskForBet, which runs on and sends the type that stands here at its
    // end.
    m_bettingType = type;
    HidePopup();
    m_bettingBase->SetActive(false);
    m_roundTimePanel->SetActive(false);
}

// ---- The liar has left

void IngameUIManager_Liar::OnRestartRound() {
    // The round may be broken off during an explanation, while the clock that Explain started is
    // still ticking.
    StopClock();
    StopAll();
    InitializeImageResources(false);
    m_phase = CancelRound();
}

Routine IngameUIManager_Liar::CancelRound() {
    m_produceTextSprites[2]->SetSpriteName("liar_text_3");
    m_produceTextSprites[2]->MakePixelPerfect();
    m_produceTextSprites[2]->Object().SetLocalPosition(m_caption3Place);
    co_await Announce({.length = 5.1666665,
                       .hold = 1,
                       .character = "liar_character_liar",
                       .captions = {m_produceTextSprites[2], m_produceTextSprites[3]},
                       .clip = m_wideTextCliping});
    co_await Step(0.5);
    co_await Fade(m_blackout, false, 0.5);
    // An observer shows the cancelled round like the others but leaves it to the players to ask
    // for the next one.
    if (!PlayerInfo::Inst()->IsObserver()) m_initializeGame();
}
