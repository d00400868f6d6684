#pragma once
#include "platform/scene/scene_object.h"

class Button;
class Label;
class Panel;
class ScrollView;
class Spectrum_CatList;
class Spectrum_CatCommentPopup;
class Spectrum_Create;
class Sprite;

// A stored cat as lists show it.
struct CatCard {
    enum Kind { ALIVE = 1, SELECTED, DEAD };

    static CatCard Of(int index);

    int index = 0;  // from 1
    Kind kind = ALIVE;
    int type = 0, level = 0;
    std::string name, createDate;
};

// An item of the shown cat, with a pip for each level.
class Spectrum_ItemSlot : public Component {
    COMPONENT(Spectrum_ItemSlot)
public:
    void SetActiveSlot(int itemType, int itemLevel, bool isAlive);
    void SetInactiveSlot() { Object().SetActive(false); }

private:
    Ref<Sprite> itemSlotSprite, itemSprite;
    std::vector<Ref<SceneObject>> itemLevelTransforms;
};

// Asks before a cat is given away.
class Spectrum_CatCommentPopup : public Component {
    COMPONENT(Spectrum_CatCommentPopup)
public:
    void OnCreate() override { OnCancel(); }
    void Open(const std::string& catName, const std::string& comment, Callback<void()> result);
    bool IsOpen() const;
    void OnConfrim();
    void OnCancel();

private:
    Ref<Panel> panel;
    Ref<Label> catNameLabel, catCommentLabel;
    Callback<void()> resultAction;
};

// The card of one cat: its items, and what can be done with it.
class Spectrum_CatInfo : public Component {
    COMPONENT(Spectrum_CatInfo)
public:
    void OnCreate() override;
    void ActiveCatInfo();
    void InactiveCatInfo();
    void SetCatInfo(const CatCard& card);
    void OnAdoptButton();
    void OnSelectButton();
    void OnDeleteButton();
    void DeleteCat();

private:
    void SetButtons();

    Ref<Panel> catInfoPanel;
    Ref<Sprite> baseSprite, catSprite;
    std::vector<std::string> baseSpriteNames;  // by kind
    Ref<Label> catNameLabel, catLevelLabel, catCreateDateLabel;
    std::vector<Ref<Spectrum_ItemSlot>> catItemSlot;
    Ref<SceneObject> catSelectButton, catDeleteButton;
    Ref<Spectrum_CatCommentPopup> catCommentPopup;
    Ref<Spectrum_Create> create;
    Ref<Spectrum_CatList> catList;
    CatCard m_card;
};

// One cat in the row at the lower edge. The one in the middle is lifted, and its card shown.
class Spectrum_CatSlot : public Component {
    COMPONENT(Spectrum_CatSlot)
public:
    void OnCreate() override;
    void OnLateFrame() override;
    void SetActiveSlot(const CatCard& card);
    void SetInactiveSlot() { Object().SetActive(false); }
    void SetKind(CatCard::Kind kind);
    void SetDepth(int centered);
    void OnFocusCatSlot();
    int CatIndex() const { return m_card.index; }

private:
    Ref<Panel> slotPanel;
    Ref<Sprite> slotSprite, catSprite;
    std::vector<std::string> slotSpriteNames;  // by kind
    Ref<Label> catNameLabel, catLevelLabel;
    Ref<Spectrum_CatInfo> catInfo;
    Ref<Spectrum_CatList> catList;
    CatCard m_card;
    bool onCenterArea = false;
};

class Spectrum_CatList : public Component {
    COMPONENT(Spectrum_CatList)
public:
    void OnCreate() override;
    void ActiveCatList();
    void InactiveCatList();
    void SetCatList(int centered);  // all stored cats
    void ChangeSelection(int former, int now);
    void SetPanelPosition(int catIndex);  // at once
    void SetCenterPanel(int catIndex);
    void SelectSlot(float slotX);  // it glides to the middle
    float RowX() const;

private:
    Ref<Panel> panel;
    Ref<ScrollView> scrollView;
    std::vector<Ref<Spectrum_CatSlot>> slots;
};
