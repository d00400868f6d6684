#pragma once
#include "platform/ui/spring.h"
#include "platform/ui/wrap_content.h"

class Panel;

// The client's long lists. A list derives from it, stores its data, tells by SetRange how many rows there are, and
// fills each row in InitItem; after a change it calls Reset, or DataUpdate where the view must not jump.
class CustomWrap : public WrapContent {
    COMPONENT(CustomWrap)
public:
    void OnCreate() override;
    void OnStart() override;
    void FindPanel(const SceneObject& from);

    // The row, its place among the row objects, and which row of the whole list it is: 0, -1, -2 and so on downward.
    virtual void InitItem(SceneObject& row, int wrapIndex, int realIndex) {}
    virtual void Reset();  // from the top; the rows stay out of sight until all are filled
    virtual void Draw();
    virtual void ReLoad();             // the same at once
    Routine Reposition();              // and so is this, within the frame
    void CheckPosition(int rowCount);  // scrolls no further than so many rows
    void SetScrollable(bool isScrollable);

protected:
    void StopScrolling();
    Ref<Panel> Scroll();

    Ref<Panel> m_Panel;   // what the rows lie on
    Ref<Panel> m_Scroll;  // what is hidden meanwhile
    int m_ChildCount = 4;
};

// Brings a scrolled panel back to its target, at once if need be.
class CustomSpringPanel : public SpringPanel {
    COMPONENT(CustomSpringPanel)
public:
    void Reset();  // to the top
    void End();
    CallbackList& CustomFinishedHandlers() { return onCustomFinished; }

protected:
    void RunFinished() override;

private:
    CallbackList onCustomFinished;
};
