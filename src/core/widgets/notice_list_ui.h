#pragma once
#include "core/widgets/swipe.h"
#include "platform/scene/component.h"

class Sprite;
class Texture;
class TextureWidget;
struct ABInfo;

// The game's notices, one picture at a time: a swipe moves on or back, dots tell where one is. The lobby shows small
// ones that move on by themselves, and a tap opens the large ones of the notice screen.
class NoticeListUI : public Component {
    COMPONENT(NoticeListUI)
public:
    void OnCreate() override;
    void OnDisable() override;

    bool NowLoading() const { return m_isLoading; }  // until every picture has come, or has failed to
    int CurrentIndex() const { return m_currentIndex; }
    void SetIndex(int index);  // at once

    void OnPress(bool isPress);
    void CustomClick();
    void DragScroll(bool isNext);
    void OnAutoScrolling();

private:
    void MakeDots();
    void ShowDot(int index);
    void LoadNoticeTexture(size_t index);  // and those after it, one by one
    void Init();
    Routine MoveScroll(bool isNext);
    void EndMove();
    int Beside(int index, bool isNext) const;  // passes over pictures that could not be had
    TextureWidget& Incoming() const { return m_isEvenNumber ? *ItemUI2 : *ItemUI1; }
    TextureWidget& Shown() const { return m_isEvenNumber ? *ItemUI1 : *ItemUI2; }
    int Count() const { return int(m_noticeTextureData.size()); }

    Ref<TextureWidget> ItemUI1, ItemUI2;          // they pass each other
    Ref<SceneObject> ScrollBaseObject;            // holds the dots
    Ref<SceneObject> ScrollActiveObjectOriginal;  // the first one; the others are copies
    bool AutoScrolling = false;
    bool IsLargeTexture = false;

    std::vector<std::shared_ptr<ABInfo>> m_noticeTextureData;
    std::vector<std::shared_ptr<Texture>> m_noticeTextureList;  // none: not here yet, or never
    std::vector<Ref<Sprite>> m_scrollActiveSpriteList;
    bool m_isLoading = true;
    int m_currentIndex = 0;
    int m_moveX = 0;
    bool m_isEvenNumber = true;  // the second picture widget is the next to come in
    bool m_nowMoving = false;
    Routine m_slide;
    SwipeReader m_swipe;
};
