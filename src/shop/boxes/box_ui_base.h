#pragma once
#include "platform/scene/scene_object.h"
#include "shop/boxes/low_music.h"
#include "shop/boxes/popup_item_select.h"

class Label;
class Sprite;

// What the windows of random and package boxes have in common. They are screens of the shop's scene, of which at most
// one shows.
class BoxUI_Base : public Component {
    COMPONENT(BoxUI_Base)
public:
    void OnCreate() override;
    void OnDestroy() override;

    static Ref<BoxUI_Base> Shown() { return m_shown; }
    void Popup(int id, const std::string& itemName);
    virtual void GoBack();  // the back key, and the window's cross

    void OpenItemView();  // lists what the box can hold
    void CloseItemView();
    virtual void Open();
    virtual void Skip() {}

protected:
    virtual void SetBox(int boxID) {}
    virtual void SetInit();  // resets and hides it
    bool IsShown() const { return m_shown == this; }

    PopupItemSelect::Contents m_List;
    int m_ID = 0;
    bool m_isOpen = false;  // a request is under way, or its outcome is being shown
    Routine m_animation;
    LowMusic m_music;

    Ref<Sprite> BoxAni;  // the closed box

private:
    std::string m_BoxName;
    bool m_isViewOpen = false;
    Routine m_itemBox;

    Ref<SceneObject> m_content;
    Ref<Label> m_title;

    static inline Ref<BoxUI_Base> m_shown;
};
