#pragma once
#include "platform/scene/scene_object.h"

enum class UITYPE : int;

// What popups have in common: whenever one appears, it goes to the top of the interface that is in use, and while it is
// open the back key and the end of the scene close it.
class Popup_Base : public Component {
    COMPONENT(Popup_Base)
public:
    void OnEnable() override;
    void ToTop();  // where it is
    // An override calls this one too.
    void OnDisable() override;

protected:
    // From its set-up until it is hidden; asking again changes nothing.
    void ListenToClosing();
    virtual void OnClosePopup() {}
    // It was hidden, by itself or by somebody else: what it was to tell its opener is over.
    virtual void Forget() {}

    static void CloseAs(UITYPE type);

private:
    void StopListening();
    bool m_isListening = false;
};
