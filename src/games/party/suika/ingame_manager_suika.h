#pragma once
#include "events/event.h"
#include "games/party/suika/suika_types.h"
#include "games/party/suika/whale_coin_inven.h"
#include "play/loop/game_loop.h"

class AnimalSpawner;
class CharManager_Suika;
class NetScenario_IngameSuika;
class SuikaObject;
class Suika_Slot;

// Runs the merge game. Everybody plays a board of their own; how far a player has got is the largest piece on it, and
// who reaches the last one has won. It stands on the screen with the players' slots.
class InGameManager_Suika : public GameLoop {
    COMPONENT(InGameManager_Suika)
public:
    static Ref<InGameManager_Suika> inst() { return m_instance; }
    void OnCreate() override;
    void SetNetScenario(Ref<NetScenario_Ingame> net) override;

    // News of the server, leavers and touches. The game's parts hear them here.
    Event<void(eSuika_Param, const std::string&)> OnEventDelegate;
    static void EventDelegate(eSuika_Param param, const std::string& text);

    // ---- What the board tells
    int GetScore() const;  // how far the player has got; 0 for who only watches
    void UpdateHighScore(int id, bool isReset);
    int GetNextSuika() const;  // the piece to come, by its id
    void Sink();               // once
    int notHighScoreEmotion = 0;

    // ---- The player's avatar shows it to everybody
    void OnEmotion(const std::string& name) const;
    void OnSweat() const { Emote("LG_Sweat"); }
    void OnSmile() { Emote("LG_Smile"); }
    void OnQuestion() { Emote("LG_Question"); }
    void OnHandCuff() const { Emote("LG_handcuff"); }
    void HighScoreEmotion(int score);

    // ---- The end
    void WinnerDirection();  // lifts the slot of who has got furthest
    void ResultEmotion(bool clearGame) const { OnEmotion(clearGame ? "LG_Smile" : "LG_Sweat"); }
    void EndGame(bool isClear);  // once

    // ---- Pieces, as the slots and the tuning panel show them. None when the table or the screen lacks it.
    Ref<SuikaObject> CreateSuikaObject(int tableID, SceneObject& parent, glm::vec3 position) const;
    static float ResizeIcon(float orignal, float target) { return target / orignal; }

    bool isReadyComplete = false;  // the common start has been reached
    bool IsDrag = false, IsTouch = false;

protected:
    void OnPlayEnds() override;
    Routine Ceremony() override;
    void FillResult(GameResult& screen) override;

private:
    Routine Init();
    void OnEvent(eSuika_Param param, const std::string& text);
    void Emote(const char* name) const;
    NetScenario_IngameSuika& Net() const;
    Ref<Suika_Slot> OwnSlot() const;

    static inline Ref<InGameManager_Suika> m_instance;

    std::vector<Ref<Suika_Slot>> m_suikaSlots;  // by room slot
    Ref<SceneObject> m_resSuikaObj;             // holds one for each row of the table, by its resource name
    Ref<SceneObject> m_emoteButtons;
    Ref<CharManager_Suika> m_charManager;
    Ref<AnimalSpawner> m_animal;
    Request<WhaleCoinInven> m_whaleCoins;
    bool m_isSendSink = false;
    bool m_holdExternalEmotion = false;
    bool m_isEndGame = false;
};
