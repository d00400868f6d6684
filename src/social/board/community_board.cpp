/*
 * Runs the board's window: it asks the server for posts, shows the chosen one and sends likes,
 * changes and deletions. Posts come in one by one through EventHub to SetFreeBBSTextData, which
 * hands them to m_list. The list also holds the selection, and the methods for the chosen post
 * work on m_list->Selected(), so ShowPreview or OpenContent has to come before them. Successful
 * answers change the shared post in place and redraw it.
 */
#include "social/board/community_board.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/scroll_view.h"
#include "requests/feedback.h"
#include "requests/social/net_component_free_bbs.h"
#include "social/board/free_bbs_data.h"
#include "social/tooltip/user_tooltip_popup.h"

// AllowRefresh has to be listed here because Refresh calls it later by its name.
REFLECT(CommunityBoard, SlideWindow,
        FIELDS(m_list, SlideCharacterUI, TextListPanel, ContentPanel, SubMenu, m_invitation, RefreshButton,
               ModifyButton, m_deleteButton, m_title, m_writer, m_text, m_likes, WritePopup, WriteTypeLabel, TitleInput,
               ContextInput),
        METHODS(Refresh, Return, Like, DeleteText, OpenUserTooltip, AddCart, Write, Modify, CloseWritePopup,
                OnCommitButton, AllowRefresh))

static constexpr uint8_t STYLE_BOARD = 2;

void CommunityBoard::OnCreate() {
    SlideWindow::OnCreate();
    m_net = MakeRequest<NetComponent_FreeBBS>();
    EventHub::OnSetFreeBBSTextData.Add(this, &CommunityBoard::SetFreeBBSTextData);
    SubMenu->SetActive(false);
    WritePopup->SetActive(false);
    ShowContent(false);
    Refresh();
}

void CommunityBoard::OnDestroy() {
    m_net.reset();
    SlideWindow::OnDestroy();
}

void CommunityBoard::OnSlidIn() {
    SlideCharacterUI->SetCam(true, false, false, false);
}

void CommunityBoard::Close() {
    SlideCharacterUI->SetCam(false, false, false, false);
    SlideWindow::Close();
}

// Takes off one layer at a time: the writing popup, then the post's text, then the board itself.
// False means that the board was not open and nothing was done.
bool CommunityBoard::BackClose() {
    if (!IsOpen()) return false;
    if (WritePopup->IsActive())
        CloseWritePopup();
    else
        ContentPanel->IsActive() ? Return() : Close();
    return true;
}

void CommunityBoard::OnSlidOut() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::COMMUNITY_BOARD);
}

// ---- The list

void CommunityBoard::Refresh() {
    constexpr float PAUSE = 5;
    // Marks the list as outdated without emptying it, so the old rows stay until the first new
    // post arrives.
    m_list->StartAnew();
    // The number is static, so it goes on rising when a new board is opened.
    m_net->ShowTextList(STYLE_BOARD, 0, ++m_reqUniqueNumber);  // an older page that is on its way doesn't count
    RefreshButton->SetInteractive(false, true);
    // OnCommitButton also refreshes, perhaps while an earlier pause still runs; its pending call
    // would end the new pause early.
    CancelCalls("AllowRefresh");
    CallLater("AllowRefresh", PAUSE);
}

void CommunityBoard::AllowRefresh() {
    RefreshButton->SetInteractive(true, true);
}

void CommunityBoard::SetFreeBBSTextData(const FreeBBSTextData& post) {
    m_list->Put(post);
}

void CommunityBoard::Next() {
    // Keeps the number of the last Refresh, as the page belongs to the same list. An empty list
    // gives 0, the same start that Refresh asks for.
    m_net->ShowTextList(STYLE_BOARD, m_list->AskForMore(), m_reqUniqueNumber);
}

bool CommunityBoard::IsOwn(const FreeBBSTextData& post) const {
    return post.WriterUID == PlayerInfo::Inst()->m_UID;
}

void CommunityBoard::ShowPreview(Post post) {
    m_list->SelectTextSlot(post);
    m_invitation->SetActive(false);
    SubMenu->SetActive(!IsOwn(*post));
    if (!SlideCharacterUI->Stage) SlideCharacterUI->RankStage();
    if (post->Costume)
        SlideCharacterUI->Rendering(*post->Costume, PlayerInfo::Inst()->m_OnRarePlay);
    else
        SlideCharacterUI->Remove(false);
}

// ---- The chosen post

void CommunityBoard::OpenContent(Post post) {
    // Compares pointers, which works across a refresh because the list puts the selected object
    // back for the same post.
    if (m_list->Selected() != post) ShowPreview(post);
    for (const auto& button : {ModifyButton, m_deleteButton}) button->SetInteractive(IsOwn(*post), true);
    FillContent();
    ShowContent(true);
    m_text->Object().GetInParents<ScrollView>()->ResetPosition();  // the last one may have been longer
    SoftKey::instance()->AddBackEvent(*this);
}

void CommunityBoard::FillContent() {
    const FreeBBSTextData& post = *m_list->Selected();
    m_title->SetText(TextManager::CheckSpecialCharacter(post.Title));
    m_writer->SetText(fmt::format("{}   {}", post.WriterName, FreeBBSTextSlot::ShownTime(post.WrittenDay)));
    m_text->SetText(TextManager::CheckSpecialCharacter(post.Context));
    m_likes->SetText(FreeBBSTextSlot::ShownLikes(post));
}

void CommunityBoard::ShowContent(bool isShown) {
    ContentPanel->SetActive(isShown);
    TextListPanel->SetActive(!isShown);
}

void CommunityBoard::Return() {
    ShowContent(false);
}

void CommunityBoard::Like() {
    // Held by the callback, so the like is counted on this post even if the list is renewed before
    // the answer.
    Post post = m_list->Selected();
    m_net->WriteComment(STYLE_BOARD, post->TextUID, 0, FreeBBSCommentData::LIKE, "")
        .Holding(Busy::SpinnerAndNoTouch())  // or a second tap would be told that the player likes it already
        .Otherwise(TextEnum::FreeBBS_Error_Like)
        .OnSuccess(this, [this, post] {
            ++post->LikeCount;
            m_list->Refresh();
            FillContent();
        });
}

Routine CommunityBoard::DeleteText() {
    // Taken before the question, so the answer applies to the post that was chosen when the button
    // was touched.
    Post post = m_list->Selected();
    if (!co_await AskYesOrNo(TextEnum::FreeBBS_Msg_DeleteText)) co_return;
    m_net->DeleteText(STYLE_BOARD, post->TextUID)
        .Holding(Busy::SpinnerAndNoTouch())
        .Otherwise(TextEnum::FreeBBS_Error_DeleteText)
        .OnSuccess(this, [this, post] {
            m_list->Remove(post->TextUID);
            Return();
        });
}

void CommunityBoard::OpenUserTooltip() {
    if (Post post = m_list->Selected()) UserTooltipPopup::Open(post->WriterName, post->WriterUID);
}

void CommunityBoard::AddCart() {
    Post post = m_list->Selected();
    // Nothing happens for a post without a look, or with one that IsForPlayer refuses.
    if (post && post->Costume && CoordinateObject::IsForPlayer(*post->Costume))
        CoordinateObject::TakeToShop(*post->Costume, {this, &CommunityBoard::Close});
}

// ---- Writing

void CommunityBoard::Write() {
    OpenWritePopup(true);
}

void CommunityBoard::Modify() {
    OpenWritePopup(false);
}

void CommunityBoard::OpenWritePopup(bool isNew) {
    // OnCommitButton reads this later to tell a new post from a change.
    m_isWrite = isNew;
    WritePopup->SetActive(true);
    SoftKey::instance()->AddBackEvent(*this);
    WriteTypeLabel->SetText(
        TextManager::GetText(isNew ? TextEnum::FreeBBS_Msg_PopupTitle_Write : TextEnum::FreeBBS_Msg_PopupTitle_Modify));
    // Modify needs a selected post here; a new one starts with empty fields.
    TitleInput->SetValue(isNew ? "" : m_list->Selected()->Title);
    ContextInput->SetValue(isNew ? "" : m_list->Selected()->Context);
}

void CommunityBoard::CloseWritePopup() {
    WritePopup->SetActive(false);
}

void CommunityBoard::OnCommitButton() {
    std::string title = TitleInput->Value(), context = ContextInput->Value();
    // Each refusal leaves the popup open with what was typed.
    if (title.empty()) return Feedback::Message(TextEnum::FreeBBS_Error_EmpyTitle);
    if (context.empty()) return Feedback::Message(TextEnum::FreeBBS_Error_EmpyContext);
    if (TextManager::CheckFiltering(context)) return Feedback::Message(TextEnum::FreeBBS_Error_ContainSlang);
    // A new post is sent with the number 0, a changed one with its own.
    Post changed = m_isWrite ? nullptr : m_list->Selected();
    m_net->WriteText(STYLE_BOARD, changed ? changed->TextUID : 0, title, context)
        .Holding(Busy::NoTouch())  // or a second tap would publish it again
        .Otherwise(TextEnum::FreeBBS_Error_WriteText)
        .OnSuccess(this, [this, changed, title, context] {
            CloseWritePopup();
            if (changed) {
                // The text on show is updated at once, since the refreshed list arrives later.
                changed->Title = title, changed->Context = context;
                FillContent();
            }
            Refresh();
        });
}
