/*
 * Heads the standings, either for two players or for one team, and names the current song in a
 * component of its own.
 */
#pragma once
#include "platform/scene/component.h"

class Label;
class MoveLabel;
class Sprite;
enum class TEAM : int;
struct MusicInfo;

// The heading of the standings in the middle of a quiz.
class QuizRanking : public Component {
    COMPONENT(QuizRanking)
public:
    // The heading stays out of sight until one of the two SettingShow calls turns its root on.
    void OnCreate() override { Hide(); }
    void SettingShow(const std::string& firstName, uint32_t firstGold, const std::string& secondName,
                     uint32_t secondGold);
    void SettingShow(TEAM team);
    void Hide();

private:
    void ShowTitle(const std::string& name);

    // Sprite names: the plain one goes with two players, the coloured ones with a team.
    std::string strTitle_Base = "midterm_popup_base", strTitle_Red = "midterm_popup_red",
                strTitle_Blue = "midterm_popup_blue", strTitle_Green = "midterm_popup_green";
    Ref<SceneObject> m_all, goUserInfo;
    Ref<Sprite> spTitel;
    Ref<Label> lbNameLeft, lbNameRight, lbGoldLeft, lbGoldRight;
};

// Names the song that plays in the background.
class QuizMusicInfo : public Component {
    COMPONENT(QuizMusicInfo)
public:
    void OnStart() override;

private:
    void ShowSong(MusicInfo* song);

    Ref<MoveLabel> moveLabel;
};
