#pragma once
#include "platform/scene/component.h"

class Sprite;

// Shows beside a player or a spectator that they are downloading the room's song, and for a moment that they have it.
class PlayerSlot_DownIcon : public Component {
    COMPONENT(PlayerSlot_DownIcon)
public:
    void OnCreate() override;
    void OnEnable() override;

    void SetUID(uint32_t uid) { m_UID = uid; }
    void DownStart();
    void DownEnd();  // only after a start
    void Hide();

private:
    Routine ShowDownloading();
    Routine ShowDone();
    void Cancel();

    Ref<Sprite> m_Icon;
    uint32_t m_UID = 0;
    bool m_isDownloading = false;
    Routine m_animation;
};
