#pragma once
#include "platform/scene/component.h"

class Label;
class MoveLabel;

// Names the song of either style, and counts its time down.
class MusicInfo_Classic : public Component {
    COMPONENT(MusicInfo_Classic)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

    void SetVisible(bool isVisible);
    void SetDepth(int depth);
    void MusicStart();
    float PlayLength() const;  // the seconds left, once the music has started

private:
    void ShowTime(int seconds);

    Ref<MoveLabel> m_NameLabel;
    Ref<Label> m_TimeLabel, m_BPM, m_Difficult;
    double m_length = 0;  // with the sound delay
    double m_startTime = 0;
    bool m_isStart = false;
    int m_shownSeconds = -1;
};
