#pragma once
#include "platform/scene/component.h"

class NoticeListUI;
struct ABInfo_Notice;

// The window with the large notices, and the ways to the event's page and the community in the browser.
class NoticeUI : public Component {
    COMPONENT(NoticeUI)
public:
    static std::shared_ptr<ABInfo_Notice> GetEventPageData();  // none while no event has a page

    void OnCreate() override;
    Ref<NoticeListUI> List() const { return m_noticeList; }
    bool NowLoading() const;

    void GetEvnetPage();
    void GotoCafe();
    void Close();

private:
    Ref<SceneObject> m_objEventBtn;
    Ref<NoticeListUI> m_noticeList;
};
