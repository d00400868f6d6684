#pragma once
#include "platform/scene/component.h"
#include "play/loop/play_records.h"
#include "play/result/result_slot.h"

class GameResult_LevelUP;
class Result_Bar;
class Result_ExplorerInfo;
class Result_GetItem;
class Result_Loading;
class Result_Player;
class Result_PoolParty;
class Result_QuizMenu;
class Sprite;
class Texture;
class TextureWidget;
enum class DiceGoodsType : int;
enum class GAMEMODE : int;
struct QuizResultData;

// The screen that ends every game. It stays on top while the next scene is built, until the player closes it.
//   Ref<GameResult> screen = co_await LoadScreen<GameResult>(UITYPE::GAMERESULT, ScreenLife::Lasting);
//   screen->SetMode(mode);
//   co_await Until([screen] { return screen->IsActive(); });
//   screen->Setting(rows, tally);
class GameResult : public Component {
    COMPONENT(GameResult)
public:
    static Ref<GameResult> Shown();  // none without the screen
    void OnCreate() override;

    void SetMode(GAMEMODE mode);
    bool IsActive() const { return m_isActive; }  // it shows; a background that can't be had counts as there

    // One of the four layouts, once. Rows beyond their places are left out.
    void Setting(const ResultRows& rows, const PlayTally& tally);
    void Setting(const ResultRows& teamA, const ResultRows& teamB, const PlayTally& tally, TEAM winner);
    void Setting(const ResultRows& teamA, const ResultRows& teamB, const ResultRows& teamC, const PlayTally& tally,
                 const std::map<TEAM, int>& placings);
    void Setting(const ResultRows& rows, const QuizResultData& quizResult, bool isTeamGame);

    bool IsFilled() const { return m_isFilled; }
    bool m_Wait() const;  // it still animates
    void Close();

private:
    static constexpr float CHECK_TIME = 120;

    Routine LoadBackgrounds();
    void Celebrate(const ResultSlot& row);
    void ShowOwnRows(const ResultRows& rows, const PlayTally& tally, TEAM winner);
    void FillBar(size_t bar, const ResultSlot& row, bool isWinner, DiceGoodsType goods);
    void FillBars(size_t first, size_t count, const ResultRows& rows, bool areWinners);
    void FillBarsInOrder(const ResultRows& rows, DiceGoodsType goods);
    void MarkAces(size_t first, size_t count, const ResultRows& winners);
    void FillBarsOnGrounds(ResultRows rows, DiceGoodsType goods);
    void FillQuizTeamBars(const ResultRows& rows, DiceGoodsType goods);
    void ShowSpecialBoards(const ResultRows& rows);
    void ShowSpectator(const PlayTally& tally);
    Routine CheckLoading();
    void TimeChecker();
    void EndLoading();

    std::vector<Ref<Result_Bar>> m_Bar;
    Ref<Result_Player> m_Player;
    Ref<GameResult_LevelUP> m_LevelUp;
    Ref<Result_Loading> m_Loading;
    Ref<TextureWidget> m_BaseBG, m_ScoreBG;
    Ref<Sprite> m_JudgeSprite;
    Ref<Result_ExplorerInfo> m_ExplorerInfo;
    Ref<Result_PoolParty> m_PoolpartyInfo;
    Ref<Result_GetItem> m_GetItem;
    Ref<Result_QuizMenu> m_QuizSubMenu;  // in place of m_Player
    Ref<SceneObject> m_Content;  // all that is hidden until the backgrounds are there

    std::vector<std::shared_ptr<Texture>> m_SlotTexture;  // of the rows, by team
    GAMEMODE currentMode{};
    bool m_isActive = false;
    bool m_isFilled = false;
};
