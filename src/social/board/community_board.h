#pragma once
#include "core/screens/soft_key.h"
#include "core/widgets/slide_window.h"
#include "social/board/free_bbs_text_list.h"

class Button;
class CharacterWindowUI_Slide;
class InputField;
class Label;
class NetComponent_FreeBBS;

// Where players publish their looks: a list of posts, the chosen one's look on a stage, and its text. It goes when it
// closes, so that each opening asks anew.
class CommunityBoard : public SlideWindow, public IBack {
    COMPONENT(CommunityBoard)
public:
    using Post = FreeBBSTextList::Post;

    CommunityBoard() : SlideWindow(MenuState::FREEBOARD, FULL) {}
    void OnCreate() override;
    void OnDestroy() override;
    void Close() override;
    bool BackClose() override;  // whatever lies on top

    // ---- The list
    void Refresh();
    void Next();  // the page after the last post
    void ShowPreview(Post post);

    // ---- The chosen post
    void OpenContent(Post post);
    void Return();
    void Like();
    Routine DeleteText();
    void OpenUserTooltip();
    void AddCart();  // what its writer wears

    // ---- Writing
    void Write();
    void Modify();
    void CloseWritePopup();
    void OnCommitButton();

private:
    void OnSlidIn() override;
    void OnSlidOut() override;
    void AllowRefresh();
    void SetFreeBBSTextData(const FreeBBSTextData& post);
    void ShowContent(bool isShown);
    void FillContent();
    void OpenWritePopup(bool isNew);
    bool IsOwn(const FreeBBSTextData& post) const;

    Ref<FreeBBSTextList> m_list;
    Ref<CharacterWindowUI_Slide> SlideCharacterUI;
    Ref<SceneObject> TextListPanel, ContentPanel, SubMenu, m_invitation;
    Ref<Button> RefreshButton, ModifyButton, m_deleteButton;
    Ref<Label> m_title, m_writer, m_text, m_likes;
    Ref<SceneObject> WritePopup;
    Ref<Label> WriteTypeLabel;
    Ref<InputField> TitleInput, ContextInput;

    static inline uint64_t m_reqUniqueNumber = 0;
    std::shared_ptr<NetComponent_FreeBBS> m_net;
    bool m_isWrite = true;  // else the popup changes the chosen post
};
