#pragma once
#include "platform/scene/component.h"

class Sprite;

// The mark on something that has to be downloaded first. It moves while that is on its way, and ends with a flourish.
class DownloadMark : public Component {
    COMPONENT(DownloadMark)
public:
    // What its sprites' names begin with; "_down01" to "_down08" and "_end01" to "_end08" follow.
    explicit DownloadMark(std::string pictures = "wait_slot_music") : m_pictures(std::move(pictures)) {}
    void OnCreate() override;
    void OnEnable() override;

    void Pop() { Turn(State::Waiting); }
    void DownStart() { Turn(State::Moving); }
    void DownEnd() { Turn(State::Ending); }
    void Hide() { Turn(State::Hidden); }

protected:
    bool IsDownloading() const { return m_state == State::Moving; }
    // There is nothing to download, or no more: what the mark's place shows then, after its flourish too.
    virtual void Rest();

private:
    enum class State { Hidden, Waiting, Moving, Ending };

    void Turn(State state);
    void Show(const char* motion, int frame);
    Routine Move();
    Routine End();

    std::string m_pictures;
    Ref<Sprite> m_Icon;
    State m_state = State::Hidden;
    Routine m_animation;
};
