#pragma once
#include "core/sound/song_source.h"
#include "games/lab/lab_game.h"
#include "games/shooter/kit/meeting_layers.h"
#include "games/shooter/play/song_plan.h"
#include "platform/scene/shapes.h"
#include "play/bubble/chart/key_note_info.h"

class AudioClip;
class AudioSource;
class BossFight;
class Bundle;
class Button;
class DropBoxes;
class Label;
class MonsterSource;
class OrbField;
class Panel;
class PatternSource;
class SplitItems;
class Spectrum_Background;
class Spectrum_BonusPhase;
class Spectrum_Cat;
class Spectrum_CatExp;
class Spectrum_Create;
class Spectrum_DebugLabel;
class Spectrum_MusicListWrap;
class Spectrum_Result;
class Spectrum_Score;
class Spectrum_Side;
class Spectrum_SpeakerAnimation;
class Sprite;
struct MusicBaseInfo;
struct MusicInfo;

// A song that can be played here.
struct Spectrum_MusicData {
    int id = 0;
    int time = 0;  // seconds
    std::string title, singer, level, bpm, assetName;
    std::shared_ptr<MusicBaseInfo> baseInfo;
    std::shared_ptr<MusicInfo> song;
};

// The cat shooter. Between songs it shows the selected cat's title and the list of songs (spectrum_music_player.cpp).
// During one it hands every note to what attacks in that phase, as long ahead as that asks for (play_loop.cpp), and
// then leads back to the title (game_end.cpp). song_tables.cpp loads the songs and their charts.
class Spectrum_MusicPlayer : public LabGame {
    COMPONENT(Spectrum_MusicPlayer)
public:
    using Song = std::shared_ptr<Spectrum_MusicData>;
    enum Difficulty { EASY = 1, NORMAL, HARD, HELL };

    void OnCreate() override;
    void OnDestroy() override;
    void OnPause(bool isPaused) override;

    // ---- As a game of the lab
    Routine Prepare() override;
    bool IsReady() const override { return loadedMusicTable; }
    void Show() override;
    void Leave() override;  // by the back key: what lies over the title closes first, and a song is left for the title
    void OnExitGameMode();

    // ---- The title
    void CheckFirstGame();  // who has no cat adopts one
    void CloseCoverPanel();
    void SetLoadingPanel(bool active);
    void SetTitle();  // for the selected cat
    void SetMessagePopup(const std::string& text);
    void NetConnect(bool isConnected);  // the lobby's own sign of a lost link can't be seen behind the game
    void OnAddCat();
    void OnStartGame();
    void OnNormalMode();
    void OnEndureMode();
    void SetBars(bool areShown);  // health and level
    void SetTitleMenu(bool isShown);

    // ---- The songs
    void PlayMusic(Song data);  // lets it be heard, and chooses it
    void ExitMusicList();
    void PlayGame();

    // ---- A game
    int GetDifficulty() const { return difficulty; }
    float GetStartTime() const { return float(startTime); }  // of the song, in real time
    const KeyNoteInfo& Chart() const { return m_chart; }
    Ref<AudioSource> Music() const { return m_music; }
    void PlaySE(int index);  // over the music
    void FadeInOutComment(const std::string& text, Color fontColor, Color outlineColor);
    void GameOver();
    void ClearGame();
    void ResetGame();

private:
    // Its parts, and the songs.
    void ShowPlay(bool isShown);  // what belongs to a running game
    Routine LoadTables();
    void TakeSongs(const Bundle& tables);
    Routine SaveCharts();
    Routine AnimateTitleCat();
    Routine OpenSongList();
    Routine StartEndure();
    Routine Preview();
    Routine LoadAudio();  // of the chosen song; without a clip it has failed
    void BreakOff();      // whatever runs, without harm to the cat, which keeps what it has won
    Routine LeaveShooter();
    Song FindSong(int id) const;

    // The play loop.
    bool LoadChart();
    void SetUp();
    void ShowSongInfo();
    void PlaceTimeline(const SongPlan& plan);
    float OnTimeBar(float seconds) const;
    Routine PlaySong();
    Routine Intro();
    Routine FlyIn();
    Routine RunSong();
    Routine RunTimeBar();
    Routine RunBonus();
    Routine NextEndureSong();
    void BeginMission(const SongPlan::Start& start);
    void EnterPhase(int newPhase);
    void ShowPattern(double time);
    float LeadTime() const;
    void HandOver(KeyNoteRecord note, float targetTime);
    double Elapsed() const;  // since the song's start
    void SetTimeBarLabel(double seconds);

    // The end.
    void GiveUp();
    Routine EndLost();
    Routine EndCleared();
    Routine AnimateClock();
    Routine Settle(bool isClear);
    void Report(int state);
    void SelectLivingCat();

    std::optional<MeetingLayers> m_layers;  // not in the template, which is never destroyed
    Ref<AudioSource> m_music, m_effects;
    std::vector<std::shared_ptr<AudioClip>> audioClips;  // the sounds by their numbers

    Ref<SceneObject> titleBackground, titleMenu, addCatButton, startButton, scoreObject, timeBarObject, healthUI,
        levelUI, speakerObject, autoMoveButton, modeMenu, musicInfoPanel, timebar, loadingPanel;
    Ref<Button> modesButton;
    std::vector<Ref<SceneObject>> timelines;
    Ref<Panel> coverPanel, commentPanel, songPanel;
    Ref<Sprite> titleCatSprite, titleShot, bonusPhaseSprite;
    std::string titleShotActive, titleShotInactive;
    Ref<Label> titleLabel, singerAndInfoLabel, commentLabel, timeBarLabel;
    std::vector<int> musicIdsArray;  // the songs of the endless fight
    std::string bonusPhaseComment;

    Ref<Spectrum_Cat> m_cat;
    Ref<Spectrum_CatExp> m_exp;
    Ref<Spectrum_Score> m_score;
    Ref<Spectrum_Background> m_background;
    Ref<Spectrum_Side> m_side;
    Ref<Spectrum_SpeakerAnimation> m_speakers;
    Ref<Spectrum_Result> m_result;
    Ref<Spectrum_BonusPhase> m_bonusWindow;
    Ref<Spectrum_Create> m_create;
    Ref<Spectrum_DebugLabel> m_debugLabel;
    Ref<Spectrum_MusicListWrap> m_songList;
    Ref<MonsterSource> m_monsters;
    Ref<PatternSource> m_patterns;
    Ref<BossFight> m_boss;
    Ref<OrbField> m_orbs;
    Ref<DropBoxes> m_boxes;
    Ref<SplitItems> m_splitItems;

    std::vector<Song> musicDataList;
    Song musicData;                           // the one that is played
    Song m_chosen;                            // in the list, which goes on showing it
    SongSource m_song;                        // whose audio is loaded
    bool loadedMusicTable = false, setMusicList = false, isEndureMode = false;
    Routine coAnimateTitleCat, m_preview, m_comment, m_ending, m_leaving;

    KeyNoteInfo m_chart;
    std::optional<SongPlan> m_plan;
    SongPlan::Bonus m_bonus;
    int difficulty = EASY, phase = 1;
    double startTime = 0, onPauseTime = 0, elapsedTotalTime = 0;
    double m_away = 0;                         // seconds of the song that the player didn't see
    double m_commentTime = 0, m_drawTime = 0;  // of the next pattern
    size_t currentMusicIndex = 0;
};
