#pragma once
#include "data/tables/ordered_map.h"
#include "games/common/player_emotes.h"
#include "games/party/liar/net_component_liar.h"
#include "platform/scene/component.h"
#include "platform/scene/scene_object.h"

class Button;
class CharManager_Liar;
class CharSlot_Liar;
class CustomUIInput;
class IngameManager_Liar;
class Label;
class Panel;
class Sprite;
class StageManager_Liar;
class TextList;
class TopicRoulette;
class Widget;
enum class ChatType : int;

// Which of the sound manager's two sources plays what goes on until it is stopped.
namespace LiarSounds {
constexpr bool MUSIC = false, CLOCK = true;
}

// The screen of the liars' game: it seats the players and shows every phase, as a sequence of steps that is measured
// from the server's moment. So a client that hears late shows a phase as far as it has come for the others. A new phase
// replaces the running one.
class IngameUIManager_Liar : public Component {
    COMPONENT(IngameUIManager_Liar)
public:
    static constexpr int SEATS = 6;

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

    void OnInitialize(Ref<CharManager_Liar> charMgr, Ref<IngameManager_Liar> liar);
    bool HasTopics() const;
    void SetTime(DateTime time);
    void SetVoteTime(uint32_t milliseconds) { m_voteTime = float(milliseconds) / 1000; }
    float VoteTime() const { return m_voteTime; }

    void StopAll();  // whatever is being shown stays as it is

    // ---- The opening (liar_opening.cpp)
    void OnVoteTimeSetting();
    void OnVoteTimeChange(int type);  // 1 to 4
    void OnVoteTime();
    void OnWaitForVoteTimeSetting();
    void OnIntro(Callback<void()> initializeGame);  // which also asks for every later round
    void OnRound(const LiarRound& round);
    void OnRestartRound();
    void BettingMin() { Bet(LiarBet::Min); }
    void BettingHalf() { Bet(LiarBet::Half); }
    void BettingMax() { Bet(LiarBet::Max); }

    // ---- Explanations (liar_turns.cpp)
    void OnRoundSecondHalf(int round, LiarBet bettingType, bool isAllin, uint32_t bettingMoney);
    void OnExplain(bool isDone, const std::string& talk, int order);
    void OnNextTalker(uint32_t talker);
    void OnGotoVote();
    void SendExplain();
    void DoneExplain();
    void OnFullChatWindow();

    // ---- Vote, result and end (liar_vote.cpp)
    void OnChoice(int number);  // of the seat
    void OnRoundResult(const LiarRoundResult& result);
    void OnEndGame();

    // ---- Gestures
    void OnSweat() { SendEmotion("LG_Sweat"); }
    void OnSmile() { SendEmotion("LG_Smile"); }
    void OnHandCuff() { SendEmotion("LG_handcuff"); }
    void OnQuestion() { SendEmotion("LG_Question"); }

private:
    // ---- The time that all clients share
    double GetTimeGap(double spentTime);
    void Begin(double length);  // a sequence, planned to take so long
    // One step of it. `show` gets how much of the step is over, from 0 to 1; it is over early when `isOver` says so.
    Routine Step(double seconds, Callback<void(float part)> show = {}, Callback<bool()> isOver = {});
    Routine Fade(Ref<Widget> widget, bool isIn, double seconds);

    // ---- The screen
    void InitializeImageResources(bool isFirst);
    void HideAll();
    void ResetInput();
    void ShowRoundNumber(int x, int y, int apart);
    void ShowPopup(const char* base, const char* title);
    void HidePopup();
    void ShowClock(Ref<Panel> gauge, Ref<Label> label, float part, int seconds);
    Routine LandStamp(Ref<Sprite> stamp);

    // ---- Seats, by their number from 0
    Ref<CharSlot_Liar> SeatOf(uint32_t uid) const;
    Ref<CharSlot_Liar> SeatOfSlot(int slot) const;
    void SlotReposition();

    void OnEmotion(int emotionID, uint32_t player, uint32_t target);
    void OnChat(const std::string& name, const std::string& chat, ChatType type);
    void ShowEmotionButtons(float alpha, bool areEnabled);

    // ---- The opening
    Routine ChooseVoteTime();
    void RequestVoteTime();
    Routine Intro();
    Routine OpenRound(LiarRound round);
    Routine ShowHeader();
    // A picture with a caption, over a black screen that stays: the role's reveal, its reminder, the cancelled round.
    struct Announcement {
        double length = 0;  // of the whole sequence
        double hold = 0;
        std::string character;
        std::vector<Ref<Widget>> captions;
        glm::vec4 clip{0};  // that the captions open to
    };
    Routine Announce(Announcement what, Callback<void()> whenBlack = {});
    void CloseCaptions();
    void ArrangeRole();
    Routine RevealRole();
    Routine SpinTopics(int topic);
    Routine ShowWord(std::string keyword);
    Routine AskForBet(uint32_t fund);
    void Bet(LiarBet type);
    Routine CancelRound();

    // ---- Explanations
    Routine SecondHalf();
    Routine ShowBet();
    Routine RemindOfRole();
    Routine TakeTurns();
    int NextSpeaker() const;
    void PointAt(Ref<CharSlot_Liar> seat);
    Routine Explain(int seat, bool isOwn);
    void BeginTyping();
    void BeginListening(int seat);
    void MoveBox(float up);  // 0: below the screen
    void DisableExplain();
    Routine Hesitate(int slot);
    void StopClock();
    Routine LeaveTurns();
    void LeaveSpeaker();

    // ---- Vote, result and end
    void OnRecvVote(uint32_t voter, uint32_t suspect);
    Routine TakeVote();
    Routine ShowRoundResult();
    void FindWinner();
    void ResultAction();
    Routine EndGame();

    // The template's. Captions: the main one and four others, some of which stand at either side of it.
    Ref<SceneObject> m_voteTimeSettingBase;
    Ref<Panel> m_voteTimeSettingPanel;
    Ref<Label> m_voteTimeSettingLabel;
    std::vector<Ref<Button>> m_voteTimeButtons;
    Ref<Sprite> m_introSprite, m_blackout, m_produceCharSprite;
    Ref<Panel> m_produceTextPanel;
    Ref<Sprite> m_produceTextMainSprite;
    std::vector<Ref<Sprite>> m_produceTextSprites;
    glm::vec4 m_defaultTextCliping{0, 0, 900, 160}, m_wideTextCliping{0, 0, 1240, 200};
    Ref<Sprite> m_citizenText, m_liarText;
    Ref<Sprite> m_roundBaseSprite, m_roundNumberSprite1, m_roundNumberSprite2, m_roundPopupSprite, m_roundTitleSprite;
    Ref<Panel> m_roundKeyWordPanel;
    Ref<Label> m_roundKeywordLabel;
    Ref<TopicRoulette> m_roulette;
    Ref<Sprite> m_roundTopicBaseSprite;
    Ref<SceneObject> m_roundTimePanel;
    Ref<Panel> m_roundTimeGaugePanel;
    Ref<Label> m_roundTimeGaugeLabel;
    Ref<SceneObject> m_bettingBase;
    Ref<Label> m_totalGoldLabel, m_bettingHalfGoldLabel, m_bettingMaxGoldLabel;
    std::vector<Ref<CharSlot_Liar>> m_charSlot;
    Ref<Sprite> m_fundSprite, m_fundBettingSprite;
    Ref<Label> m_fundLabel;
    Ref<SceneObject> m_chatBox;
    Ref<Panel> m_chatGaugePanel;
    Ref<Label> m_chatTimeLabel, m_chatLabel;
    Ref<Sprite> m_chatLineSprite, m_chatInputLineSprite;
    Ref<CustomUIInput> m_chatInput;
    Ref<SceneObject> m_chatButton;
    Ref<SceneObject> m_voteTitle;
    Ref<Panel> m_voteTimeGaugePanel;
    Ref<Label> m_voteTimeLabel;
    Ref<TextList> m_voteChatTextList;
    Ref<Sprite> m_liarSprite, m_resultSprite, m_resultKeywordSprite;
    Ref<Label> m_resultKeywordLabel;
    std::vector<Ref<Button>> m_emotionButtons;

    Ref<StageManager_Liar> m_stageMgr;
    Ref<IngameManager_Liar> m_liarMgr;
    Ref<CharManager_Liar> m_charMgr;
    Callback<void()> m_initializeGame;

    DateTime m_time;     // the server's moment at which the phase on show began
    double m_start = 0;  // of the running step, as real time
    Routine m_phase, m_part, m_confuse;

    glm::vec3 m_characterPlace{0}, m_caption3Place{0};
    float m_defaultHeight = 0;  // of the explanations' box

    int m_voteTimeType = 1;
    float m_voteTime = 60;
    uint32_t m_currentMoney = 0;
    bool m_gameOver = false;  // the player is bankrupt

    // The round
    int m_currentRound = 0;
    uint32_t m_prizeMoney = 0, m_changedMoney = 0;  // the pot before and after it
    bool m_isLiar = false;
    std::vector<LiarPlayer> m_players;
    LiarBet m_bettingType{};
    bool m_isAllin = false;
    uint32_t m_bettingMoney = 0;
    bool m_nowExplain = false, m_nowChatting = false;
    struct Talk {
        std::string text;
        bool isDone = false;
    };
    std::array<Talk, SEATS> m_talks;  // by seat
    int m_talkIndex = 0;              // the speaker's seat; SEATS: all have spoken
    int m_confuseSlot = -1;
    bool m_isVoted = false;
    bool m_roundEnd = false, m_endGame = false;
    LiarRoundResult m_result;
    bool m_isSettled = true;
    int m_winnerSlot = 0, m_winnerGold = 0;
};
