#pragma once
#include "core/widgets/news_banner.h"

class Button;
class Label;
class NetComponent_BroadcastShout;
class Sprite;
class StepsAside;
struct ShoutInfo;

// The shouts to all servers, with a button that leads to whoever has shouted.
class ShoutPopup : public NewsBanner {
    COMPONENT(ShoutPopup)
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void AddShoutInfo(const ShoutInfo& shout);
    void Together();

private:
    TweenPosition& SetShoutInfo(const ShoutInfo& shout);

    Ref<TweenPosition> TweenPos;
    Ref<Sprite> HeadlineSprite;
    Ref<Label> UserNameLabel, TextLabel;
    Ref<Button> m_togetherButton;
    Ref<StepsAside> m_edge;  // what the banner slides on
    std::string m_sender;
    std::shared_ptr<NetComponent_BroadcastShout> m_net;
};
