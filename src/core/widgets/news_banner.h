#pragma once
#include "platform/scene/component.h"

class TweenPosition;

// Slides in one piece of news after another, above whatever is open. During games it is switched off; in the shop it
// shows only the player's own.
class NewsBanner : public Component {
    COMPONENT(NewsBanner)
public:
    static constexpr float WAIT_TIME = 7, MOVE_SPEED = 0.5f;

    void OnCreate() override;
    void OnFrame() override;

    void ShowPopup() { m_isEnable = true; }
    void HidePopup();

protected:
    // When its turn has come, `show` fills the banner and gives what slides.
    void Announce(const std::string& sender, std::function<TweenPosition&()> show);
    virtual void PutAway();

    bool m_isEnable = true;

private:
    Routine ShowAll();

    std::deque<std::function<TweenPosition&()>> m_news;
    Routine m_showing;
};
