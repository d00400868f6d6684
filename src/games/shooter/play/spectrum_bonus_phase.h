/*
 * Keeps the state of a run of missions and the routines that move it along. A caller starts the
 * run, begins each mission and reads its result, while five button handlers feed one private
 * method that judges the answers.
 */
#pragma once
#include "platform/scene/scene_object.h"
#include "platform/scene/shapes.h"

class Panel;
class Spectrum_Cat;
class Spectrum_MusicPlayer;
class Sprite;

// The bonus window. Each mission stakes one of the cat's items: the player keeps it by pressing five notes in the order
// in which they are shown.
class Spectrum_BonusPhase : public Component {
    COMPONENT(Spectrum_BonusPhase)
public:
    // RUNNING lasts from SetTargetItem until End stores one of the other two.
    enum Result { RUNNING, PASSED, FAILED };

    void OnCreate() override;

    void StartBonusPhase(int missions);
    void SetTargetItem();  // the next mission
    Result LastResult() const { return m_result; }
    void Hide();  // stops whatever runs

    // The handlers are registered by name and take no argument, so each passes its own number.
    // These have to match the kinds that SetTargetItem draws, 0 to 4.
    void OnSelectMusicalNote1() { SelectedMusicalNote(0); }
    void OnSelectMusicalNote2() { SelectedMusicalNote(1); }
    void OnSelectMusicalNote3() { SelectedMusicalNote(2); }
    void OnSelectMusicalNote4() { SelectedMusicalNote(3); }
    void OnSelectMusicalNote5() { SelectedMusicalNote(4); }

private:
    // NOTES is both the length of the sequence and the number of kinds, so a change also touches
    // the handlers and the sprite lists.
    static constexpr int NOTES = 5, STARS = 5;

    void ShowStake();
    void ShowNotes();
    void SelectedMusicalNote(int kind);
    void MarkMission(const std::string& spriteName);
    void End(Result result, bool closesWindow);
    void ShowBanner(const std::string& spriteName);
    Routine Play();
    Routine Succeed();
    Routine Fail();
    Routine TurnBackground();
    Routine DropStar(int star);
    Routine AnimateFailure();

    Ref<Panel> m_window;
    Ref<SceneObject> musicalObject, taretItemBackgroundTransform;
    Ref<Sprite> timeBarSprite, targetItemSprite, resultSprite, resultEffectSprite;
    std::vector<Ref<Sprite>> targetItemLevelSprites, musicalNoteSprites, musicalNoteDecoSprites,
        musicalNoteAnswerSprites, missionSprites, missionStateSprites;
    std::vector<Color> musicalNoteDecoColors;
    std::string correctMissionSpriteName, incorrectMissionSpriteName, correctAnswerSpriteName,
        incorrectAnswerSpriteName, successResultSpriteName, failureResultSpriteName, successResultEffectSprite;
    std::vector<std::string> failureResultEffectSprites;
    Ref<Spectrum_Cat> cat;
    Ref<Spectrum_MusicPlayer> musicPlayer;

    // musicalIndex counts finished missions; the place within the five notes is musicalNoteIndex.
    int missionCount = 0, musicalIndex = 0;
    int selectedItemType = 0, selectedItemLevel = 0;
    std::array<int, NOTES> musicalNoteTypes{};
    int musicalNoteIndex = 0;
    bool isAnswering = false;  // else presses are ignored
    Result m_result = RUNNING;
    // m_play holds the current step of the mission and is replaced by an answer, which leaves
    // m_turning running.
    Routine m_play, m_turning;
};
