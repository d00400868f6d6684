#pragma once
#include "core/popups/popup_base.h"
#include "social/chat_types.h"

class Button;
class InputField;
class Label;
class NetComponent_Shout;
class Sprite;
class WaitingRoomShortCut;

// Where a shout is written: to all servers, or to this one. Each kind spends an item; without one its button sells it.
class ShoutWindow : public Popup_Base {
    COMPONENT(ShoutWindow)
public:
    static void Open(Component& host);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Close();

    // Choices, by their numbers.
    void ToggleHeadlines();
    void ToggleTextColors();
    void SetHeadline(int type);
    void SetTextColor(int type);

    void UpdateShoutCounts();
    void ShoutToServer() { Shout(SERVER); }
    void ShoutToChannel() { Shout(CHANNEL); }

private:
    enum Kind { SERVER, CHANNEL };
    static int CountOf(Kind kind);
    void CloseLists();
    void ShowHeadline(int type);
    void ShowTextColor(int type);
    void Shout(Kind kind);
    Routine OfferItem(Kind kind);

    Ref<Label> HeadlineLabel, m_previewLabel, m_textColorLabel;
    Ref<Sprite> PreviewSprite, TextColorSprite;
    Ref<SceneObject> HeadlineList, TextColorList;
    Ref<InputField> ShoutTextInput;
    std::vector<Ref<Button>> m_buttons;  // by kind
    std::vector<Ref<Label>> m_counts;

    eHeadlineType m_headlineType{};
    eTextColorType m_textColorType{};
    std::shared_ptr<NetComponent_Shout> m_netShout;
    Ref<WaitingRoomShortCut> m_shortCut;  // of a room whose interface is hidden
};
