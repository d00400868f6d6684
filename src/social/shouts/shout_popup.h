#pragma once
#include "core/widgets/news_banner.h"

class Button;
class Label;
class NetComponent_BroadcastShout;
class Sprite;
struct ShoutInfo;

// The shouts to all servers, with a button that leads to whoever has shouted.
class ShoutPopup : public NewsBanner {
    COMPONENT(ShoutPopup)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void AddShoutInfo(const ShoutInfo& shout);
    void Together();

private:
    TweenPosition& SetShoutInfo(const ShoutInfo& shout);

    Ref<TweenPosition> TweenPos;
    Ref<Sprite> HeadlineSprite;
    Ref<Label> UserNameLabel, TextLabel;
    Ref<Button> m_togetherButton;
    Ref<SceneObject> m_edge;  // what the banner slides on
    glm::vec3 m_place{0}, m_placeInRoom{0};
    std::string m_sender;
    std::shared_ptr<NetComponent_BroadcastShout> m_net;
};
