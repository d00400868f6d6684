#pragma once
#include "platform/scene/component.h"

class Label;

// Opens a page whose address is one of the texts.
class HyperLinkArea : public Component {
    COMPONENT(HyperLinkArea)
public:
    void OnClick();

private:
    int TextEnumID_URL = 0;
};

// A text in which players' names are links: a tap on one shows what can be done with that player.
class HyperLinkLabel : public Component {
    COMPONENT(HyperLinkLabel)
public:
    void OnCreate() override;
    void OnClick();

protected:
    virtual void OnTooltip() {}

private:
    Ref<Label> label;
};
