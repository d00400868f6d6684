#include "lobby/rooms/room_container.h"

#include "lobby/rooms/room_list_ui.h"
#include "lobby/rooms/room_tile.h"
#include "platform/scene/scene_object.h"

REFLECT(RoomContainer, Component)

void RoomContainer::OnCreate() {
    m_Room = Object().GetAllInChildren<Room>(true);
}

// The menu that an entry stands for, none for a room; and where its origin lies in the left and the right half.
struct MenuInRow {
    Ref<SceneObject> object;
    glm::vec2 left{0, 0}, right{360, 0};
};

static MenuInRow MenuOfEntry(const RoomListUI& list, const RoomInfo& entry) {
    constexpr glm::vec2 LEFT{420, -193}, RIGHT{779, -193};
    if (entry.m_IsQuickMenu) return {list.QuickMenuList, LEFT, LEFT};
    if (entry.m_isMeetingRoomMenu) return {list.MeetingRoomMenu, LEFT, RIGHT};
    if (entry.m_isRotationModeMenu) return {list.RotationMenu, LEFT, RIGHT};
    if (entry.m_isPackageShopMenu) return {list.PackageShop};
    if (entry.m_isVaruvasShopMenu) return {list.VaruvasShop};
    return {};
}

// Gives the menu that it has placed, if the entry is one.
Ref<SceneObject> RoomContainer::Place(const Info& entry, bool isRight) {
    MenuInRow menu = entry ? MenuOfEntry(*Object().GetInParents<RoomListUI>(true), *entry) : MenuInRow();
    Room& tile = *m_Room.at(isRight);
    tile.Object().SetActive(entry && !menu.object);
    if (!entry) return nullptr;
    if (!menu.object) {
        tile.SetInfo(entry);
        return nullptr;
    }
    if (menu.object->Parent() != &Object()) menu.object->SetParent(&Object(), false);
    menu.object->SetLocalPosition({isRight ? menu.right : menu.left, 0});
    menu.object->SetActive(true);
    return menu.object;
}

void RoomContainer::SetInfo(const Info& first, const Info& second) {
    for (Ref<SceneObject> before : std::exchange(m_menus, {Place(first, false), Place(second, true)})) {
        bool isLeftOver = before && !std::ranges::count(m_menus, before) && before->Parent() == &Object();
        if (isLeftOver) before->SetActive(false);
    }
}
