/*
 * Loads a list of notice pictures one by one, then shows them in two widgets that take turns.
 * OnCreate starts the chain of loads, which ends in Init; until then DragScroll does nothing. A
 * move, from a swipe or the repeating timer, puts the next picture into the incoming widget beside
 * the shown one and slides both, and EndMove swaps their roles. SetIndex jumps to a picture
 * without a slide.
 */
#include "core/widgets/notice_list_ui.h"

#include "assets/address_records.h"
#include "assets/asset_use.h"
#include "data/tables/binary_data_reader.h"
#include "lobby/menu/menu_bar_lobby.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"

REFLECT(NoticeListUI, Component,
        FIELDS(ItemUI1, ItemUI2, ScrollBaseObject, ScrollActiveObjectOriginal, AutoScrolling, IsLargeTexture),
        METHODS(OnPress, CustomClick, DragScroll, OnAutoScrolling))

static constexpr float NOTICE_SECONDS = 3;  // each one is shown

static void PlaceNotice(TextureWidget& picture, float x) {
    picture.Object().SetLocalPosition({x, picture.Object().LocalPosition().y, 0});
}

void NoticeListUI::OnCreate() {
    if (IsLargeTexture)
        m_noticeTextureData.assign(BinaryDataReader::listNoticeLarge.begin(), BinaryDataReader::listNoticeLarge.end());
    else
        m_noticeTextureData.assign(BinaryDataReader::listNoticeSmall.begin(), BinaryDataReader::listNoticeSmall.end());
    m_noticeTextureList.resize(m_noticeTextureData.size());
    MakeDots();
    ShowDot(m_currentIndex);
    LoadNoticeTexture(0);
}

void NoticeListUI::MakeDots() {
    SceneObject& original = *ScrollActiveObjectOriginal;
    original.SetActive(Count() > 0);
    glm::vec3 place = original.LocalPosition();
    float width = float(original.Get<Sprite>()->Width());
    for (int i = 0; i < Count(); ++i) {
        SceneObject& dot = i == 0 ? original : Scene::Copy(original, ScrollBaseObject.Get());
        dot.SetName(std::to_string(i));
        dot.SetLayer(ScrollBaseObject->Layer());
        dot.SetLocalScale(glm::vec3(1));
        // Centres the dots around 0: three of width 20 come to lie at -20, 0 and 20.
        dot.SetLocalPosition({float(i) * width - width * float(Count() - 1) / 2, place.y, 0});
        auto sprite = dot.Get<Sprite>();
        sprite->SetDepth(2);
        m_scrollActiveSpriteList.push_back(sprite);
    }
}

void NoticeListUI::ShowDot(int index) {
    const char* normal = IsLargeTexture ? "event_notice_scroll_normal" : "lobby_slot_ad_slide";
    const char* active = IsLargeTexture ? "event_notice_scroll_active" : "lobby_slot_ad_slide_active";
    for (int i = 0; i < int(m_scrollActiveSpriteList.size()); ++i)
        m_scrollActiveSpriteList[size_t(i)]->SetSpriteName(i == index ? active : normal);
}

// Not a routine: the notices go on coming while their screen is hidden.
void NoticeListUI::LoadNoticeTexture(size_t index) {
    // One past the last index ends the chain, so an empty list goes straight to Init.
    if (index == m_noticeTextureData.size()) return Init();
    auto arrived = [this, index](AssetUse::Picture picture) {
        m_noticeTextureList[index] = std::move(picture);
        LoadNoticeTexture(index + 1);
    };
    AssetUse::LoadPicture(m_noticeTextureData[index], {this, arrived});
}

int NoticeListUI::Beside(int index, bool isNext) const {
    for (int i = 0; i < Count(); ++i) {
        // Adding Count() - 1 steps back without a negative remainder: from 0 of 4, (0 + 3) % 4 =
        // 3. If no picture came at all, Count() steps lead round to the index it began with.
        index = (index + (isNext ? 1 : Count() - 1)) % Count();
        if (m_noticeTextureList[size_t(index)]) break;
    }
    return index;
}

void NoticeListUI::Init() {
    m_moveX = ItemUI1->Width();
    m_isLoading = false;
    if (Count() == 0) return;
    if (!m_noticeTextureList[size_t(m_currentIndex)]) m_currentIndex = Beside(m_currentIndex, true);
    SetIndex(m_currentIndex);
    if (Count() > 1 && AutoScrolling) CallRepeating("OnAutoScrolling", NOTICE_SECONDS, NOTICE_SECONDS);
}

void NoticeListUI::SetIndex(int index) {
    if (index < 0 || index >= Count()) return;
    // A slide left running would go on moving the widgets and swap their roles at its end.
    m_slide.Stop();
    m_nowMoving = false;
    m_currentIndex = index;
    ShowDot(index);
    Shown().SetTexture(m_noticeTextureList[size_t(index)]);
    if (Count() > 1) Incoming().SetTexture(m_noticeTextureList[size_t(Beside(index, true))]);
    PlaceNotice(Shown(), 0);
    PlaceNotice(Incoming(), float(ItemUI1->Width()));
}

void NoticeListUI::OnAutoScrolling() {
    DragScroll(true);
}

void NoticeListUI::DragScroll(bool isNext) {
    if (m_nowMoving || m_isLoading || Count() == 0) return;
    m_currentIndex = Beside(m_currentIndex, isNext);
    ShowDot(m_currentIndex);
    m_nowMoving = true;
    Incoming().SetTexture(m_noticeTextureList[size_t(m_currentIndex)]);
    PlaceNotice(Incoming(), float(isNext ? m_moveX : -m_moveX));
    // The routine of a hidden object would not go on, and m_nowMoving would stay set and block
    // later moves, so the move ends at once.
    if (Object().IsActive())
        m_slide = MoveScroll(isNext);
    else
        EndMove();
}

Routine NoticeListUI::MoveScroll(bool isNext) {
    float step = 0.06f * float(m_moveX) * (isNext ? -1 : 1);
    auto isFar = [&](float x) { return isNext ? x > 0 : x < 0; };
    // Looks one step ahead so that the picture doesn't pass 0. With a width of 500 a step is 30:
    // after 16 steps it lies at 20, the next would reach -10, and EndMove puts it at 0.
    while (isFar(Incoming().Object().LocalPosition().x + step)) {
        co_await Seconds(0.01);
        for (TextureWidget* picture : {&Incoming(), &Shown()})
            picture->Object().SetLocalPosition(picture->Object().LocalPosition() + glm::vec3(step, 0, 0));
    }
    co_await EndOfFrame();
    EndMove();
}

void NoticeListUI::EndMove() {
    PlaceNotice(Incoming(), 0);
    PlaceNotice(Shown(), float(10 * m_moveX));
    m_nowMoving = false;
    // Flipped last, since Incoming() and Shown() above go by the old value.
    m_isEvenNumber = !m_isEvenNumber;
}

void NoticeListUI::OnPress(bool isPress) {
    m_swipe.Press(
        Object(), isPress, [this] { CustomClick(); }, [this](bool isNext) { DragScroll(isNext); });
}

void NoticeListUI::CustomClick() {
    if (IsLargeTexture) return;
    if (Ref<MenuBar_Lobby> bar = Scene::FindFirst<MenuBar_Lobby>()) bar->NoticeTap(m_currentIndex);
}

// A slide ends with its routine.
void NoticeListUI::OnDisable() {
    // Otherwise m_nowMoving would stay set, and DragScroll would refuse to move once the object is
    // shown again.
    if (m_nowMoving) EndMove();
}
