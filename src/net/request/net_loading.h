#pragma once
#include "platform/ui/panel.h"
#include "platform/ui/tweens.h"

// The spinner that covers pending requests. Several may share it: it goes off when the last of them ends. In a game it
// never shows, but counts on.
class NetLoading : public Component {
    COMPONENT(NetLoading)
public:
    static Ref<NetLoading> Inst() { return m_instance; }
    static inline bool m_isNowLoading = false;

    void OnCreate() override;
    void OnFrame() override;

    void StartLoading();
    void StartLoading(int depth, int order);  // above what would hide it
    void End();
    void EndLoading();  // a second later, so that a request that follows keeps it on
    void EndLoadingImmediately(bool returnOldDepth);
    void InitLoading();  // forgets every request
    int GetLoadingCount() const { return Count; }

private:
    static Ref<NetLoading> m_instance;

    Ref<Panel> NetLoadingPanel;  // the first one below when a template names none
    Ref<TweenRotation> Rotation;
    int Count = 0;
    int m_oldDepth = 0, m_oldOrder = 0;
    bool m_isUppderUI = false;  // it has followed the upper interface
};
