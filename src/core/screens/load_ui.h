#pragma once
#include "platform/scene/component.h"

class TweenRotation;

// A turning picture that a screen shows while it loads something.
class LoadUI : public Component {
    COMPONENT(LoadUI)
public:
    static Ref<LoadUI> Inst() { return m_instance; }
    void OnCreate() override;

    void StartLoading();
    void EndLoading();  // a second later
    void EndLoadingImmediately();
    void Close();

private:
    static Ref<LoadUI> m_instance;
    static inline bool m_NowLoading = false;
    Ref<TweenRotation> TRotation;
};

// The same for several requests at once: it turns until the last one has ended.
class NetLoadUI : public Component {
    COMPONENT(NetLoadUI)
public:
    static Ref<NetLoadUI> Inst() { return m_instance; }
    void OnCreate() override;

    void StartLoading();
    void EndLoading();

private:
    static Ref<NetLoadUI> m_instance;
    Ref<TweenRotation> TRotation;
    uint32_t m_loadCount = 0;
};
