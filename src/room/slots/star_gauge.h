#pragma once
#include "platform/scene/component.h"

class Label;
class NetComponent_CommandRoom;
class Sprite;
enum class GAMEMODE : int;
struct GameRoomOption;

// In the explorers' modes: the stars that the server gives the room for the strength of its players.
class StarGauge : public Component {
    COMPONENT(StarGauge)
public:
    static const char* StarOf(int level);
    void OnCreate() override;
    void OnDestroy() override;

    void RequestExplorerModeLevel();
    void ToggleStarGaugeTooltip();

private:
    void OnChangeGameMode(GAMEMODE mode);
    void OnChangeGameRoomOption(const std::shared_ptr<GameRoomOption>& option);
    void Refresh();
    void ShowLevel(int type, int level);

    Ref<SceneObject> m_StarGauge, m_StarGaugeTooltip;
    Ref<Sprite> m_StarGaugeSprite;
    Ref<Label> m_StarGaugeLabel;

    std::shared_ptr<NetComponent_CommandRoom> m_commandRoom;
    GAMEMODE m_currentMode{};
    int m_explorerModeLevel = 0;
};
