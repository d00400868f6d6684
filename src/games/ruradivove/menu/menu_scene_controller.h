#pragma once
#include "core/waiting/busy.h"
#include "games/ruradivove/frame/scene_controller.h"
#include "games/ruradivove/menu/keynote_list.h"

class CustomUIInput;
class IngameSceneController;
class RunnerRooms;
enum class RunnerScene : int;

// The beat runner's menu: the player chooses a song, a runner and a game, and starts it. The menu stays below the
// games, and books each of them with the server, also when one is played again.
class MenuSceneController : public SceneController {
    COMPONENT(MenuSceneController)
public:
    using Song = std::shared_ptr<MusicInfo>;

    void OnStart() override;
    Routine WaitingForSceneLoading() override;
    void OnFrame() override;
    void OnDestroy() override;

    // ---- The songs
    KeynoteList& Songs() const { return *m_songs; }
    void OnSortLabel() { Sorting(MusicSortType::LABEL); }
    void OnSortTitle() { Sorting(MusicSortType::TITLE); }
    void OnSortArtist() { Sorting(MusicSortType::SINGER); }
    void OnSortTime() { Sorting(MusicSortType::TIME); }
    void OnSortBPM() { Sorting(MusicSortType::BPM); }
    void OnSortLevel() { Sorting(MusicSortType::LEVEL); }
    void SearchingMusic();          // what stands in the field
    void OnSelectSearchingMusic();  // begins a search, or ends it
    void ActiveBPMPanel();          // the bands of the random entry
    void ActiveLevelPanel();
    void DeactiveRandomPanel();
    void SelectBPM(int index);
    void SelectLevel(int index);
    // Lets it be heard, and takes it for the next game. The random entry gives any other song.
    void SetSelectMusic(Song info, bool useLoadingImage);
    bool IsChosen(const MusicInfo& song) const;

    // ---- The player
    void ChangeCharacter();  // the next runner
    void RefreshMenu();      // fetches the coins
    void SetArcadeCoinText();

    // ---- The games (menu_games.cpp)
    enum GameMode { STORY = 1, RAID, VERSUS, VERSUS_AI };
    void SelectGameMode(int mode);
    void OnGotoGame();                                       // of the selected mode; also to play the same one again
    void GetCoins();                                         // the sign of a player who has none
    bool Choosing() const { return m_load.IsRunning(); }     // a song is on its way
    bool NowLoading() const { return m_start.IsRunning(); }  // a game is being booked
    void GotoNextScene() override;
    void GotoPortraitMode();
    void GotoVersusAI();
    void GotoVersus();
    void StopWaiting();  // for an opponent
    void OnExitScene();  // to the lobby
    void GoBack();       // one step: from a game or a card to the menu, or from the menu to the lobby

private:
    friend struct GameAttempt;

    void Sorting(MusicSortType type);
    void ShowBands(Ref<SceneObject> panel, size_t chosen, Ref<SceneObject> checker);
    Routine LoadSong(Song info, bool useLoadingImage);
    void ShowCharacter();
    Routine FetchCoins();

    Routine PlayAlone(RunnerScene scene);
    Routine PlayVersus();
    Routine JoinDuel();
    Routine OpenDuel();
    Routine TakeSongOfRoom();
    Routine TakeSong(Song song);
    void ShowWaiting(bool isWaiting);
    void LeaveDuelThatIsOver();
    Routine LeaveDuel();
    Routine OpenGame(RunnerScene scene);
    void NotBegun(RunnerScene scene);
    void BackFromGame();
    Routine Leave(bool buysCoin);
    void OnNetConnect(bool isConnected);

    Ref<SceneObject> m_content;  // out of sight during a game
    Ref<KeynoteList> m_songs;
    Ref<CustomUIInput> SearchingText;
    Ref<Sprite> SearchingMusicImage;
    bool m_isSearching = false;
    bool selectedRandomMusic = false;

    Ref<SceneObject> musicRandomPanel, bpmPanel, levelPanel, bpmChecker, levelChecker;
    std::vector<Ref<SceneObject>> bpmList, levelList;  // by the bands' numbers

    Ref<Label> arcadeCoinText, m_characterName;
    Ref<Sprite> m_characterPicture;
    std::vector<Ref<SceneObject>> m_modeMarks;  // of each game, from the story on
    Ref<SceneObject> m_waitingSign;             // while no opponent is there

    int gameMode = STORY;
    Ref<RunnerRooms> m_rooms;
    Ref<IngameSceneController> ingameController;
    bool m_isInGame = false;
    bool m_isWaiting = false;  // for an opponent: the menu can be left
    bool m_isLost = false;     // the link
    Busy m_busy;               // while a game is being started
    Routine m_load, m_start, m_coins, m_exit;
};
