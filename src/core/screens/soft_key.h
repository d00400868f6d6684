#pragma once
#include "platform/scene/component.h"

// Something with a way back of its own, such as a panel within a window.
class IBack {
public:
    virtual bool BackClose() = 0;  // whether there was something to close; if not, the press goes to what lies below

protected:
    ~IBack() = default;
};

// The back key: each press closes the one thing that is on top. When nothing is open, it leaves the place or asks
// whether to quit. back_order.inc has the order.
class SoftKey : public Component {
    COMPONENT(SoftKey)
public:
    static Ref<SoftKey> instance() { return _instance; }
    void OnCreate() override { _instance = this; }
    void OnFrame() override;

    // Used by the next press, before any menu is closed. A component that is gone or closed by then is passed over.
    template <class T>
    void AddBackEvent(T& back) {
        statckBackEvent.push_back({Ref<Component>(back), &back});
    }
    void Event();
    bool CloseLastPanel();  // the latest of them that is still open

private:
    struct BackEvent {
        Ref<Component> owner;
        IBack* back;
    };
    static Ref<SoftKey> _instance;
    std::vector<BackEvent> statckBackEvent;
};
