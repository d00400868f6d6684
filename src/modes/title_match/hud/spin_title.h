#pragma once
#include "platform/scene/scene_object.h"

class Label;
class Sprite;
struct TitleInfo;

// A title on its sign: blue for a good one, red for a bad one.
class SetTitlePrint : public Component {
    COMPONENT(SetTitlePrint)
public:
    virtual void SetTitle(const TitleInfo& title);

private:
    Ref<::Label> Label;
    Ref<::Sprite> Sprite;
    bool IsLarge = false;
    Color TypeGood = Color::Hex(0x0D49FFFF), TypeBad = Color::Hex(0xE52222FF);
};

// One on the wheel: any title of its kind.
class SetTitlePrint_Spin : public SetTitlePrint {
    COMPONENT(SetTitlePrint_Spin)
public:
    void SetRandom(bool isGood);
    void Change() { SetRandom(m_isGood); }

private:
    bool m_isGood = true;
};

// A wheel of titles. It stops at the one for which this match is danced.
class SpinTitle : public Component {
    COMPONENT(SpinTitle)
public:
    static constexpr float SECONDS = 6;  // the whole show

    void OnStart() override;
    void OnFrame() override;
    Routine Play(std::shared_ptr<TitleInfo> title);

private:
    void Stop(const TitleInfo& title);

    std::vector<Ref<SetTitlePrint_Spin>> m_Print;
    float Speed = -160;  // units a second, upwards
    bool m_Play = false;
};
