/*
 * Leads the merge game from loading to the result screen and passes its news around.
 * SetNetScenario starts Init, which loads the table, binds the players' slots, agrees on a seed
 * and a common start and then sets the board going. During play the board reports its progress
 * here; it goes to the server as single steps and to the slots as event texts. EndGame closes play
 * once, and Ceremony then waits for the board's ending and the server's result before the result
 * screen is filled.
 */
#include "games/party/suika/ingame_manager_suika.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/common/player_emotes.h"
#include "games/party/suika/char_manager_suika.h"
#include "games/party/suika/net_scenario_ingame_suika.h"
#include "games/party/suika/suika_object.h"
#include "games/party/suika/suika_slot.h"
#include "games/party/suika/suika_table.h"
#include "games/party/suika/whale/animal_spawner.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/tweens.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"

REFLECT(InGameManager_Suika, GameLoop, FIELDS(m_suikaSlots, m_resSuikaObj, m_emoteButtons),
        METHODS(OnSmile, OnQuestion))

void InGameManager_Suika::OnCreate() {
    GameLoop::OnCreate();
    // Slots look for inst() in their own OnCreate to subscribe to the events, so this has to be
    // set before theirs run.
    m_instance = this;
    m_whaleCoins = MakeRequest<WhaleCoinInven>();
    OnEventDelegate.Add(this, &InGameManager_Suika::OnEvent);
    m_emoteButtons->SetActive(!PlayerInfo::Inst()->IsObserver());  // who has no slot to show them in
}

// The scene's build-up hands it over when all screens are there.
void InGameManager_Suika::SetNetScenario(Ref<NetScenario_Ingame> net) {
    // The base takes the connection first, because Init and Net() work through m_Net.
    GameLoop::SetNetScenario(net);
    Init();
}

// Needs m_Net. UpdateHighScore, Sink and EndGame test it before they come here.
NetScenario_IngameSuika& InGameManager_Suika::Net() const {
    return m_Net->Channel<NetScenario_IngameSuika>();
}

// None for an observer, and none before the player's slot is bound.
Ref<Suika_Slot> InGameManager_Suika::OwnSlot() const {
    PlayerInfo& player = *PlayerInfo::Inst();
    return m_charManager && !player.IsObserver() ? m_charManager->GetSlot(player.SlotNumber) : nullptr;
}

// ---- The start

Routine InGameManager_Suika::Init() {
    m_animal = Scene::FindFirst<AnimalSpawner>(true);
    m_charManager = Scene::FindFirst<CharManager_Suika>();
    // The table has to be loaded before the characters are built: binding a slot looks up the row
    // for its first icon.
    if (!m_animal || !m_charManager || !SuikaTable::GetInsance() || !SuikaTable::GetInsance()->LoadTable()) {
        GiveUp(TextEnum::UnKnown_Error);
        co_return;
    }
    // Runs beside this routine, and the next line waits for its Loading flag.
    m_charManager->InitializeCharacter(m_suikaSlots);
    co_await Until([this] { return !m_charManager->Loading; });
    if (!PlayerInfo::Inst()->IsObserver()) {
        m_Net->ShareSeed();
        // An end of the game also ends this wait and counts as success, so it isn't reported as a
        // slow network. The check of m_EndGame further down then stops the start.
        if (!co_await Within(LONGEST_WAIT, [this] { return m_EndGame || m_Net->RecvSeed(); })) {
            GiveUp(TextEnum::Network_Slowness);
            co_return;
        }
    }
    co_await AgreeOnStart();
    m_charManager->ImplementRemoveUser();
    // Cleared even when the game has already ended, since the scene's BuildGame waits for this
    // flag.
    m_NowLoading = false;
    if (m_EndGame) co_return;
    isReadyComplete = true;
    // Turns the time gone by into a moment on the real-time clock: at 50 seconds, with
    // SinceStart() at 3, the intro is told 47.
    m_animal->StartIntro(Time::RealSinceStart() - SinceStart());
    EventHub::SpeechBalloonSkip(true);
    // Players may have left while everything was loading.
    if (m_charManager->PlayersLeft() < SuikaINI::MINIMUM_USER_COUNT) EndGame(false);
}

// ---- Events

void InGameManager_Suika::EventDelegate(eSuika_Param param, const std::string& text) {
    if (m_instance) m_instance->OnEventDelegate(param, text);
}

void InGameManager_Suika::OnEvent(eSuika_Param param, const std::string& text) {
    if (param == eSuika_Param::TOUCH) {
        // "on" and "drag" each set their own flag and leave the other as it is, and "off" clears
        // both. After "on" and then "drag" both are true.
        IsTouch = text != "off" && (IsTouch || text == "on");
        IsDrag = text != "off" && (IsDrag || text == "drag");
    }
    constexpr int LAST_BUT_ONE = 10;
    // The number behind ENDGAME isn't read here. The player's own progress decides: 11 counts as
    // cleared, 10 doesn't.
    if (param == eSuika_Param::NETWORK && text.starts_with("ENDGAME") && m_animal)
        m_animal->ClearGame(GetScore() > LAST_BUT_ONE);
}

// ---- How far the player has got

int InGameManager_Suika::GetScore() const {
    Ref<Suika_Slot> slot = OwnSlot();
    return slot ? slot->Score : 0;
}

// One that has fallen is told from its beginning: the server counts single steps.
void InGameManager_Suika::UpdateHighScore(int id, bool isReset) {
    Ref<Suika_Slot> slot = OwnSlot();
    if (!slot || !SuikaTable::Find(id) || !m_Net) return;
    if (isReset) slot->Score = SuikaINI::DEFAULT_SCORE;
    if (slot->Score >= id) return;
    // With a score of 4 and an id of 6 this requests 5 and 6, and then a single text with 6 goes
    // to the slots. The slot raises its Score when it hears that text, so the loop still starts
    // from the old value.
    for (int step = slot->Score + 1; step <= id; ++step) Net().Request(eRecvPacketType_Suika::UPDATE, step);
    EventDelegate(eSuika_Param::NETWORK, fmt::format("UPDATE_{}_{}", PlayerInfo::Inst()->SlotNumber, id));
}

int InGameManager_Suika::GetNextSuika() const {
    constexpr int UNKNOWN = -1, ROLLS = 100;
    Ref<Suika_Slot> slot = OwnSlot();
    // Without a slot of their own the roll is made for a score of -1. If the table has no row for
    // the roll, the default piece comes.
    SuikaTable::Row row = SuikaTable::GetInsance()->GetPercentData(slot ? slot->Score : UNKNOWN, Chance::Int(0, ROLLS));
    return row ? row->Id : SuikaINI::DEFAULT_SCORE;
}

void InGameManager_Suika::Sink() {
    // The flag is tested last, so a call that comes before there is a slot or a connection doesn't
    // use up the one request.
    if (!OwnSlot() || !m_Net || std::exchange(m_isSendSink, true)) return;
    Net().Request(eRecvPacketType_Suika::SINK);
}

// ---- Emotes

void InGameManager_Suika::OnEmotion(const std::string& name) const {
    SendEmotion(name);
}

void InGameManager_Suika::Emote(const char* name) const {
    // Silent once WinnerDirection has begun. ResultEmotion calls OnEmotion directly and so still
    // gets through.
    if (!m_holdExternalEmotion) OnEmotion(name);
}

// The board has just lost a larger piece, and even so nobody else has got as far.
void InGameManager_Suika::HighScoreEmotion(int score) {
    // With notHighScoreEmotion at 9, a score of 7 goes on to the comparison below, 9 sets the mark
    // back to 0 without an emote, and 10 returns at once. At 0, no score from the slots, which
    // report 7 to 10, gets past this line.
    if (notHighScoreEmotion < score) return;
    if (notHighScoreEmotion == score) {
        notHighScoreEmotion = 0;
        return;
    }
    // A tie isn't a lead: another bound slot with the same score prevents the emote.
    bool isAhead = std::ranges::all_of(m_suikaSlots, [&](const Ref<Suika_Slot>& slot) {
        return !slot->IsBound() || slot == OwnSlot() || slot->Score < score;
    });
    if (isAhead) OnHandCuff();
}

// ---- The end

void InGameManager_Suika::WinnerDirection() {
    constexpr float SECONDS = 1;
    // One flag does two jobs: it lets the winner be lifted once, and it mutes Emote from here on.
    if (std::exchange(m_holdExternalEmotion, true)) return;
    Ref<Suika_Slot> winner;
    // Only a higher score replaces the one found, so in a tie the lower slot number wins.
    for (const Ref<Suika_Slot>& slot : m_suikaSlots)
        if (slot->IsBound() && (!winner || slot->Score > winner->Score)) winner = slot;
    if (!winner) return;
    // Moves the slot onto a panel above the others before it grows to twice its size over them.
    winner->OnPauseBreathing();
    SceneObject& object = winner->Object();
    TweenPosition::Begin(object, SECONDS, glm::vec3(0));
    object.SetLocalScale(glm::vec3(1));
    TweenScale::Begin(object, SECONDS, glm::vec3(2));
}

void InGameManager_Suika::EndGame(bool isClear) {
    if (std::exchange(m_isEndGame, true)) return;
    // Stored before play ends, because gainWhaleCoin depends on it during the ceremony. A later
    // call with another value changes nothing.
    if (m_Net) Net().clearGame = isClear;
    EndPlay(EndRequest::Now);
}

void InGameManager_Suika::OnPlayEnds() {
    if (m_animal) m_animal->Stop();
}

// The server's end may come while the board's own end is still shown here. Nobody waits for a coin count that fails.
Routine InGameManager_Suika::Ceremony() {
    constexpr double LONGEST_SHOW = 10;
    co_await Within(LONGEST_SHOW, [this] { return !m_animal || !m_animal->IsEnding(); });
    if (!co_await ResultComes()) co_return;
    // The coin count arrives in the player's result row, so it is read after the result has come.
    // There is none unless the board was cleared, and then the inventory isn't requested.
    std::optional<int> coins = Net().gainWhaleCoin();
    if (coins) co_await m_whaleCoins->RequestWhaleCoinInven();
    PlayerPrefsManager::SetWhaleResultMsg(coins ? m_whaleCoins->whaleResultMsg(*coins) : "");
    if (Ref<SceneObject> chat = UIManager::Inst()->UIObj(UITYPE::SHORTCHAT_WINDOW)) chat->SetActive(false);
}

void InGameManager_Suika::FillResult(GameResult& screen) {
    screen.Setting(ResultKeeper::Find()->m_Result, Net().quizResultData, false);
}

// ---- Pieces

Ref<SuikaObject> InGameManager_Suika::CreateSuikaObject(int tableID, SceneObject& parent, glm::vec3 position) const {
    // Copies the template that bears the row's resource name. An unknown id or a missing template
    // gives none, and callers have to check for that.
    SuikaTable::Row row = SuikaTable::Find(tableID);
    Ref<SceneObject> original = row ? m_resSuikaObj->FindChild(row->resourceName) : nullptr;
    if (!original) return nullptr;
    SceneObject& piece = Scene::Copy(*original, parent);
    piece.SetLocalPlace(position, glm::quat(1, 0, 0, 0), glm::vec3(1));
    Ref<SuikaObject> object = piece.Get<SuikaObject>();
    if (object) object->Init(row);
    return object;
}
