#pragma once
#include "platform/scene/scene_object.h"
#include "social/chat_types.h"

class ChatKeyboardPlacement;
class ChatTextList;
class CustomUIInput;
class InputField;
class NetComponent_ReqUID;
class PopupList;
class Sprite;
class WaitingRoomShortCut;
class Widget;

// The chat that fills the screen: a tab for each channel, and the fields to write in. It stays from the first lobby on,
// and is the only one to write the histories.
class FullChatWindow : public Component {
    COMPONENT(FullChatWindow)
public:
    static constexpr float WIDTH = 1280, HEIGHT = 720;
    static constexpr int BASECOVER = 128, INPUTCOVER = 168;  // upright: the row of tabs, and that of the fields

    static Ref<FullChatWindow> Inst() { return s_instance; }
    void OnCreate() override;
    void OnFrame() override;
    void OnFocus(bool) override { CloseKeyBoard(); }
    void OnDestroy() override;

    void OpenFullChatWindow();
    void OpenFullChatWindow(const std::string& whisperTargetUserName);
    void OpenHideChatWindow(Ref<WaitingRoomShortCut> shortCut);  // over a room whose interface is hidden
    void CloseFullChatWindow();
    bool IsOpen() const { return m_isOpen; }

    // A tab's button also chooses its channel to write in.
    void GeneralTap() { Tap(ChatType::General); }
    void FamTap() { Tap(ChatType::Fam); }
    void CoupleTap() { Tap(ChatType::Couple); }
    void WhisperTap() { Tap(ChatType::Whisper); }
    void ChangeChatTab(ChatType type);
    void OnChatTypeChange();
    ChatType GetCurrentChatType() const { return m_CurrentChatType; }
    std::string GetTargetUserName() const;

    void ShoutButton();
    void MacroButton();
    void OnRotateButton();
    void Chat(const std::string& name, const std::string& chat);

    // ---- Writing (full_chat_writing.cpp)
    void InputChat();
    void GiveBack(const std::string& line, ChatType channel);  // to be sent again
    void OpenTradeWindow(const std::string& name);
    void OpenKeyboardInWhisper(WhisperType type);
    void ChatOpen();
    void OnHideKeyboard(bool clearPreInput);
    void CloseKeyBoard();
    void SelectUIInput(Ref<InputField> input);  // another screen's field gets the next line
    void UnselectInput();

private:
    // Held sideways and upright it has the same pieces, under the same names.
    struct Layout {
        Ref<SceneObject> root;
        std::string spritePrefix;
        std::array<Ref<ChatTextList>, 4> lists;
        std::array<Ref<Sprite>, 4> tabs, captions;
        Ref<Widget> inputBase, whisperNameBase, whisperBase;
        Ref<PopupList> selector;
        Ref<ChatKeyboardPlacement> placement;
    };
    Layout FindLayout(const char* rootName, const char* spritePrefix);
    Layout& CurrentLayout() { return isLandscape ? m_landscape : m_portrait; }
    std::array<Layout*, 2> Layouts() { return {&m_landscape, &m_portrait}; }
    void LayOut();
    void LayOutPortrait();
    void MoveFieldsTo(const Layout& layout, int inputMargin, int whisperMargin, int fontSize);

    using String = const std::string&;
    void Listen();
    void ChannelChat(String name, String chat, ChatType type);
    void Whisper(String receiver, String sender, String chat, ChatType type);
    void ShoutChat(String name, String chat, eHeadlineType headline, eTextColorType color);
    void LoginFriend(String name, bool isLogin);
    void LoginFam(String name, bool isLogin);
    void SystemMessage(String text);
    void NoticeMessage(String text);
    void ItemNotice(String text) { AddLine(text); }
    void AddLine(const std::string& line, ChatType channel = ChatType::General);

    void Show();
    void ReloadLists();
    void Tap(ChatType type);
    void ShowTab();
    void SelectChannel(ChatType type);
    void LimitLine();

    void OfferLostLine();
    void InputAreaChange(bool isWhisper);
    void ShowInputArea(bool isWhisper);
    void FocusWhisperField(bool isMessage);
    Routine Reselect();
    bool RunCommand(const std::string& text);
    bool RunMarketCommand();
    void TradeWith(const std::string& name);
    Routine Trade(std::string name);
    Routine PickTradePartner();

    static inline Ref<FullChatWindow> s_instance;
    Layout m_landscape, m_portrait;
    Ref<CustomUIInput> m_NormalInput, m_WhisperNameInput, m_WhisperMessageInput;
    Ref<Widget> WhisperNameCover, WhisperMessageCover;  // a touch on them moves the keyboard there
    Ref<CustomUIInput> m_MessageInput;                  // the one in use
    Ref<InputField> selectedInput;
    struct CutLine {
        std::string whole, rest;
    };
    CutLine m_cutLine;
    struct LostLine {
        std::string text;
        ChatType channel;
    };
    std::vector<LostLine> m_lostLines;
    Ref<WaitingRoomShortCut> m_shortCut;
    std::shared_ptr<NetComponent_ReqUID> m_NetComponentReqUID;
    ChatType m_CurrentTab = ChatType::General, m_CurrentChatType = ChatType::General;
    glm::ivec2 m_screenSize{0};  // that it is laid out for
    bool isLandscape = true;
    bool m_isOpen = false;
    bool m_isHideLayer = false;
    bool m_isHidingKeyboard = false;  // the placement tells of it in turn
    bool m_focusingWhisperMessageInput = true;
};
