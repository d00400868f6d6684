#pragma once
#include "platform/scene/component.h"

class EventBar;
class Label;
class ModeSetting;
class Sprite;
class TextureWidget;
enum class GAMEMODE : int;
enum class LevelSection : int;
enum class MusicBPMSection : int;
struct ABInfo;

// Shows the room's song, stage and mode, and the bonuses of a premium room. The option panel fills it, and a touch on
// any of the three opens that panel.
class GameInfoBar : public Component {
    COMPONENT(GameInfoBar)
public:
    void OnCreate() override;
    void OnStart() override { ShowBar(isEventRoom); }

    void SetModeSetting(Ref<ModeSetting> panel) { m_SettingWindow = panel; }
    void SetMusicInfo(const std::string& singer, const std::string& title, int level);
    void SetMusicRandom(MusicBPMSection bpm, LevelSection level);
    void SetStageSprite(int stage);
    void SetMode(GAMEMODE mode);

    void SetNormalWaitingRoom();
    void SetVIPWaitingRoom(uint32_t waitRoomId);
    void SetEventWaitingRoom(uint32_t waitRoomId);  // the pot takes the song's place
    void SetVIPReward(int exp, int beat, int fam, int couple);
    void CloseReward();

    void ShowMusicWindow();
    void ShowStageWindow();
    void ShowModeWindow();
    void ChangeBar();
    void OnPlayList();

private:
    void ShowStars(const std::string& levels);
    Routine ShowPicture(Ref<TextureWidget> frame, std::shared_ptr<ABInfo> picture);
    void ShowRewardOf(uint32_t waitRoomId);
    void ShowBar(bool isEvent);
    bool MayChooseMusicAndStage() const;

    Ref<SceneObject> _bar, _MusicSelect, _VIPReward;
    Ref<EventBar> _EventBar;
    Ref<Label> _singleLabel, _titleLabel;
    Ref<Sprite> _levelSprite;
    Ref<TextureWidget> StageTexture, ModeTexture;
    Ref<SceneObject> MusicInfoObject, QuizMusicControllerObject;

    Ref<ModeSetting> m_SettingWindow;
    int m_NowStageIndex = -1;
    GAMEMODE m_Mode{};
    Routine m_stageLoading, m_modeLoading;
    bool isEventRoom = false;
};
