#pragma once
#include "games/lab/lab_visit.h"
#include "platform/scene/scene_object.h"

enum class UITYPE : int;

// What the lab opens: the first screen of a game carries a component that derives from this. README.md says how.
class LabGame : public Component {
    COMPONENT(LabGame)
public:
    static Ref<LabGame> Playing();  // the one that holds the visit

    // Brings what the game needs before it can be seen, and ends. Unless it is ready then, the lab says so and takes
    // its screen away again.
    virtual Routine Prepare() { co_return; }
    virtual bool IsReady() const { return true; }
    // Its first picture is wanted: the lobby is out of sight.
    virtual void Show() {}
    // The exit button, and the back key while no popup is open.
    virtual void Leave() { Close(); }

    void OnDestroy() override { Visit.End(); }  // an override ends with this one

    LabVisit Visit;

protected:
    void Close();  // back in the lobby at the end of the frame

private:
    friend class QuaveraLab;
    static Ref<LabGame> s_playing;
    UITYPE m_screen{};
};
