/*
 * Leads from a window of large notices to web addresses, and decides from the loaded notice table
 * whether the event button shows. GetEventPageData serves both the button's state at creation and
 * the later press.
 */
#include "lobby/notices/notice_ui.h"

#include "app/scene_manager.h"
#include "assets/address_records.h"
#include "core/screens/ui_type.h"
#include "core/widgets/notice_list_ui.h"
#include "data/tables/binary_data_reader.h"
#include "lobby/login/login_text.h"
#include "platform/device/device.h"
#include "platform/ui/sprite.h"

REFLECT(NoticeUI, Component, FIELDS(m_objEventBtn, m_noticeList), METHODS(GetEvnetPage, GotoCafe, Close))

std::shared_ptr<ABInfo_Notice> NoticeUI::GetEventPageData() {
    constexpr int LAST_PLAIN_NOTICE = 100;
    // The first entry above 100 in list order wins; index 100 itself is still plain.
    for (const auto& notice : BinaryDataReader::listNoticeLarge)
        if (notice->index > LAST_PLAIN_NOTICE) return notice;
    return nullptr;
}

void NoticeUI::OnCreate() {
    if (m_objEventBtn) m_objEventBtn->SetActive(GetEventPageData() != nullptr);
}

bool NoticeUI::NowLoading() const {
    return m_noticeList->NowLoading();
}

void NoticeUI::GetEvnetPage() {
    // The table is searched again on the press, and without an event page nothing opens.
    if (std::shared_ptr<ABInfo_Notice> page = GetEventPageData()) Device::OpenAddress(page->Adress);
}

void NoticeUI::GotoCafe() {
    Device::OpenAddress(LoginText::GetText(LoginTextEnum::HomePageLink));
}

void NoticeUI::Close() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::NOTICE_UI);
}
